#pragma once

#include <SDL_events.h>
#include <SDL_mixer.h>
#include <array>
#include <boost/describe.hpp>
#include <filesystem>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "base/task.h"
#include "engine/motion/tween.h"

namespace engine {

// Sounds with a common level. Sfx and Music go through Master.
enum class AudioGroup { Master, Sfx, Music };
BOOST_DESCRIBE_ENUM(AudioGroup, Master, Sfx, Music)

class AudioPlayer;

// A recording in memory: a short one ready to play, or music as it was compressed.
class AudioClip {
 public:
  explicit AudioClip(Mix_Chunk* recording) : chunk(recording) {}
  explicit AudioClip(std::string compressed) : music(std::move(compressed)) {}
  AudioClip(const AudioClip&) = delete;
  AudioClip& operator=(const AudioClip&) = delete;
  ~AudioClip() { Mix_FreeChunk(chunk); }

 private:
  friend class AudioMixer;
  Mix_Chunk* chunk = nullptr;
  std::string music;
};
using AudioClipPointer = std::shared_ptr<const AudioClip>;

// The device with its groups. Without a device everything works, unheard.
class AudioMixer {
 public:
  static constexpr float Silence = -80;

  // The levels of the groups come from mixer.json in this folder.
  explicit AudioMixer(const std::filesystem::path& audioFolder);
  AudioMixer(const AudioMixer&) = delete;
  AudioMixer& operator=(const AudioMixer&) = delete;
  ~AudioMixer();

  bool HasDevice() const { return hasDevice; }

  // In decibels; at -80 and below nothing is heard.
  float GetLevel(AudioGroup group) const { return levels[static_cast<std::size_t>(group)]; }
  void SetLevel(AudioGroup group, float decibels);

  // A loudspeaker or headset came or went.
  base::Event<> DeviceChanged;

 private:
  friend class AudioPlayer;

  // What a mixer channel plays; a finished one stays listed until the channel is used again.
  struct Channel {
    const AudioPlayer* player = nullptr;
    AudioClipPointer clip;
    float scale = 1;
  };

  void Start(const AudioPlayer& player, AudioClipPointer clip, float scale, bool loop);
  void Stop(const AudioPlayer& player);
  bool IsPlaying(const AudioPlayer& player) const;
  void Refresh(const AudioPlayer* player);
  static int OnEvent(void* watcher, SDL_Event* event);

  std::array<float, 3> levels{};
  bool hasDevice = false;
  std::vector<Channel> channels;
  base::MainLoop& loop;
  // Work posted by the thread that reports devices finds null here when the mixer is gone.
  const std::shared_ptr<AudioMixer*> self = std::make_shared<AudioMixer*>(this);
};

// Plays one clip, or many short ones over each other, at its own volume. It owns its fades.
class AudioPlayer : public base::Owner {
 public:
  AudioPlayer(AudioMixer& audioMixer, AudioGroup audioGroup) : mixer(audioMixer), group(audioGroup) {}
  ~AudioPlayer() { Stop(); }

  void SetClip(AudioClipPointer newClip) { clip = std::move(newClip); }
  void SetLoop(bool repeat) { loop = repeat; }
  // 0 to 1
  float GetVolume() const { return volume; }
  void SetVolume(float newVolume);

  // The clip from its start, in place of what plays.
  void Play();
  // On top of what plays, at `scale` times the player's volume.
  void PlayOneShot(AudioClipPointer oneShot, float scale = 1);
  void Stop() { mixer.Stop(*this); }
  bool IsPlaying() const { return mixer.IsPlaying(*this); }

 private:
  friend class AudioMixer;
  AudioMixer& mixer;
  AudioGroup group;
  AudioClipPointer clip;
  bool loop = false;
  float volume = 1;
};

Tween FadeVolumeTo(AudioPlayer& player, float volume, float seconds);

// Where the build puts the recordings that it makes from assets/audio/sounds.json.
std::filesystem::path GetRecordingsFolder();

// The clips of a folder by name, each loaded once, in the background.
class AudioClips : public base::Owner {
 public:
  AudioClips(const AudioMixer& audioMixer, std::filesystem::path clipFolder)
      : mixer(audioMixer), folder(std::move(clipFolder)) {}

  bool Exists(const std::string& name) const { return std::filesystem::exists(PathOf(name)); }
  // Gives null when there is no such clip.
  base::Task<AudioClipPointer> Load(const std::string& name);
  void Release() { clips.clear(); }

 private:
  // Music is kept compressed.
  std::filesystem::path PathOf(const std::string& name) const {
    const std::filesystem::path music = folder / (name + ".ogg");
    return std::filesystem::exists(music) ? music : folder / (name + ".wav");
  }

  const AudioMixer& mixer;
  std::filesystem::path folder;
  std::unordered_map<std::string, base::Task<AudioClipPointer>> clips;
};

}  // namespace engine
