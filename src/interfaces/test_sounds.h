#pragma once

#include <map>

#include "interfaces/audio.h"

namespace interfaces {

// Plays nothing, and notes what it was asked for.
class NotedSounds final : public IAudioService {
 public:
  void InitWithUserPrefs() override {}
  void ReleasedLoadedAssets() override {}
  void PreloadSfx(const AudioClipDefinition&) override {}
  void PlaySfx(const AudioClipDefinition& clip) override { ++played[clip.AudioClipName]; }
  void PlaySfxLoop(const AudioClipDefinition&) override { isLooping = true; }
  void StopSfxLoop(const AudioClipDefinition&) override { isLooping = false; }
  void StopAllSfxLoops() override { isLooping = false; }
  void PlayMusic(const AudioClipDefinition&, float) override {}
  void StopMusic(float) override {}
  void SetMuteMaster(bool) override {}
  void SetMuteChannel(const std::string&, bool) override {}
  bool IsChannelMuted(const std::string&) const override { return false; }

  std::map<std::string, int> played;
  bool isLooping = false;
};

}  // namespace interfaces
