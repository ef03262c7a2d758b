#include "interfaces/inbox.h"

#include <gtest/gtest.h>

#include "interfaces/ui_catalog.h"
#include "meta/sharing_service.h"
#include "meta_ui/inbox/inbox_screen.h"
#include "meta_ui/test_lobby.h"
#include "shell/widgets/scroll_helpers.h"

namespace meta_ui {
namespace {

using interfaces::UiCanvasList;
using shared::SystemInboxMessage;

class InboxTest : public LobbyTest {
 protected:
  static base::TimePoint At(int hour) {
    return base::FromUnixMilliseconds(1'790'000'000'000) + std::chrono::hours{hour};
  }
  void Put(const std::string& id, const SystemInboxMessage& letter) {
    backend.documents.contents[std::string{Inbox} + "/" + id] = shared::ToDocument(letter);
  }
  void Deliver() {
    backend.documents.DeliverCollection(Inbox);
    scene.Wait(0.1);
  }
  void Open() {
    Start({.PlayerName = "Annika"}, {});
    Get<interfaces::IInboxService>().StartService().Forget();
    Deliver();
    const auto& catalog = Get<interfaces::UiCatalog>();
    scene.GetUi().Open(catalog.HomeScreen, UiCanvasList::Screens);
    scene.GetUi().Open(catalog.FlyingRewardsScreen, UiCanvasList::Rewards);
    // For the call that marks the first letter as read.
    backend.http.Reply(200, "{}");
    scene.GetUi().Open(catalog.InboxScreen, UiCanvasList::Screens);
    scene.Wait(0.7);
  }
  std::vector<InboxScreenListItemView*> Letters() {
    return scene.Find("ListContainer").GetAllInChildren<InboxScreenListItemView>();
  }
  std::string LastRequest() const { return backend.http.requests.back().Body; }

