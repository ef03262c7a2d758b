#include "meta/player_avatar_service.h"

#include <regex>

#include "backend/test_surroundings.h"
#include "base/file.h"
#include "engine/test_stage.h"
#include "shared/design/design_folder.h"

namespace meta {
namespace {

class AvatarTest : public backend::BackendTest {
 protected:
  AvatarTest() {
    container.Instance<engine::Stage>(stage);
    container.Single<PlayerAvatarService>();
    container.Start();
    stage.GetScreen().SavePng(file.string());
    picture = base::ReadFile(file).value();
  }
  // The id that was answered, or "nothing".
  std::string Ask(const std::string& avatar) {
    std::string answer = "nothing";
    container.Get<PlayerAvatarService>().GetAvatarSprite(
        avatar, [&](engine::Sprite* sprite, const std::string& id) { answer = sprite ? id : "no sprite"; });
    return answer;
  }

  const std::filesystem::path file = std::filesystem::path{testing::TempDir()} / "avatar.png";
  engine::TestStage stage;
  std::string picture;
};

TEST_F(AvatarTest, ComesFromTheAppOrOnceFromTheNetwork) {
  EXPECT_EQ(Ask("Avatar_Female_1"), "Avatar_Female_1");
  EXPECT_EQ(Ask("Avatar_Of_Nobody"), "Avatar_Default");
  EXPECT_EQ(Ask(""), "Avatar_Default");
  http.Reply(302, "", {{"location", "https://elsewhere/me"}});
  http.Reply(200, picture);
  EXPECT_EQ(Ask("https://graph.facebook.com/1/picture"), "https://graph.facebook.com/1/picture");
  EXPECT_EQ(Ask("https://graph.facebook.com/1/picture"), "https://graph.facebook.com/1/picture");
  ASSERT_EQ(http.requests.size(), 2u);
  EXPECT_EQ(http.requests[0].Url, "https://graph.facebook.com/1/picture?width=340&height=340");
  EXPECT_EQ(http.requests[1].Url, "https://elsewhere/me");
}

// The link comes from the profile of another player, who may mean harm.
TEST_F(AvatarTest, HostileLinksLeadNowhere) {
  for (const char* link : {"http://host/a.png", "file:///etc/passwd", "../meta/icon", "HTTPS://host/a.png"}) {
    EXPECT_EQ(Ask(link), "Avatar_Default") << link;
  }
  EXPECT_TRUE(http.requests.empty());

  http.Reply(302, "", {{"Location", "http://127.0.0.1/delete"}});
  EXPECT_EQ(Ask("https://host/insecure"), "nothing");
  EXPECT_EQ(http.requests.size(), 1u);
  for (int step = 0; step < 9; ++step) http.Reply(302, "", {{"Location", "https://host/circle"}});
  EXPECT_EQ(Ask("https://host/circle"), "nothing");
  EXPECT_LT(http.requests.size(), 6u);
}

TEST_F(AvatarTest, WhatIsNoPictureOrTooLargeIsNotShown) {
  std::string huge = picture;
  huge.replace(16, 8, std::string{"\0\0\xFF\xFF\0\0\xFF\xFF", 8});
  for (const std::string& body : {std::string{"<html/>"}, std::string{}, huge, picture.substr(0, picture.size() / 2)}) {
    http.replies.clear();
    http.Reply(200, body);
    EXPECT_EQ(Ask("https://host/picture"), "nothing") << body.size();
  }
  http.replies.clear();
  http.Reply(404, picture);
  EXPECT_EQ(Ask("https://host/picture"), "nothing");
}

// The region shown beside a name is drawn at random, so a place in the name could contradict it.
TEST(FakePlayerNamesTest, SayNothingOfWhereSomebodyLives) {
  const std::regex place{
      "Rhein|Main|Elbe|Oder|Weser|Neckar|Isar|Donau|Ostsee|Nordsee|Alpen|Harz|Berlin|Hamburg|Köln|München|Wien|"
      "Paris|Lyon|Marseille|London|Dublin|Roma\\b|Milano|Napoli|[_-](vom|von|aus|du|from)[_-]"};
  using shared::GameId;
  for (const GameId game : {GameId::Skat, GameId::MauMau, GameId::Romme, GameId::Tarot}) {
    const auto collections =
        shared::DesignFolder{ASSET_FOLDER "/design", game}.Read<std::vector<FakePlayerNameCollection>>("PlayerNames");
    EXPECT_FALSE(collections.empty());
    for (const auto& collection : collections) {
      for (const auto* names : {&collection.FemaleNames, &collection.MaleNames}) {
        EXPECT_GT(names->size(), 20u);
        for (const std::string& name : *names) EXPECT_FALSE(std::regex_search(name, place)) << name;
      }
    }
  }
}

}  // namespace
}  // namespace meta
