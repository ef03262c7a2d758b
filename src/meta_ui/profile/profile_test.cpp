#include <gtest/gtest.h>

#include "engine/widgets/button.h"
#include "engine/widgets/input_field.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/profile/edit_profile_popup.h"
#include "meta_ui/profile/edit_region_popup.h"
#include "meta_ui/profile/statistics.h"
#include "meta_ui/test_lobby.h"

namespace meta_ui {
namespace {

using interfaces::PlayerProfilePopupUiData;
using interfaces::UiCanvasList;

class ProfileTest : public LobbyTest {
 protected:
  ProfileTest() {
    profile.PlayerName = "Annika";
    profile.Level = 24;
    profile.Xp = 1140;
    profile.Region = "BY";
    profile.Avatar = "Avatar_Female_1";
    profile.JoinDate = base::FromUnixMilliseconds(1'710'201'600'000);
    profile.VipRankInfo = {3, 260};
    profile.LeagueDivision = {{"Permanent", 2}};
    profile.Statistics = {{"GamesStarted", 1295},          {"GamesAbandoned", 11},
                          {"GamesFinished", 1284},         {"GamesWon", 620},
                          {"RoundsPlayed", 3852},          {"RoundsPlayed_skat-turnier", 3000},
                          {"SoloPlayerGamesPlayed", 1330}, {"SoloPlayerGamesWon", 947},
                          {"GrandAnnounced", 61},          {"ChipsWon", 862450},
                          {"HighestWinStreak", 8}};
  }
  // Somebody whose name and figures are as long as they get.
  shared::PublicProfile Karl() const {
    return {.PlayerName = "Karl-Heinz_1957",
            .Region = "HH",
            .Level = 41,
            .VipRankInfo = {7, 100},
            .JoinDate = base::FromUnixMilliseconds(1'669'766'400'000),
            .Avatar = "Avatar_Male_1",
            .Statistics = {{"GamesFinished", 6412},
                           {"GamesWon", 3360},
                           {"GamesAbandoned", 3},
                           {"ChipsWon", 124'803'000},
                           {"SoloPlayerGamesPlayed", 2310},
                           {"GrandAnnounced", 386}}};
  }
  void Open(const std::string& uid, bool inViewMode = false) {
    scene.GetUi().Open(Get<interfaces::UiCatalog>().PlayerProfilePopup, UiCanvasList::Popups,
                       PlayerProfilePopupUiData{{}, uid, inViewMode});
    scene.Wait(0.5);
  }
  void OpenEditor() {
    scene.GetUi().Open(Get<interfaces::UiCatalog>().BlimpScreen, UiCanvasList::Blimps);
    scene.GetUi().Open(Get<interfaces::UiCatalog>().EditPlayerProfilePopup, UiCanvasList::Popups);
    scene.Wait(0.5);
  }
  // The figure beside its name, and the viewer's own if there is one.
  std::string Figure(const std::string& name) {
    for (auto* row : scene.stage.GetRoot().GetAllInChildren<PlayerProfilePopupStatItemView>()) {
      const auto read = [&](const char* part) {
        const engine::Node* node = row->GetNode().FindBelow(part);
        return node ? node->Get<engine::Text>()->GetText() : "";
      };
      if (read("StatNameText") == name) return read("StatCountText") + "|" + read("CompareStatCountText");
    }
    return "none";
  }
  std::string Sent(std::size_t request) const { return backend.http.requests.at(request).Body; }

