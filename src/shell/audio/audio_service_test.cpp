#include "shell/audio/audio_service.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <set>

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

  base::SteppedClock clock;
  base::MainLoop loop{clock};
  engine::AudioMixer mixer{std::filesystem::path{ASSET_FOLDER} / "audio"};
  engine::AudioClips clips{mixer, "."};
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
