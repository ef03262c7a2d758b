#include "shell/audio/audio_service.h"

#include <random>

#include "base/log.h"

namespace shell {
namespace {

using engine::AudioGroup;
using engine::AudioPlayer;
using interfaces::AudioChannelNames;
using interfaces::AudioClipDefinition;

const std::string& PickClip(const AudioClipDefinition& clip) {
  static std::minstd_rand random{std::random_device{}()};
  return clip.Clips[std::uniform_int_distribution<std::size_t>{0, clip.Clips.size() - 1}(random)];
}

}  // namespace

AudioSourcePool::AudioSourcePool(engine::AudioMixer& audioMixer) : mixer(audioMixer) {
  players.push_back(std::make_unique<AudioPlayer>(mixer, AudioGroup::Sfx));
}

AudioPlayer& AudioSourcePool::Take() {
  if (!idle.empty()) {
    AudioPlayer& player = *idle.back();
    idle.pop_back();
    return player;
  }
  if (players.size() >= MaxPoolSize) return *players.front();
  return *players.emplace_back(std::make_unique<AudioPlayer>(mixer, AudioGroup::Sfx));
}

void AudioSourcePool::Return(AudioPlayer& player) {
  player.Stop();
  if (&player != players.front().get()) idle.push_back(&player);
}

void AudioService::Initialize() {
  for (const auto& [name, group] :
       {std::pair{AudioChannelNames::Master, AudioGroup::Master}, std::pair{AudioChannelNames::Sfx, AudioGroup::Sfx},
        std::pair{AudioChannelNames::Music, AudioGroup::Music}}) {
    channels[name] = {group, mixer->GetLevel(group)};
  }
  sfx = std::make_unique<AudioPlayer>(*mixer, AudioGroup::Sfx);
  for (auto* music : {&musicA, &musicB}) {
    *music = std::make_unique<AudioPlayer>(*mixer, AudioGroup::Music);
    (*music)->SetLoop(true);
    (*music)->SetVolume(0);
  }
  pool = std::make_unique<AudioSourcePool>(*mixer);
}

// Restores the levels, since the mixer outlives this service.
void AudioService::Dispose() {
  for (const auto& [name, channel] : channels) mixer->SetLevel(channel.group, channel.baseVolume);
  clips->Release();
}

void AudioService::InitWithUserPrefs() {
  if (!std::exchange(followsDevice, true)) mixer->DeviceChanged.Subscribe(*this, [this] { ApplyStoredMutes(); });
  ApplyStoredMutes();
}

void AudioService::ApplyStoredMutes() {
  const auto* preferences = userPrefsService->Remote();
  if (!preferences) return;
  for (const auto& [name, channel] : channels) Mute(name, preferences->GetBool(UserPrefsMutePrefix + name));
}

void AudioService::Mute(const std::string& channelName, bool isMuted) {
  const auto channel = channels.find(channelName);
  if (channel == channels.end()) return;
  channel->second.isMuted = isMuted;
  mixer->SetLevel(channel->second.group, isMuted ? engine::AudioMixer::Silence : channel->second.baseVolume);
}

void AudioService::SetMuteChannel(const std::string& channelName, bool isMuted) {
  if (!channels.contains(channelName) || IsChannelMuted(channelName) == isMuted) return;
  Mute(channelName, isMuted);
  if (auto* preferences = userPrefsService->Remote()) preferences->SetBool(UserPrefsMutePrefix + channelName, isMuted);
}

bool AudioService::IsChannelMuted(const std::string& channelName) const {
  const auto channel = channels.find(channelName);
  return channel != channels.end() && channel->second.isMuted;
}

base::Task<engine::AudioClipPointer> AudioService::Load(AudioClipDefinition clip) {
  engine::AudioClipPointer loaded;
  if (!clip.Clips.empty()) loaded = co_await clips->Load(PickClip(clip));
  if (!loaded) base::LogWarning("AudioClip: {} could not be loaded", clip.AudioClipName);
  co_return loaded;
}

void AudioService::PreloadSfx(const AudioClipDefinition& clip) {
  for (const std::string& variant : clip.Clips) Load({clip.AudioClipName, std::vector{variant}}).Forget();
}

void AudioService::PlaySfx(const AudioClipDefinition& clip) {
  StartSfx(clip).Forget();
}

base::Task<> AudioService::StartSfx(AudioClipDefinition clip) {
  if (const auto loaded = co_await Load(clip)) sfx->PlayOneShot(loaded, clip.Volume);
}

void AudioService::PlaySfxLoop(const AudioClipDefinition& clip) {
  if (currentlyLooping.contains(clip.AudioClipName)) return;
  const int wish = ++lastWish;
  currentlyLooping[clip.AudioClipName] = {wish};
  StartLoop(clip, wish).Forget();
}

base::Task<> AudioService::StartLoop(AudioClipDefinition clip, int wish) {
  const auto loaded = co_await Load(clip);
  const auto place = currentlyLooping.find(clip.AudioClipName);
  // Meanwhile it may have been stopped, and even started again.
  if (place == currentlyLooping.end() || place->second.wish != wish) co_return;
  if (!loaded) {
    currentlyLooping.erase(place);
    co_return;
  }
  AudioPlayer& player = pool->Take();
  player.SetVolume(clip.Volume);
  player.SetLoop(true);
  player.SetClip(loaded);
  player.Play();
  place->second.player = &player;
}

void AudioService::StopSfxLoop(const AudioClipDefinition& clip) {
  const auto place = currentlyLooping.find(clip.AudioClipName);
  if (place == currentlyLooping.end()) return;
  if (place->second.player) pool->Return(*place->second.player);
  currentlyLooping.erase(place);
}

void AudioService::StopAllSfxLoops() {
  for (const auto& [name, loop] : std::exchange(currentlyLooping, {})) {
    if (loop.player) pool->Return(*loop.player);
  }
}

void AudioService::PlayMusic(const AudioClipDefinition& clip, float blendSeconds) {
  musicWish = ++lastWish;
  StartMusic(clip, blendSeconds, musicWish).Forget();
}

base::Task<> AudioService::StartMusic(AudioClipDefinition clip, float blendSeconds, int wish) {
  const auto loaded = co_await Load(clip);
  if (!loaded || wish != musicWish) co_return;
  AudioPlayer& before = activeMusic == musicA.get() ? *musicA : *musicB;
  AudioPlayer& next = activeMusic == musicA.get() ? *musicB : *musicA;
  activeMusic = &next;
  FadeOut(before, blendSeconds);
  engine::KillTweens(next);
  next.SetClip(loaded);
  next.Play();
  engine::FadeVolumeTo(next, clip.Volume, blendSeconds);
}

// The tween belongs to this player, so music that starts on the other one isn't touched.
void AudioService::FadeOut(AudioPlayer& player, float seconds) {
  engine::KillTweens(player);
  engine::FadeVolumeTo(player, 0, seconds).OnComplete([&player] { player.Stop(); });
}

void AudioService::StopMusic(float fadeSeconds) {
  musicWish = ++lastWish;
  for (auto* player : {musicA.get(), musicB.get()}) {
    if (fadeSeconds > 0 && player == activeMusic) {
      FadeOut(*player, fadeSeconds);
    } else {
      engine::KillTweens(*player);
      player->SetVolume(0);
      player->Stop();
    }
  }
}

}  // namespace shell