  shared::PublicProfile profile;
};

TEST_F(ProfileTest, ThePlayerSeesHimselfAndFollowsHisProfile) {
  Start(profile, {});
  Open(User);
  scene.stage.SavePicture("profile");
  EXPECT_EQ(TextOf("MyPlayer_JoinedDateText"), "Dabei seit 12.03.2024");
  EXPECT_EQ(Figure("Gewonnene Alleinspiele"), "71,2 %|");
  EXPECT_EQ(Figure("Lieblingsregeln"), "Turnierregeln|");
  scene.Click("FullStatsTabButton");
  scene.Wait(0.2);
  scene.stage.SavePicture("profile_full");
  EXPECT_EQ(Figure("Beendete Spiele"), "99,15 %|");
  EXPECT_EQ(Figure("Grand-Spiele"), "61 (4,59 %)|");
  profile.PlayerName = "Ann";
  SetProfile(profile);
  EXPECT_EQ(TextOf("MyPlayer_PlayerNameText"), "Ann");
}

TEST_F(ProfileTest, AnotherPlayerStandsBesideTheViewer) {
  Start(profile, {});
  backend.documents.contents["Default/v1/PublicProfile/karl"] = shared::ToDocument(Karl());
  Open("karl", true);
  scene.stage.SavePicture("profile_other");
  EXPECT_EQ(TextOf("OtherPlayer_PlayerNameText"), "Karl-Heinz_1957");
  EXPECT_FALSE(Sees("MyPlayer_EditProfileButton"));
  EXPECT_FALSE(scene.Find("LeagueFeatureTile").Get<engine::Button>()->IsInteractable());
  scene.Click("FullStatsTabButton");
  scene.Wait(0.2);
  scene.stage.SavePicture("profile_stats");
  EXPECT_EQ(Figure("Gewinnquote"), "52,4 %|48,29 %");
  EXPECT_EQ(Figure("Beendete Spiele"), "0 %|99,15 %") << "no start was counted";
  scene.Click("CloseButton");
  scene.Wait(0.5);

  // A player without a profile doesn't lock the viewer into the popup.
  Open("nobody");
  EXPECT_FALSE(Sees("Panel"));
  scene.Click("CloseButton");
  scene.Wait(0.5);
  EXPECT_FALSE(Sees("CloseButton"));
}

TEST_F(ProfileTest, NameAndFaceAreSavedOnlyWhenTheyChange) {
  Start(profile, {});
  OpenEditor();
  scene.stage.SavePicture("profile_edit");
  auto faces = scene.Find("AvatarList").GetAllInChildren<EditPlayerProfilePopupAvatarListItem>();
  ASSERT_GT(faces.size(), 10u);
  scene.finger.Tap(faces.at(7)->GetNode());
  scene.Wait(0.2);
  auto& name = *scene.Find("NameInput").Get<engine::InputField>();
  EXPECT_EQ(name.GetText(), "Annika");
  name.SetFocus(true);
  scene.stage.GetTypingTarget()->OnTyped(" ");
  scene.stage.SavePicture("profile_letter_refused");
  EXPECT_TRUE(Sees("NameRule"));
  scene.stage.GetTypingTarget()->OnTyped("a");
  EXPECT_FALSE(Sees("NameRule"));
  name.SetText("A b");
  EXPECT_EQ(name.GetText(), "Ab");
  backend.http.Reply(200, "{}");
  scene.Click("SaveButton");
  scene.Wait(0.5);
  scene.stage.SavePicture("profile_short_name");
  ASSERT_EQ(backend.http.requests.size(), 1u) << "the name is too short to be sent";
  EXPECT_NE(Sent(0).find("Avatar_Female_8"), std::string::npos);

  profile.Avatar = "Avatar_Female_8";
  SetProfile(profile);
  name.SetText("Karl-Heinz_195789");
  EXPECT_EQ(name.GetText(), "Karl-Heinz_1957");
  backend.http.Reply(200, R"({"ErrorCode":6})");
  scene.Click("SaveButton");
  scene.Wait(0.5);
  EXPECT_EQ(name.GetText(), "Annika") << "the service has refused the other one";
  scene.stage.SavePicture("profile_refused_name");
  scene.Click("OkButton");
  scene.Wait(0.5);
  scene.Click("SaveButton");
  scene.Wait(0.5);
  EXPECT_EQ(backend.http.requests.size(), 2u);
  EXPECT_FALSE(Sees("NameInput"));
}

TEST_F(ProfileTest, ThoseWithoutAFaceOrAPhotoFindTheirWay) {
  profile.Avatar = "Avatar_Default";
  Start(profile, {});
  Get<backend::FacebookIntegrationSettings>().AppId = "";
  OpenEditor();
  EXPECT_FALSE(scene.Find("AvatarList").GetAllInChildren<EditPlayerProfilePopupAvatarListItem>().empty());
  EXPECT_FALSE(Sees("SocialTabButton")) << "this device has no such account";
  scene.stage.SavePicture("profile_no_photo");
  scene.Click("CloseButton");
  scene.Wait(0.5);
  Get<backend::FacebookIntegrationSettings>().AppId = "1";
  OpenEditor();
  scene.Click("SocialTabButton");
  scene.Wait(0.2);
  scene.stage.SavePicture("profile_photo");
  EXPECT_TRUE(Sees("NoSocialConnectionContainer"));
}

TEST_F(ProfileTest, TheRegionIsChosenFromThoseOfTheMarket) {
  profile.Region = "SN";
  Start(profile, {});
  OpenEditor();
  scene.Click("EditRegionButton");
  scene.Wait(0.5);
  scene.stage.SavePicture("region");
  const auto position = [this] { return scene.Find("RegionList").Get<engine::ScrollView>()->GetNormalizedPosition(); };
  const engine::Vec2 chosen = position();
  scene.Click("EditRegionPopup/CloseButton");
  scene.Wait(0.5);
  scene.Click("EditRegionButton");
  scene.Wait(0.5);
  EXPECT_NEAR(position().y, chosen.y, 0.01) << "the chosen one is in view again";
  const auto regions = scene.Find("RegionList").GetAllInChildren<EditRegionPopupListItem>();
  const auto saarland =
      std::find_if(regions.begin(), regions.end(), [](const auto* item) { return item->GetPlayerRegion() == "SL"; });
  ASSERT_NE(saarland, regions.end());
  scene.finger.Tap((*saarland)->GetNode());
  scene.Wait(0.1);
  EXPECT_EQ(TextOf("SelectedRegionText"), "Saarland");
  backend.http.Reply(200, "{}");
  scene.Click("SaveButton");
  scene.Wait(0.5);
  ASSERT_EQ(backend.http.requests.size(), 1u);
  EXPECT_NE(Sent(0).find("SL"), std::string::npos);
  EXPECT_FALSE(Sees("RegionList"));
}

TEST_F(ProfileTest, WhoGoesByAGivenNameIsLedToTheEditor) {
  profile.PlayerName = "Gast_6354";
  Start(profile, {});
  scene.GetUi().Open(Get<interfaces::UiCatalog>().ForceEditProfilePopup, UiCanvasList::Popups);
  scene.Wait(0.5);
  scene.stage.SavePicture("profile_force");
  scene.Click("EditProfileButton");
  scene.Wait(0.5);
  EXPECT_TRUE(Sees("NameInput"));
}

}  // namespace
}  // namespace meta_ui
