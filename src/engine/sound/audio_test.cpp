#include "engine/sound/audio.h"

#include <SDL.h>
#include <fstream>
#include <gtest/gtest.h>

#include "base/file.h"
#include "base/main_loop.h"
#include "engine/sound/music_stream.h"

namespace engine {
namespace {

// A second of silence: 16 bits, stereo, 44100 a second.
void WriteWav(const std::filesystem::path& file) {
  constexpr std::uint32_t Size = 44100 * 4;
  std::ofstream stream{file, std::ios::binary};
  const auto number = [&](auto value) { stream.write(reinterpret_cast<const char*>(&value), sizeof value); };
  stream << "RIFF";
  number(std::uint32_t{36 + Size});
  stream << "WAVEfmt ";
  number(std::uint32_t{16});
  number(std::uint16_t{1});
  number(std::uint16_t{2});
  number(std::uint32_t{44100});
  number(std::uint32_t{44100 * 4});
  number(std::uint16_t{4});
  number(std::uint16_t{16});
  stream << "data";
  number(Size);
  stream << std::string(Size, '\0');
}

class AudioTest : public testing::Test {
 protected:
  AudioTest() {
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    std::filesystem::create_directories(folder);
    std::ofstream{folder / "mixer.json"} << R"({"Master": 0, "Sfx": -6, "Music": 0})";
    WriteWav(folder / "Bell.wav");
    std::ofstream{folder / "Broken.wav"} << "no sound";
    mixer.emplace(folder);
    clips.emplace(*mixer, folder);
  }

  AudioClipPointer Load(const std::string& name) {
    const auto task = clips->Load(name);
    while (!task.IsDone()) loop.RunFrame();
    return task.Result();
  }
  static int CountPlaying() { return Mix_Playing(-1); }

