#include "shell/audio/audio_service.h"

#include <SDL_mixer.h>
#include <array>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <thread>

#include "base/main_loop.h"

namespace shell {
namespace {

class MapPreferences final : public interfaces::IUserPrefsProvider, public interfaces::IUserPrefsService {
 public:
  base::Task<> Load() override { return base::Task<>::Done(); }
  base::Task<> Save() override { return base::Task<>::Done(); }
  void SetString(const std::string&, const std::string&) override {}
  std::optional<std::string> GetString(const std::string&) const override { return {}; }
  void SetInt(const std::string&, int) override {}
  int GetInt(const std::string&, int defaultValue) const override { return defaultValue; }
  void SetBool(const std::string& key, bool value) override {
    values[key] = value;
    ++writes;
  }
  bool GetBool(const std::string& key, bool defaultValue) const override {
    const auto found = values.find(key);
    return found == values.end() ? defaultValue : found->second;
  }
  base::Task<> InitializeUserPrefs(const std::string&) override { return base::Task<>::Done(); }
  IUserPrefsProvider* Local() const override { return nullptr; }
  IUserPrefsProvider* Remote() const override { return const_cast<MapPreferences*>(this); }

  std::map<std::string, bool> values;
  int writes = 0;
};

class AudioServiceTest : public testing::Test {
 protected:
  AudioServiceTest() {
    container.Instance(mixer);
    container.Instance(clips);
    container.Instance<interfaces::IUserPrefsService>(preferences);
    container.Single<AudioService>();
    container.Start();
  }
  AudioService& Service() const { return container.Get<AudioService>(); }
  // Ten seconds of silence.
  void Record(const std::string& name) const {
    constexpr std::array<std::uint32_t, 11> Head{0x46464952, 160036, 0x45564157, 0x20746D66, 16,    0x00010001,
                                                 8000,       16000,  0x00100002, 0x61746164, 160000};
    std::ofstream file{recordings / (name + ".wav"), std::ios::binary};
    file.write(reinterpret_cast<const char*>(Head.data()), sizeof Head);
    file << std::string(160000, '\0');
  }
  void Load() {
    while (loop.HasBackgroundWork()) std::this_thread::yield();
    for (int frame = 0; frame < 3; ++frame) loop.RunFrame();
  }

  base::SteppedClock clock;
  base::MainLoop loop{clock};
  engine::AudioMixer mixer{std::filesystem::path{ASSET_FOLDER} / "audio"};
  const std::filesystem::path recordings = [] {
    auto folder = std::filesystem::path{testing::TempDir()} / "audio_service_test";
    std::filesystem::create_directories(folder);
    return folder;
  }();
  engine::AudioClips clips{mixer, recordings};
  MapPreferences preferences;
  base::Container container;
};

TEST_F(AudioServiceTest, MutesAreKeptAndGiveTheLevelBack) {
  AudioService& service = Service();
  const float level = mixer.GetLevel(engine::AudioGroup::Music);
  service.SetMuteChannel("Music", false);
  service.SetMuteChannel("Radio", true);
  EXPECT_EQ(preferences.writes, 0);
  service.SetMuteChannel("Music", true);
  EXPECT_EQ(mixer.GetLevel(engine::AudioGroup::Music), engine::AudioMixer::Silence);
  EXPECT_TRUE(preferences.values.at("ChannelMuted_Music"));
  service.SetMuteChannel("Music", false);
  EXPECT_EQ(mixer.GetLevel(engine::AudioGroup::Music), level);

  preferences.values["ChannelMuted_Sfx"] = true;
  service.InitWithUserPrefs();
  EXPECT_TRUE(service.IsChannelMuted("Sfx"));
  service.SetMuteMaster(true);
  EXPECT_EQ(preferences.writes, 2) << "the master channel is muted only for a moment";
}

TEST_F(AudioServiceTest, WhileSoundsLoadTheLastWishCounts) {
  ASSERT_TRUE(mixer.HasDevice());
  for (const char* name : {"Clock", "Song"}) Record(name);
  AudioService& service = Service();
  service.PlaySfxLoop({"Clock"});
  service.StopSfxLoop({"Clock"});
  service.PlaySfxLoop({"Clock"});
  Load();
  EXPECT_EQ(Mix_Playing(-1), 1);
  service.StopSfxLoop({"Clock"});
  EXPECT_EQ(Mix_Playing(-1), 0);

  service.PlayMusic({"Song"}, 0);
  // Already loaded, so it is ready first.
  service.PlayMusic({"Clock"}, 0);
  service.StopMusic(0);
  Load();
  EXPECT_EQ(Mix_Playing(-1), 0);

  for (const char* name : {"Song", "Clock"}) {
    service.PlayMusic({name}, 0);
    Load();
  }
  EXPECT_EQ(Mix_Playing(-1), 1) << "the lobby's music ends where that of the table begins";
}

TEST_F(AudioServiceTest, TheTenthLoopSharesAPlayer) {
  AudioSourcePool pool{mixer};
  std::vector<engine::AudioPlayer*> players;
  for (int index = 0; index < 11; ++index) players.push_back(&pool.Take());
  EXPECT_EQ(std::set(players.begin(), players.end()).size(), 10u);
  EXPECT_EQ(players[9], players[10]);
  pool.Return(*players[9]);
  EXPECT_EQ(&pool.Take(), players[9]) << "the shared player is never idle";
  pool.Return(*players[0]);
  EXPECT_EQ(&pool.Take(), players[0]);
}

}  // namespace
}  // namespace shell
