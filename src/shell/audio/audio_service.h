#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/container.h"
#include "engine/sound/audio.h"
#include "interfaces/audio.h"
#include "interfaces/user_prefs.h"

namespace shell {

// Audio players for loops, made when needed. Loops beyond the limit share the first one.
class AudioSourcePool {
 public:
  static constexpr std::size_t MaxPoolSize = 10;

  explicit AudioSourcePool(engine::AudioMixer& audioMixer);
  engine::AudioPlayer& Take();
  void Return(engine::AudioPlayer& player);

 private:
  engine::AudioMixer& mixer;
  std::vector<std::unique_ptr<engine::AudioPlayer>> players;
  std::vector<engine::AudioPlayer*> idle;
};

class AudioService final : public interfaces::IAudioService, public base::Owner {
 public:
  static constexpr const char* UserPrefsMutePrefix = "ChannelMuted_";

  void Initialize();
  void Dispose();

  void InitWithUserPrefs() override;
  void ReleasedLoadedAssets() override { clips->Release(); }
  void PreloadSfx(const interfaces::AudioClipDefinition& clip) override;
  void PlaySfx(const interfaces::AudioClipDefinition& clip) override;
  void PlaySfxLoop(const interfaces::AudioClipDefinition& clip) override;
  void StopSfxLoop(const interfaces::AudioClipDefinition& clip) override;
  void StopAllSfxLoops() override;
  void PlayMusic(const interfaces::AudioClipDefinition& clip, float blendSeconds) override;
  void StopMusic(float fadeSeconds) override;
  void SetMuteMaster(bool isMuted) override { Mute(interfaces::AudioChannelNames::Master, isMuted); }
  void SetMuteChannel(const std::string& channelName, bool isMuted) override;
  bool IsChannelMuted(const std::string& channelName) const override;

 private:
  struct Channel {
    engine::AudioGroup group;
    float baseVolume = 0;
    bool isMuted = false;
  };

  // Null, with a warning in the log, when the clip can't be loaded.
  base::Task<engine::AudioClipPointer> Load(interfaces::AudioClipDefinition clip);
  base::Task<> StartSfx(interfaces::AudioClipDefinition clip);
  base::Task<> StartLoop(interfaces::AudioClipDefinition clip, int wish);
  base::Task<> StartMusic(interfaces::AudioClipDefinition clip, float blendSeconds, int wish);
  void Mute(const std::string& channelName, bool isMuted);
  void ApplyStoredMutes();
  void FadeOut(engine::AudioPlayer& player, float seconds);

  std::map<std::string, Channel> channels;
  std::unique_ptr<engine::AudioPlayer> sfx;
  std::unique_ptr<engine::AudioPlayer> musicA;
  std::unique_ptr<engine::AudioPlayer> musicB;
  // The one that plays or fades in.
  engine::AudioPlayer* activeMusic = nullptr;
  std::unique_ptr<AudioSourcePool> pool;
  struct Loop {
    int wish;
    // Null while the clip is loading.
    engine::AudioPlayer* player = nullptr;
  };
  // By the name of the sound.
  std::map<std::string, Loop> currentlyLooping;
  // Each request has a number: a clip that has loaded plays only if no later request has replaced it.
  int lastWish = 0;
  int musicWish = 0;
  bool followsDevice = false;

  base::Inject<engine::AudioMixer> mixer;
  base::Inject<engine::AudioClips> clips;
  base::Inject<interfaces::IUserPrefsService> userPrefsService;
};

}  // namespace shell
