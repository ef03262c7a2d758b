#include <set>

#include "engine/widgets/scroll_view.h"
#include "games/maumau/logic/test_match.h"
#include "games/maumau/table/maumau_hands.h"
#include "games/maumau/table/maumau_piles.h"
#include "games/test_card_indices.h"
#include "games/test_throws.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_catalog.h"
#include "match/gameplay/match_views.h"

namespace maumau {
namespace {

using interfaces::UiCanvasList;
using Phase = SimMauMauPhase;

// A recorded match on the whole screen.
class MauMauScreenTest : public MauMauMatchTest {
 protected:
  MauMauScreenTest() { showsViews = true; }

  void SetUp() override {
    shared::PublicProfile profile;
    profile.PlayerName = "Annika";
    profile.Avatar = "Avatar_Female_1";
    Start(profile, {{"item_sc", 5000}});
    auto& decks = Get<interfaces::ICardSpritesService>();
    decks.InitWithUserPrefs();
    const auto loading = decks.LoadCardDeck("Simplified", "maumau", interfaces::DeckColorType::FourColors);
    scene.WaitUntil([&] { return loading.IsDone(); });
  }

  void Open(const std::string& recording, int players) {
    StartMatch();
    matchModel->CreateTicketData = {"FixedEntry_" + std::to_string(players),
                                    "table_3",
                                    {{"NumberOfPlayers", std::to_string(players)}, {"Ruleset", "maumau-german32"}}};
    match::CoreGameScreenUiData data;
    data.MatchModel = matchModel;
    scene.GetUi().Open(Get<interfaces::UiCatalog>().CoreGameScreen, UiCanvasList::Screens, data);
    scene.Wait(1);
    Read(recording);
    const std::string names[] = {"Annika", "Karl", "Ben", "Mia"};
    const std::string avatars[] = {"Avatar_Female_1", "Avatar_Male_1", "Avatar_Male_3", "Avatar_Female_2"};
    for (std::size_t seat = 0; seat < recorded.Match.PlayerOrder.size(); ++seat) {
      shared::PublicProfile profile;
      profile.PlayerName = names[seat];
      profile.Avatar = avatars[seat];
      profile.Level = 10 + static_cast<int>(seat) * 7;
      profile.Region = "BY";
      matchModel->PublicProfiles[recorded.Match.PlayerOrder[seat]] = profile;
    }
  }
  void Save(const std::string& name) { scene.stage.SavePicture("maumau_" + name); }
  // At the sizes of a monitor, a phone and a tablet.
  void SaveAllSizes(const std::string& name) {
    for (const auto& [suffix, width, height] :
         {std::tuple{"_phone", 2400, 1080}, {"_tablet", 1440, 1080}, {"", 1920, 1080}}) {
      scene.stage.GetScreen().Resize(width, height);
      scene.Wait(0.1);
      Save(name + suffix);
    }
  }
  // Catches up with the match to just before this comes true, and shows that step live.
  void SeeHow(const std::function<bool(const MauMauClientDataModel& model)>& condition) {
    ModelText text;
    std::size_t moment = 0;
    for (bool isFound = false; !isFound; ++moment)
      for (const auto& change : rules::ReadChanges(recorded.Steps.at(moment)))
        isFound = isFound || condition(text.Read({change.Patch, change.Hash}));
    while (nextStep + 1 < moment) ApplyNext(60);
    scene.Wait(1);
    ApplyNext();
  }
  bool MayDo(int action) const { return Data().LegalActionsClientPrediction.contains(std::to_string(action)); }
  const std::vector<match::CardView*>& Hand() {
    return scene.Find("LocalHand").Get<MauMauLocalPlayerLocation>()->GetCardViews();
  }
  const std::vector<match::CardView*>& OpenPile() {
    return scene.Find("Discard").Get<MauMauDiscardCardLocation>()->GetCardViews();
  }
  // The signs and popups that the table shows.
  std::set<std::string> ShownSigns() {
    std::set<std::string> names;
    for (const auto* mark : scene.stage.GetRoot().GetAllInChildren<match::TableMark>()) {
      const engine::Node* sign = engine::FindSeen(mark->GetNode(), "Mark");
      const auto* group = sign ? sign->Get<engine::CanvasGroup>() : nullptr;
      if (group && group->Alpha > 0) names.insert(mark->GetNode().GetName());
    }
    for (const char* popup : {"NominateSuitPopup", "CoreGameActionPopup"})
      if (Sees(popup)) names.insert(popup);
    return names;
  }
};

TEST_F(MauMauScreenTest, ShowsAMatchFromTheSearchToTheLastCard) {
  Open("german32_0", 4);
  Save("search");
  EXPECT_EQ(TextOf("LocalPlayerPresenter/PlayerNameText"), "Annika");
  EXPECT_FALSE(Sees("ActionButtonsAnimator")) << "there is nothing to do yet";
  PlayUntil([&] { return Data().Phase == Phase::RoundStart; });
  while (Data().Phase != Phase::Play) {
    ApplyNext();
    scene.Wait(4.5);
  }
  while (!(Data().IsLocalPlayersTurn() && Data().Phase == Phase::Play)) {
    ApplyNext();
    scene.Wait(1.2);
  }
  SaveAllSizes("table");
  EXPECT_EQ(Hand().size(), Data().CurrentRound().CardsOnHand.size());
  PlayUntil([&] { return MayDo(52); });
  scene.Wait(1.5);
  Save("last_card");
  EXPECT_EQ(Hand().size(), 2u);
  EXPECT_TRUE(Sees("LastCardUiButton/ActiveElement"));
  const auto& called = *scene.Find("Called").Get<engine::CanvasGroup>();
  EXPECT_EQ(called.Alpha, 0);
  scene.Click("LastCardUiButton");
  scene.Wait(0.5);
  Save("last_card_called");
  EXPECT_EQ(called.Alpha, 1) << "he has to see that he was heard";
  scene.Click("OptionsMenuButton");
  scene.Wait(0.5);
  Save("menu");
}

TEST_F(MauMauScreenTest, ACallLooksAsDrawnHoweverFastThePlayerIs) {
  Open("german32_0", 4);
  PlayUntil([&] { return MayDo(52); });
  scene.Wait(1.5);
  constexpr double Hurry = 0.05;
  for (int tap = 0; tap < 2; ++tap) {
    scene.finger.Tap(scene.Find("LastCardUiButton"));
    scene.Wait(Hurry);
  }
  // His card is on the table.
  ApplyNext();
  EXPECT_FALSE(MayDo(52));
  scene.Wait(0.5);
  EXPECT_EQ(scene.Find("LastCardUiButton").GetScale().x, 1);
  const engine::Node& bubble = scene.Find("LocalPlayerSpeechBubblePresenter/Plate");
  EXPECT_EQ(bubble.GetScale().x, 1);
  EXPECT_EQ(bubble.Get<engine::CanvasGroup>()->Alpha, 1);
}

// A stalled connection delivers the deal together with the first turn.
TEST_F(MauMauScreenTest, WhoBeginsHasAllHisCardsHoweverLateTheDealCame) {
  Open("crazyeights_1", 2);
  while (Data().Phase != Phase::Play) ApplyNext();
  ASSERT_TRUE(Data().IsLocalPlayersTurn());
  scene.Wait(0.1);
  EXPECT_EQ(Hand().size(), Data().CurrentRound().CardsOnHand.size());
  for (const match::CardView* card : Hand()) EXPECT_EQ(card->IsLegalMove, MayDo(card->Id)) << card->Id;
  ASSERT_EQ(OpenPile().size(), 1u) << "his card has to fit this one, and lies on it";
  EXPECT_EQ(OpenPile().front()->Id, Data().CurrentRound().TopDiscardCard);
}

TEST_F(MauMauScreenTest, TheChatMakesRoomForACallHoweverFastThePlayerIs) {
  std::vector<float> heights;
  for (const double seconds : {1.0, 0.05}) {
    StopMatch();
    Open("german32_0", 4);
    PlayUntil([&] { return MayDo(52); });
    scene.Wait(seconds);
    scene.finger.Tap(scene.Find("LastCardUiButton"));
    scene.Wait(0.5);
    EXPECT_EQ(scene.Find("Called").Get<engine::CanvasGroup>()->Alpha, 1);
    heights.push_back(scene.Find("Above").GetPosition().y);
  }
  EXPECT_EQ(heights.front(), heights.back());
}

// Many soft shadows would make a black rim.
TEST_F(MauMauScreenTest, TheOpenPileLooksTheSameHoweverFastTheMovesFollow) {
  constexpr std::ptrdiff_t Seen = 5;
  Open("german52_0", 4);
  while (nextStep < recorded.Steps.size()) {
    ApplyNext();
    if (nextStep % 7 > 0) continue;
    scene.Wait(1);
    const auto seen = std::ranges::count_if(OpenPile(), [](const auto* card) { return card->GetNode().IsActive(); });
    ASSERT_EQ(seen, std::min(std::ssize(OpenPile()), Seen)) << nextStep;
  }
}

TEST_F(MauMauScreenTest, ShowsWhatCardsDo) {
  using Model = MauMauClientDataModel;
  const struct {
    const char* Name;
    const char* Sign;
    std::function<bool(const Model& model)> Condition;
    double Seconds = 1;
  } moments[] = {{"wish", "NominateSuitPopup",
                  [](const Model& model) { return model.Phase == Phase::NominateSuit && model.IsLocalPlayersTurn(); }},
                 {"chooses", "NominateSuitIndicatorWidget",
                  [](const Model& model) { return model.Phase == Phase::NominateSuit && !model.IsLocalPlayersTurn(); }},
                 {"wished", "CoreGameActionPopup",
                  [](const Model& model) {
                    return model.Phase == Phase::SuitNominated &&
                           model.CurrentRound().NominatedSuitInfo.NominateSuitPlayerIndex != model.LocalPlayerIndex;
                  }},
                 {"skipped", "GamePhaseIndicatorWidget",
                  [](const Model& model) {
                    return model.Phase == Phase::SkipNextPlayer &&
                           model.CurrentRound().SkipPlayerInfo.SkippedPlayerIndex != model.LocalPlayerIndex;
                  }},
                 {"penalty", "Indicator", [](const Model& model) { return model.Phase == Phase::Draw2Cards; }},
                 {"drawn", "GamePhaseIndicatorWidget",
                  [](const Model& model) {
                    return model.Phase == Phase::DrawCards &&
                           model.CurrentRound().DrawCardsInfo.DrawnCards->size() > 1 &&
                           model.CurrentRound().DrawCardsInfo.CardsToDrawPlayerIndex != model.LocalPlayerIndex;
                  }},
                 {"forgotten", "Indicator",
                  [](const Model& model) {
                    return model.Phase == Phase::DrawCards &&
                           model.CurrentRound().DrawCardsInfo.DrawCardReason == DrawCardReason::ForgotAnnounceLastCard;
                  },
                  1.4}};
  for (const auto& [name, sign, condition, seconds] : moments) {
    StopMatch();
    Open("german32_1", 4);
    SeeHow(condition);
    scene.Wait(seconds);
    Save(name);
    EXPECT_TRUE(ShownSigns().contains(sign)) << name;
  }
}

// All steps that he has missed arrive at once.
TEST_F(MauMauScreenTest, WhoReturnsToTheTableSeesWhoIsChoosingASuit) {
  Open("german32_1", 4);
  const auto isChoosing = [this] { return Data().Phase == Phase::NominateSuit && !Data().IsLocalPlayersTurn(); };
  for (std::size_t step = 0; step < recorded.Steps.size(); ++step) {
    const auto apply = [&] {
      if (!isChoosing()) ApplyNext(60);
    };
    Get<foundation::IMainThreadDispatcher>().Post(apply, true);
  }
  scene.Wait(1);
  ASSERT_TRUE(isChoosing());
  EXPECT_TRUE(ShownSigns().contains("NominateSuitIndicatorWidget"));
}

TEST_F(MauMauScreenTest, TheAlarmOfATurnEndsWithIt) {
  Open("german32_0", 4);
  SeeHow([](const auto& model) { return model.Phase == Phase::Play && model.IsLocalPlayersTurn(); });
  const auto& sounds = Get<interfaces::NotedSounds>();
  scene.Wait(13);
  EXPECT_TRUE(sounds.isLooping);
  const int card = std::stoi(Data().LegalActionsClientPrediction.begin()->first);
  Bus().Publish(MauMauCoreGameMessages::PlayerMovedCardToLocation{{}, card, SimMauMauCardLocation::Discard});
  scene.Wait(0.5);
  EXPECT_FALSE(sounds.isLooping) << "he has moved, and waits for the service";
}

TEST_F(MauMauScreenTest, CallsToThePileWhenNoCardFits) {
  Open("german32_1", 4);
  std::set<bool> calls;
  while (calls.size() < 2) {
    PlayUntil([&] { return MayDo(53); });
    scene.Wait(0.1);
    const auto& hand = Data().CurrentRound().CardsOnHand;
    const bool fits = std::any_of(hand.begin(), hand.end(), [&](int card) { return MayDo(card); });
    EXPECT_EQ(Sees("DrawCardCall"), !fits);
    if (!fits && !calls.contains(true)) SaveAllSizes("draw");
    calls.insert(!fits);
  }
}

TEST_F(MauMauScreenTest, AHandStaysReadableHoweverManyCardsAreDrawn) {
  Open("german32_0", 4);
  PlayUntil([&] { return Data().Phase == Phase::Play; });
  const engine::Node& place = scene.Find("LocalHand");
  const auto& hand = *place.Get<MauMauLocalPlayerLocation>();
  for (int card = 0; Hand().size() < 24; ++card) {
    if (hand.ContainsCard(card)) continue;
    Bus().Publish(MauMauCoreGameMessages::VisualizationMoveCard{
        {}, SimMauMauCardLocation::Draw, static_cast<SimMauMauCardLocation>(hand.Location), card, true});
    scene.Wait(0.1);
    EXPECT_THAT(games::FindHiddenIndices(place, Get<shell::CardAssetsCatalog>()), testing::IsEmpty())
        << Hand().size() << " cards";
  }
  SaveAllSizes("large_hand");
}

TEST_F(MauMauScreenTest, TellsWhoForgotToCallAndMarksWhoDidNot) {
  Open("german32_0", 4);
  PlayUntil([&] { return Data().Phase == Phase::Play; });
  for (int seat = 0; seat < 4; ++seat) {
    Bus().Publish(MauMauCoreGameMessages::ForgotAnnounceLastCard{{}, seat});
    const std::string& name =
        matchModel->PublicProfiles[recorded.Match.PlayerOrder[static_cast<std::size_t>(seat)]].PlayerName;
    EXPECT_EQ(TextOf("MessageTextfield").starts_with(name), seat != Data().LocalPlayerIndex);
  }
  scene.Wait(0.5);
  Save("forgot_to_call");

  std::vector<bool> called(4);
  called[static_cast<std::size_t>(Data().LocalPlayerIndex + 2) % 4] = true;
  Bus().Publish(MauMauCoreGameMessages::LastCardAnnouncementsUpdate{{}, called});
  scene.Wait(0.5);
  for (const char* seat : {"OpponentPlayerPresenter1", "OpponentPlayerPresenter2", "OpponentPlayerPresenter3"}) {
    const engine::Node& mark = scene.Find(seat + std::string{"/LastCardIndicatorWidget/Mark"});
    EXPECT_EQ(mark.Get<engine::CanvasGroup>()->Alpha > 0, seat == std::string{"OpponentPlayerPresenter2"}) << seat;
  }
}

TEST_F(MauMauScreenTest, CallsAreHeardOnlyWhenTheyAreMade) {
  const auto hasCalled = [](const MauMauClientDataModel& model) {
    if (model.Phase != Phase::Play) return false;
    auto called = model.CurrentRound().LastCardAnnouncedList;
    called.at(static_cast<std::size_t>(model.LocalPlayerIndex)) = false;
    return std::ranges::find(called, true) != called.end();
  };
  const auto isHeard = [this] {
    return Sees("OpponentSpeechBubblePresenter1/Bubble") || Sees("OpponentSpeechBubblePresenter2/Bubble") ||
           Sees("OpponentSpeechBubblePresenter3/Bubble");
  };
  Open("german32_0", 4);
  PlayUntil([&] { return hasCalled(Data()); });
  scene.Wait(0.5);
  Save("called_long_ago");
  EXPECT_FALSE(isHeard());
  StopMatch();
  Open("german32_0", 4);
  SeeHow(hasCalled);
  scene.Wait(0.5);
  EXPECT_TRUE(isHeard());
}

TEST_F(MauMauScreenTest, SaysNothingAboutCardsWhileThePlayerWishesASuit) {
  Open("german32_1", 4);
  SeeHow([](const auto& model) { return model.Phase == Phase::NominateSuit && model.IsLocalPlayersTurn(); });
  int remarks = 0;
  Bus().Subscribe<interfaces::BlimpMessages::Show>(*table, [&remarks](const auto&) { ++remarks; });
  scene.Wait(1);
  scene.finger.Tap(Hand().back()->GetNode());
  scene.Wait(0.1);
  EXPECT_EQ(remarks, 0);
  for (const match::CardView* card : Hand()) EXPECT_FALSE(card->DarkenOnIllegalMove);
}

TEST_F(MauMauScreenTest, TheQuestionForASuitClosesAtTheTapAndComesBackWhenItIsStillOpen) {
  Open("german32_1", 4);
  SeeHow([](const auto& model) { return model.Phase == Phase::NominateSuit && model.IsLocalPlayersTurn(); });
  scene.Wait(1);
  hub.told.clear();
  scene.Click("SuitButton2");
  scene.Wait(0.5);
  EXPECT_THAT(SentActions(), testing::ElementsAre(testing::ElementsAre(56)));
  EXPECT_FALSE(Sees("NominateSuitPopup"));
  // The service has not taken the answer.
  Apply({.Index = recorded.Steps[nextStep].Index, .TimeStamp = backend.serverClock.UtcServer()});
  scene.Wait(0.5);
  EXPECT_TRUE(Sees("NominateSuitPopup"));
}

TEST_F(MauMauScreenTest, TheNextMatchBeginsWithoutTheSignsOfOneThatWasLeft) {
  Open("german32_1", 4);
  SeeHow([](const auto& model) { return model.Phase == Phase::ReverseDirection; });
  auto& arrows = *scene.Find("Arrows").GetInParents<engine::Animator>();
  ASSERT_FALSE(arrows.GetBool("DirectionClockwise"));
  Bus().Publish(match::CoreGameMessages::GameOver{});
  EXPECT_TRUE(arrows.GetBool("DirectionClockwise"));
  EXPECT_FALSE(arrows.GetBool("ShowIndicator"));
}

// At the smaller one, some seats stay empty.
TEST_F(MauMauScreenTest, WhoLeavesALargeTableCanPlayAtASmallOne) {
  Open("german32_0", 4);
  PlayUntil([&] { return Data().Phase == Phase::Play; });
  StopMatch();
  scene.GetUi().CloseAll();
  scene.Wait(0.5);
  Open("crazyeights_0", 2);
  EXPECT_NO_THROW(PlayUntil([&] { return Data().Phase == Phase::Play; }));
}

TEST_F(MauMauScreenTest, RefusesNoCardThatFitsWhileTheServiceHasNotAnswered) {
  Open("german32_1", 4);
  // The lowest card lies in front of all others.
  SeeHow([](const auto& model) {
    return model.Phase == Phase::Play && model.IsLocalPlayersTurn() &&
           model.LegalActionsClientPrediction.contains(std::to_string(model.CurrentRound().CardsOnHand.front()));
  });
  int refusals = 0;
  Bus().Subscribe<interfaces::BlimpMessages::Show>(*table, [&refusals](const auto&) { ++refusals; });
  scene.Wait(1);
  hub.told.clear();
  scene.Click("DrawCardUiButton");
  scene.Wait(0.1);
  scene.finger.Tap(Hand().back()->GetNode());
  scene.Wait(0.1);
  EXPECT_EQ(refusals, 0);
  EXPECT_THAT(SentActions(), testing::ElementsAre(testing::ElementsAre(53)));
}

TEST_F(MauMauScreenTest, ASecondTapOnACardThatIsPlayedRefusesNoOther) {
  Open("german32_1", 4);
  SeeHow([](const auto& model) {
    const auto fits = [&model](int card) { return model.LegalActionsClientPrediction.contains(std::to_string(card)); };
    const std::vector<int>& cards = model.CurrentRound().CardsOnHand;
    return model.Phase == Phase::Play && model.IsLocalPlayersTurn() && cards.size() > 1 && fits(cards[0]) &&
           !fits(cards[1]);
  });
  int refusals = 0;
  Bus().Subscribe<interfaces::BlimpMessages::Show>(*table, [&refusals](const auto&) { ++refusals; });
  scene.Wait(1);
  for (int tap = 0; tap < 2; ++tap) {
    scene.finger.Tap(Hand().back()->GetNode());
    scene.Wait(0.1);
  }
  EXPECT_EQ(refusals, 0);
}

TEST_F(MauMauScreenTest, WhoeverThrowsACardThrowsThatOne) {
  Open("german32_0", 4);
  SeeHow([](const auto& model) { return model.Phase == Phase::Play && model.IsLocalPlayersTurn(); });
  auto& hand = *scene.Find("LocalHand").Get<MauMauLocalPlayerLocation>();
  // In a large hand, a card thrown from one end to the far side of the table passes over many others.
  for (int card = 0; Hand().size() < 8; ++card) {
    if (hand.ContainsCard(card)) continue;
    Bus().Publish(MauMauCoreGameMessages::VisualizationMoveCard{
        {}, SimMauMauCardLocation::Draw, static_cast<SimMauMauCardLocation>(hand.Location), card, true});
  }
  scene.Wait(1);
  const games::Throws throws = games::ThrowFromEdges(scene, hand);
  EXPECT_GT(throws.Made, 300);
  EXPECT_EQ(throws.Wrong, 0) << "of " << throws.Made;
}

TEST_F(MauMauScreenTest, AThrowReachesTheClothOnATallScreenToo) {
  constexpr engine::Vec2 Short{20, 190}, ToTheTop{200, 900};
  for (const engine::Vec2 way : {Short, ToTheTop}) {
    StopMatch();
    Open("german32_0", 4);
    SeeHow([](const auto& model) {
      const auto fits = [&model](int card) {
        return model.LegalActionsClientPrediction.contains(std::to_string(card));
      };
      return model.Phase == Phase::Play && model.IsLocalPlayersTurn() &&
             std::ranges::any_of(model.CurrentRound().CardsOnHand, fits);
    });
    scene.stage.GetScreen().Resize(1440, 1080);
    scene.Wait(1);
    hub.told.clear();
    const auto card = std::ranges::find_if(Hand(), [](const match::CardView* view) { return view->IsLegalMove; });
    const int id = (*card)->Id;
    const engine::Vec2 corner = (*card)->GetNode().ToWorld({-90, 120});
    scene.Drag(corner, corner + way);
    EXPECT_THAT(SentActions(), testing::ElementsAre(testing::ElementsAre(id)));
  }
}

TEST_F(MauMauScreenTest, ShowsTheScores) {
  Open("german32_0", 4);
  SeeHow([](const auto& model) { return model.Phase == Phase::RoundOver; });
  scene.Wait(4);
  SaveAllSizes("round_result");
  hub.told.clear();
  scene.GetUi().BackButtonPressed();
  EXPECT_THAT(SentActions(), testing::IsEmpty());
  PlayUntil([&] { return Data().Phase == Phase::Play; });
  scene.Wait(0.5);
  scene.Click("Button");
  scene.Wait(0.5);
  Save("scores");
  scene.GetUi().BackButtonPressed();
  scene.Wait(0.5);
  SeeHow([](const auto& model) { return model.Phase == Phase::GameOver; });
  scene.Wait(7);
  Save("game_result");
  scene.Click("ContinueButton");
  EXPECT_FALSE(chart->IsStarted());
}

TEST_F(MauMauScreenTest, NamesTheWinnerAsSoonAsTheLastResultOpens) {
  Open("german32_0", 4);
  match::RoundResultPopupUiData data;
  data.MatchModel = matchModel;
  data.Rounds = {{{0, 0, 0, 0}, {0, 0, 0, 0}}};
  data.GameScores = {0, 0, 0, 0};
  data.IsGameOver = true;
  data.PressedContinueAction = [] {};
  const std::pair<std::vector<int>, const char*> cases[] = {{{0, 0, 2, 3}, "Du hast gewonnen!"},
                                                            {{1, 0, 2, 3}, "Karl hat gewonnen!"},
                                                            {{2, 0, 0, 3}, "Karl & Ben haben gewonnen!"}};
  for (const auto& [places, text] : cases) {
    data.GamePlaces = places;
    scene.GetUi().Open(Get<MauMauUiCatalog>().RoundResultPopup, UiCanvasList::Popups, data);
    scene.Wait(0.5);
    EXPECT_EQ(TextOf("WinnerText"), text);
    scene.GetUi().CloseAllByLayer(UiCanvasList::Popups);
    scene.Wait(0.5);
  }
}

TEST_F(MauMauScreenTest, ExplainsTheRules) {
  Open("first_0", 2);
  SeeHow([](const auto& model) { return model.Phase == Phase::GameReady; });
  scene.Wait(0.5);
  Save("first_match");
  scene.Click("ContinueButton");
  for (const char* page : {"rules_1", "rules_2", "rules_3", "rules_4"}) {
    scene.Wait(0.5);
    Save(page);
    auto& pages = *scene.Find("Pages").Get<engine::PagedScroll>();
    pages.ShowPage(pages.GetCurrentPage() + 1);
  }
  EXPECT_EQ(scene.Find("NormalValueCardsContainer").GetChildren().size(), 2u) << "the ace costs most";
  hub.told.clear();
  scene.Click("AlternativeCloseButton");
  scene.Wait(0.5);
  EXPECT_EQ(SentActions().size(), 1u);
}

}  // namespace
}  // namespace maumau
