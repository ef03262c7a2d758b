#include "engine/sound/audio.h"

#include <SDL.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "base/file.h"
#include "base/json_file.h"
#include "base/log.h"
#include "base/main_loop.h"
#include "engine/sound/music_stream.h"

namespace engine {
namespace {

constexpr int ChannelCount = 48;

float GainOf(float decibels) {
  return decibels <= AudioMixer::Silence ? 0 : std::pow(10.0f, decibels / 20);
}

// Without a device there is nothing that could play the recording, nor convert it.
AudioClipPointer ReadClip(const std::filesystem::path& file, bool hasDevice) {
  if (!std::filesystem::exists(file)) return nullptr;
  if (!hasDevice) return std::make_shared<AudioClip>(nullptr);
  std::string recording = base::ReadFile(file).value_or("");
  if (MusicStream::Open(recording, false)) return std::make_shared<AudioClip>(std::move(recording));
  Mix_Chunk* chunk = nullptr;
  if (SDL_RWops* source = SDL_RWFromConstMem(recording.data(), static_cast<int>(recording.size()))) {
    chunk = Mix_LoadWAV_RW(source, 0);
    SDL_RWclose(source);
  }
  // SDL keeps its last error for each thread, and does not notice that this one ends.
  SDL_TLSCleanup();
  return chunk ? std::make_shared<AudioClip>(chunk) : nullptr;
}

// The channel plays silence, which the stream replaces with music. The stream lives as long as the channel plays.
void PlayStream(int channel, std::unique_ptr<MusicStream> stream, bool loops) {
  static std::array<Uint8, 1 << 14> nothing{};
  static Mix_Chunk silence{0, nothing.data(), nothing.size(), MIX_MAX_VOLUME};
  const int end = loops ? -1 : stream->CountMilliseconds();
  Mix_RegisterEffect(
      channel,
      [](int, void* samples, int size, void* music) {
        static_cast<MusicStream*>(music)->Read(static_cast<Uint8*>(samples), size);
      },
      [](int, void* music) { delete static_cast<MusicStream*>(music); }, stream.release());
  Mix_PlayChannelTimed(channel, &silence, -1, end);
}

}  // namespace

AudioMixer::AudioMixer(const std::filesystem::path& audioFolder) : loop(base::MainLoop::Current()) {
  for (const auto& [group, level] : base::ReadJsonFile<std::map<AudioGroup, float>>(audioFolder / "mixer.json"))
    levels[static_cast<std::size_t>(group)] = level;
  SDL_InitSubSystem(SDL_INIT_AUDIO);
  hasDevice = Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
  if (!hasDevice) {
    base::LogWarning("No sound: {}", Mix_GetError());
    return;
  }
  channels.resize(static_cast<std::size_t>(Mix_AllocateChannels(ChannelCount)));
  SDL_AddEventWatch(&OnEvent, this);
}

AudioMixer::~AudioMixer() {
  *self = nullptr;
  if (hasDevice) {
    SDL_DelEventWatch(&OnEvent, this);
    Mix_HaltChannel(-1);
    channels.clear();
    Mix_CloseAudio();
  }
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

int AudioMixer::OnEvent(void* watcher, SDL_Event* event) {
  if (event->type != SDL_AUDIODEVICEADDED && event->type != SDL_AUDIODEVICEREMOVED) return 0;
  if (event->adevice.iscapture) return 0;
  auto* mixer = static_cast<AudioMixer*>(watcher);
  mixer->loop.Post([mixer = mixer->self] {
    if (*mixer) (*mixer)->DeviceChanged.Raise();
  });
  return 0;
}

void AudioMixer::SetLevel(AudioGroup group, float decibels) {
  levels[static_cast<std::size_t>(group)] = decibels;
  Refresh(nullptr);
}

void AudioMixer::Start(const AudioPlayer& player, AudioClipPointer clip, float scale, bool loops) {
  if (!hasDevice || !clip) return;
  // When all channels are busy, one sound less does the least harm.
  const int number = Mix_GroupAvailable(-1);
  if (number < 0) return;
  const AudioClip& recording = *clip;
  channels[static_cast<std::size_t>(number)] = {&player, std::move(clip), scale};
  Refresh(&player);
  if (recording.chunk) {
    Mix_PlayChannel(number, recording.chunk, loops ? -1 : 0);
  } else if (auto stream = MusicStream::Open(recording.music, loops)) {
    PlayStream(number, std::move(stream), loops);
  }
}

void AudioMixer::Stop(const AudioPlayer& player) {
  for (std::size_t index = 0; index < channels.size(); ++index) {
    if (channels[index].player != &player) continue;
    Mix_HaltChannel(static_cast<int>(index));
    channels[index] = {};
  }
}

bool AudioMixer::IsPlaying(const AudioPlayer& player) const {
  for (std::size_t index = 0; index < channels.size(); ++index) {
    if (channels[index].player == &player && Mix_Playing(static_cast<int>(index))) return true;
  }
  return false;
}

// Sets the loudness of what one player or, without one, all of them play.
void AudioMixer::Refresh(const AudioPlayer* player) {
  const float master = GainOf(GetLevel(AudioGroup::Master));
  for (std::size_t index = 0; index < channels.size(); ++index) {
    const Channel& channel = channels[index];
    if (!channel.player || (player && channel.player != player)) continue;
    const float gain = master * GainOf(GetLevel(channel.player->group)) * channel.player->volume * channel.scale;
    const float volume = std::clamp(gain, 0.0f, 1.0f) * MIX_MAX_VOLUME;
    Mix_Volume(static_cast<int>(index), static_cast<int>(std::lround(volume)));
  }
}

void AudioPlayer::SetVolume(float newVolume) {
  volume = std::clamp(newVolume, 0.0f, 1.0f);
  mixer.Refresh(this);
}

void AudioPlayer::Play() {
  Stop();
  mixer.Start(*this, clip, 1, loop);
}

void AudioPlayer::PlayOneShot(AudioClipPointer oneShot, float scale) {
  mixer.Start(*this, std::move(oneShot), scale, false);
}

Tween FadeVolumeTo(AudioPlayer& player, float volume, float seconds) {
  return TweenValue(
      player, [&player] { return player.GetVolume(); }, [&player](float value) { player.SetVolume(value); }, volume,
      seconds);
}

std::filesystem::path GetRecordingsFolder() {
  return RECORDINGS_FOLDER;
}

base::Task<AudioClipPointer> AudioClips::Load(const std::string& name) {
  const auto known = clips.find(name);
  if (known != clips.end()) return known->second;
  auto task =
      base::RunInBackground([file = PathOf(name), hasDevice = mixer.HasDevice()] { return ReadClip(file, hasDevice); });
  return clips.emplace(name, std::move(task)).first->second;
}

}  // namespace engine