  static constexpr const char* Inbox = "Default/v1/Inbox/anna/SystemMessages";
};

TEST_F(InboxTest, TheNewestLetterIsOpenAndItsGiftCanBeTaken) {
  Put("old", {.Time = At(0), .IsDeletable = true, .IsRead = true, .TitleKey = "Liga: Du bist aufgestiegen"});
  Put("gift", {.Time = At(9),
               .IsDeletable = true,
               .Collectables = {{"item_sc", 5000}, {"item_tt_FixedEntry_table_2", 1}, {"item_sticker_pack_3", 2}},
               .TitleKey = "Willkommen im Herbst!",
               .MessageKey = "Hallo {playerName}, draußen wird es kühl, am Tisch wird es warm. Zum Saisonstart legen "
                             "wir dir ein kleines Geschenk dazu. Viel Spaß beim Herbstpokal!",
               .DeepLinkKey = "Zum Profil",
               .Deeplink = "PlayerProfile"});
  Put("new", {.Time = At(5), .Collectables = {{"item_sc", 1}}, .TitleKey = "Dein Preis im großen Wochenturnier"});
  for (int i = 0; i < 6; ++i)
    Put("read" + std::to_string(i), {.Time = At(-i), .IsRead = true, .TitleKey = "Neue Tische"});
  Open();
  scene.stage.SavePicture("inbox");
  EXPECT_EQ(TextOf("MessageAmountText"), "<b>9</b>/20");
  EXPECT_TRUE(TextOf("MessageText").starts_with("Hallo Annika,"));
  EXPECT_EQ(TextOf("DateText"), "21.09.2026, 23:13");
  EXPECT_FALSE(Sees("DeleteButton"));

  backend.http.Reply(200, R"({"ErrorCode":1})");
  scene.Click("CollectButton");
  scene.Wait(0.2);
  EXPECT_TRUE(Sees("CollectButton")) << "it has failed and may be tried again";
  scene.GetUi().CloseAllByLayer(UiCanvasList::ForegroundPopups);
  scene.Wait(0.5);
  backend.http.Reply(200, "{}");
  scene.Click("CollectButton");
  EXPECT_EQ(LastRequest(), R"({"MessageId":"gift"})");
  scene.Wait(0.5);
  scene.stage.SavePicture("inbox_collected");
  EXPECT_FALSE(Sees("CollectButton"));

  scene.Click("DeepLinkButton");
  scene.Wait(0.7);
  EXPECT_FALSE(Sees("MessageAmountText"));
  EXPECT_TRUE(Sees("MyPlayer_PlayerNameText"));
}

TEST_F(InboxTest, AllGiftsOfALetterCanBeSeen) {
  std::vector<shared::Item> gifts{{"item_sc", 128000}, {"item_hc", 40}, {"item_tt_FixedEntry_table_2", 1}};
  for (const char* pack : {"1", "2", "3", "4", "5"}) gifts.push_back({std::string{"item_sticker_pack_"} + pack, 2});
  for (std::size_t count = 3; count <= gifts.size(); ++count) {
    Put("gifts" + std::to_string(count),
        {.Time = At(static_cast<int>(count)),
         .Collectables = {gifts.begin(), gifts.begin() + static_cast<std::ptrdiff_t>(count)},
         .TitleKey = "StickerCollection.SeasonEnd.Title",
         .MessageKey = "StickerCollection.SeasonEnd.Message"});
  }
  Open();
  const engine::Node& letter = scene.Find("InboxScreenMessageView");
  const auto boundsOf = [&](const engine::Node& node) {
    return shell::ScrollRectExtensions::TransformBoundsTo(node, letter);
  };
  for (std::size_t count = gifts.size(); count >= 3; --count) {
    scene.finger.Tap(Letters().at(gifts.size() - count)->GetNode());
    scene.Wait(0.2);
    scene.stage.SavePicture("inbox_gifts_" + std::to_string(count));
    const auto boxes = scene.Find("MessageItems").GetAllInChildren<ItemBoxWidget>();
    ASSERT_EQ(boxes.size(), count);
    for (const auto* box : boxes) {
      const engine::Rect bounds = boundsOf(box->GetNode());
      EXPECT_LE(bounds.Right(), letter.GetRect().Right() + 0.1f) << count;
      EXPECT_LT(bounds.Top(), boundsOf(scene.Find("MessageScroll")).y) << count;
      EXPECT_GT(bounds.y, boundsOf(scene.Find("CollectButton")).Top()) << count;
    }
  }
}

TEST_F(InboxTest, ALetterMayLackItsTextAndTheNameOfItsLink) {
  Put("gift", {.Time = At(1),
               .Collectables = {{"item_sc", 5000}},
               .TitleKey = "Für dich, {playerName}!",
               .Deeplink = "VipInfo"});
  Open();
  EXPECT_EQ(Letters().at(0)->GetNode().FindBelow("HeadlineText")->Get<engine::Text>()->GetText(), "Für dich, Annika!");
  EXPECT_EQ(TextOf("MessageText"), "");
  EXPECT_EQ(TextOf("DeepLinkButtonText"), "Ansehen");
}

TEST_F(InboxTest, ALetterIsReadOnceAndStaysOpenWhileOthersComeUntilItIsDeleted) {
  Put("a", {.Time = At(1), .IsRead = true, .TitleKey = "first"});
  Put("b", {.Time = At(0), .IsDeletable = true, .TitleKey = "second"});
  Open();
  const std::size_t before = backend.http.requests.size();
  backend.http.Reply(200, "{}");
  for (int tap = 0; tap < 2; ++tap) {
    scene.finger.Tap(Letters().at(1)->GetNode());
    scene.Wait(0.2);
  }
  EXPECT_EQ(backend.http.requests.size(), before + 1);
  EXPECT_EQ(LastRequest(), R"({"MessageId":"b"})");
  EXPECT_EQ(TextOf("HeadlineText"), "second");
  Put("c", {.Time = At(2), .TitleKey = "third"});
  Deliver();
  EXPECT_EQ(Letters().size(), 3u);
  EXPECT_TRUE(Letters().at(2)->GetNode().FindBelow("StateSelected")->IsActive());

  scene.Wait(0.5);
  backend.http.Reply(200, "{}");
  scene.Click("DeleteButton");
  EXPECT_EQ(backend.http.requests.size(), before + 2);
  EXPECT_EQ(LastRequest(), R"({"MessageId":"b"})");
  backend.documents.contents.erase(std::string{Inbox} + "/b");
  Deliver();
  EXPECT_EQ(Letters().size(), 2u);
  EXPECT_EQ(TextOf("HeadlineText"), "first");
  EXPECT_TRUE(Letters().at(1)->GetNode().FindBelow("StateSelected")->IsActive());
}

TEST_F(InboxTest, WhoTapsTwiceForAGiftKeepsTheLetter) {
  Put("gift", {.Time = At(1), .IsDeletable = true, .Collectables = {{"item_sc", 5000}}, .TitleKey = "gift"});
  Open();
  backend.http.Reply(200, "{}");
  scene.Click("CollectButton");
  scene.Wait(0.2);
  const std::size_t before = backend.http.requests.size();
  scene.Click("DeleteButton");
  EXPECT_EQ(backend.http.requests.size(), before);
  scene.Wait(0.4);
  backend.http.Reply(200, "{}");
  scene.Click("DeleteButton");
  EXPECT_EQ(backend.http.requests.size(), before + 1);
}

TEST_F(InboxTest, EachLinkLeadsToItsPlace) {
  Open();
  const auto& catalog = Get<interfaces::UiCatalog>();
  const auto follow = [&](const char* link) {
    scene.GetUi().Open(catalog.InboxScreen, UiCanvasList::Screens);
    scene.Wait(0.5);
    Get<interfaces::IInboxDeepLinkService>().TriggerInboxDeepLink(link);
    scene.Wait(0.5);
  };
  for (const auto& [link, place] : {std::pair{"VipInfo", "VipInfoScreen"}, {"PlayerProfile", "PlayerProfilePopup"}}) {
    follow(link);
    EXPECT_TRUE(Sees(place));
    scene.GetUi().BackButtonPressed();
    scene.Wait(0.5);
    EXPECT_FALSE(Sees("InboxScreen")) << link;
  }
  for (const auto& [link, place] :
       {std::pair{"Tournaments", "TournamentInfoPopup"}, {"StickerCollection", "CollectionsInfoScreen"}}) {
    follow(link);
    EXPECT_TRUE(Sees(place));
    scene.GetUi().BackButtonPressed();
    scene.Wait(0.5);
    EXPECT_TRUE(Sees("InboxScreen")) << link;
  }
}

TEST_F(InboxTest, OnlyTheOperatorsSurveysLearnWhoAnswers) {
  Start({.Level = 7, .Statistics = {{"GamesFinished", 5}, {"GamesWon", 3}}}, {{"item_sc", 4200}});
  const auto& surveys = Get<meta::UxrSurveyService>();
  EXPECT_FALSE(surveys.IsAlchemerSurveyLink("CentSkat")) << "there are no surveys";
  backend.gameConfig.SurveyUrl = "https://survey.example.com";
  EXPECT_FALSE(surveys.IsAlchemerSurveyLink("https://survey.example.com.elsewhere.org/s3"));
  EXPECT_FALSE(surveys.IsAlchemerSurveyLink("http://survey.example.com/s3"));
  EXPECT_TRUE(surveys.IsAlchemerSurveyLink("https://survey.example.com/s3"));
  EXPECT_TRUE(surveys.GetSurveyUrl("https://survey.example.com/s3")
                  .starts_with("https://survey.example.com/s3?uid=anna&soft_currency_balance=4200&"));
  backend.gameConfig.PlatformVersion = "Debian GNU/Linux 12";
  const std::string url = surveys.GetSurveyUrl("https://survey.example.com/s3?lang=de");
  EXPECT_TRUE(url.starts_with("https://survey.example.com/s3?lang=de&uid=anna&"));
  EXPECT_NE(url.find("&install_platform=Linux&"), std::string::npos) << "without its version";
  EXPECT_NE(url.find("&xp_level=7&number_games=5&number_games_win=3&number_games_lost=2&"), std::string::npos);
}

TEST_F(InboxTest, AnEmptyInboxSaysSo) {
  Open();
  scene.stage.SavePicture("inbox_empty");
  EXPECT_TRUE(Sees("NoMessagesContainer"));
  EXPECT_FALSE(Sees("MessagesContainer"));
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
}

}  // namespace
}  // namespace meta_ui