  const std::filesystem::path folder = std::filesystem::path{testing::TempDir()} / "audio_test";
  base::SteppedClock clock;
  base::MainLoop loop{clock};
  std::optional<AudioMixer> mixer;
  std::optional<AudioClips> clips;
};

TEST_F(AudioTest, LoudnessIsGroupTimesPlayerTimesScale) {
  AudioPlayer player{*mixer, AudioGroup::Sfx};
  const auto bell = Load("Bell");
  player.SetVolume(0.5f);
  player.PlayOneShot(bell);
  player.PlayOneShot(bell, 0.5f);
  EXPECT_EQ(CountPlaying(), 2);
  EXPECT_EQ(Mix_Volume(0, -1), 32);
  EXPECT_EQ(Mix_Volume(1, -1), 16);

  mixer->SetLevel(AudioGroup::Master, AudioMixer::Silence);
  EXPECT_EQ(Mix_Volume(0, -1), 0);
  mixer->SetLevel(AudioGroup::Master, 0);
  EXPECT_EQ(Mix_Volume(0, -1), 32);
  EXPECT_EQ(mixer->GetLevel(AudioGroup::Sfx), -6);
}

TEST_F(AudioTest, PlayersStopAloneAndWhenTheyDie) {
  auto music = std::make_unique<AudioPlayer>(*mixer, AudioGroup::Music);
  AudioPlayer effects{*mixer, AudioGroup::Sfx};
  music->SetClip(Load("Bell"));
  music->SetLoop(true);
  music->Play();
  music->Play();
  effects.PlayOneShot(Load("Bell"));
  EXPECT_EQ(CountPlaying(), 2);
  effects.Stop();
  EXPECT_FALSE(effects.IsPlaying());
  EXPECT_TRUE(music->IsPlaying());
  FadeVolumeTo(*music, 0, 1);
  music.reset();
  EXPECT_EQ(CountPlaying(), 0);
  clock.Step(base::FromSeconds(2));
  loop.RunFrame();
}

TEST_F(AudioTest, MusicMayBeKeptCompressed) {
  // A file's content, not its name, tells what it is.
  WriteWav(folder / "Song.ogg");
  EXPECT_TRUE(clips->Exists("Song"));
  EXPECT_NE(Load("Song"), nullptr);
}

TEST_F(AudioTest, StreamedMusicSoundsLikeTheWholeOneAndLoopsWithoutASeam) {
  const std::string file = "src/engine/sound/countdown.ogg";
  const std::unique_ptr<Mix_Chunk, decltype(&Mix_FreeChunk)> whole{Mix_LoadWAV(file.c_str()), &Mix_FreeChunk};
  ASSERT_TRUE(whole);
  std::vector<Uint8> expected;
  for (int round = 0; round < 3; ++round) expected.insert(expected.end(), whole->abuf, whole->abuf + whole->alen);
  const std::string recording = base::ReadFile(file).value();
  std::vector<Uint8> heard(expected.size());
  const auto loop = MusicStream::Open(recording, true);
  // In pieces of any size, as the device asks for them.
  for (std::size_t at = 0, size = 0; at < heard.size(); at += size) {
    size = std::min<std::size_t>(heard.size() - at, 4 * (at % 5000 + 1));
    loop->Read(heard.data() + at, static_cast<int>(size));
  }
  EXPECT_TRUE(heard == expected);

  const auto once = MusicStream::Open(recording, false);
  once->Read(heard.data(), static_cast<int>(heard.size()));
  std::fill(expected.begin() + whole->alen, expected.end(), Uint8{0});
  EXPECT_TRUE(heard == expected);
  EXPECT_EQ(once->CountMilliseconds(), 1000);
}

TEST_F(AudioTest, MusicThatStillLoadsWhenTheDeviceClosesIsNone) {
  const std::string recording = base::ReadFile("src/engine/sound/countdown.ogg").value();
  clips.reset();
  mixer.reset();
  EXPECT_EQ(MusicStream::Open(recording, false), nullptr);
}

TEST_F(AudioTest, MusicIsFadedAndStoppedLikeAnySound) {
  std::filesystem::copy_file("src/engine/sound/countdown.ogg", folder / "Music.ogg",
                             std::filesystem::copy_options::overwrite_existing);
  const auto song = Load("Music");
  AudioPlayer leaving{*mixer, AudioGroup::Music};
  AudioPlayer coming{*mixer, AudioGroup::Music};
  for (AudioPlayer* player : {&leaving, &coming}) {
    player->SetClip(song);
    player->SetLoop(true);
    player->Play();
  }
  EXPECT_EQ(CountPlaying(), 2) << "one fades into the other";
  leaving.SetVolume(0.25f);
  EXPECT_EQ(Mix_Volume(0, -1), 32);
  leaving.Stop();
  EXPECT_TRUE(coming.IsPlaying());
  EXPECT_EQ(CountPlaying(), 1);
}

TEST_F(AudioTest, WhatIsNoSoundGivesNone) {
  EXPECT_EQ(Load("Missing"), nullptr);
  EXPECT_EQ(Load("Broken"), nullptr);
  AudioPlayer player{*mixer, AudioGroup::Sfx};
  player.PlayOneShot(Load("Missing"));
  player.Play();
  EXPECT_FALSE(player.IsPlaying());
}

TEST_F(AudioTest, TellsOfDevicesThatComeAndGo) {
  int changes = 0;
  base::Owner& owner = *clips;
  loop.RunFrame();
  mixer->DeviceChanged.Subscribe(owner, [&] { ++changes; });
  SDL_Event event{};
  event.type = SDL_AUDIODEVICEREMOVED;
  SDL_PushEvent(&event);
  loop.RunFrame();
  EXPECT_EQ(changes, 1);
  SDL_PushEvent(&event);
  clips.reset();
  mixer.reset();
  loop.RunFrame();
  EXPECT_EQ(changes, 1);
}

}  // namespace
}  // namespace engine
