#include <gtest/gtest.h>

#include "engine/hits.h"
#include "games/skat/logic/install.h"
#include "games/skat/logic/server_message_config.h"
#include "games/skat/logic/skat_auto_chat_service.h"
#include "games/test_lobby.h"
#include "interfaces/fade_transition_service.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/leagues.h"
#include "interfaces/timers.h"
#include "interfaces/ui_catalog.h"
#include "match/gameplay/match_messages.h"
#include "match/gameplay/match_views.h"
#include "match/screen/seat_presenter.h"
#include "match/widgets.h"
#include "rules/recorded_match.h"
#include "rules/skat/helper.h"
#include "shell/screens/popups.h"

namespace skat {
namespace {

using namespace std::string_literals;

// Compares the smallest upright boxes around the nodes, since cards may be turned.
bool DoOverlap(const engine::Node& left, const engine::Node& right) {
  const auto reach = [](const engine::Node& node, float engine::Vec2::* axis) {
    const auto corners = node.GetWorldCorners();
    const auto [first, last] = std::ranges::minmax(corners, {}, axis);
    return std::pair{first.*axis, last.*axis};
  };
  return std::ranges::all_of(std::array{&engine::Vec2::x, &engine::Vec2::y}, [&](auto axis) {
    const auto [leftFirst, leftLast] = reach(left, axis);
    const auto [rightFirst, rightLast] = reach(right, axis);
    return leftFirst < rightLast && rightFirst < leftLast;
  });
}

// A recorded match on the whole screen.
class SkatScreenTest : public games::LobbyTest {
 protected:
  SkatScreenTest() {
    base::Container& container = scene.container;
    container.Instance(*matchModel);
    container.Instance(*model);
    InstallSkatMessages(container);
  }

  void Open(const std::string& recording) {
    recorded = rules::ReadRecordedMatch("src/games/skat/recordings/" + recording + ".match");
    shared::PublicProfile profile;
    profile.PlayerName = "Annika";
    profile.Level = 30;
    Start(profile, {{"item_sc", 5000}});
    auto& decks = Get<interfaces::ICardSpritesService>();
    decks.InitWithUserPrefs();
    const auto loading = decks.LoadCardDeck(SkatDeckNames::Classic, "skat", interfaces::DeckColorType::FourColors);
    scene.WaitUntil([&] { return loading.IsDone(); });
    Get<interfaces::IFadeTransitionService>().StartTransition();
    SitDownAt({"FixedEntryKneipenSkat", "table_3", {{"Ruleset", "skat-kneipe"}}});
    scene.Wait(1);
  }

  void SitDownAt(shared::TicketData table) {
    matchModel->CreateTicketData = std::move(table);
    match::CoreGameScreenUiData data;
    data.MatchModel = matchModel;
    scene.GetUi().Open(Get<interfaces::UiCatalog>().CoreGameScreen, interfaces::UiCanvasList::Screens, data);
  }

  void SeatPlayers() {
    const std::string names[] = {"Annika", "Karl", "Mia"};
    const std::string avatars[] = {"Avatar_Female_1", "Avatar_Male_1", "Avatar_Female_2"};
    matchModel->Match = recorded.Match;
    for (std::size_t seat = 0; seat < 3; ++seat) {
      shared::PublicProfile profile;
      profile.PlayerName = names[seat];
      profile.Avatar = avatars[seat];
      profile.Level = 10 + static_cast<int>(seat) * 7;
      profile.Region = "BY";
      matchModel->PublicProfiles[recorded.Match.PlayerOrder.at(seat)] = profile;
    }
    scene.GetBus().Publish(match::CoreGameMessages::GameDataLoaded{{}, matchModel});
  }

  void Apply(const rules::CoreGameStep& step, bool isInstant) {
    model->LastAppliedStep = step;
    model->AMessageWasHidden = false;
    model->Local->LocalPlayerIndex = step.TargetPlayerIndex;
    for (const auto& message : step.Messages) {
      scene.container.Get<SkatMessageHandler>().HandleGameServerMessage(message, isInstant);
    }
    if (!model->AMessageWasHidden) {
      scene.GetBus().Publish(SkatCoreGameMessages::CurrentPlayerChanged{{}, model->Local, matchModel, step.Index});
    }
    scene.GetBus().Publish(SkatCoreGameMessages::GameModelUpdated{{}, model->Local});
  }
  // Plays on until a phase begins; false if the match ends first.
  bool PlayTo(SimSkatPhase phase) {
    while (nextStep < recorded.Steps.size()) {
      Apply(recorded.Steps[nextStep++], true);
      if (model->Local->Phase == phase) return true;
    }
    return false;
  }

  // Also sets up the player's league.
  match::MatchEndPopupUiData EndMatch(std::vector<int> places) {
    const auto leagueStarts = Get<interfaces::ILeaguesService>().StartService();
    using shared::LeaguesConstants;
    Write(LeaguesConstants::GetLeagueInfoPath(Root, shared::LeagueIds::Permanent),
          shared::ToDocument(shared::LeagueInfo{.LeagueId = shared::LeagueIds::Permanent}));
    Write(LeaguesConstants::GetParticipantInfoPath(Root, shared::LeagueIds::Permanent, User),
          shared::ToDocument(shared::ParticipantInfo{.CurrentDivision = 2}));
    EXPECT_TRUE(leagueStarts.IsDone());

    match::MatchEndPopupUiData end;
    end.MatchModel = matchModel;
    end.MyUserId = recorded.Match.PlayerOrder[0];
    matchModel->Match.GameStatus.Places = std::move(places);
    end.XpInfoBefore = {3, 40};
    end.Rewards = {{"item_sc", 3000}, {"item_xp", 120}, {"item_vip", 12}, {"item_league_point", 45}};
    end.LeagueInfoBefore = {
        .LeagueId = shared::LeagueIds::Permanent,
        .LeagueUnlocked = true,
        .LeaguePoints = 1000,
        .Rank = 1,
        .Leaderboard = shared::FixedLeaderboard{
            .EntryCount = 2, .Entries = {{.UID = "rival", .Count = 1020}, {.UID = end.MyUserId, .Count = 1000}}}};
    return end;
  }

  std::size_t nextStep = 0;
  std::shared_ptr<match::MatchModel> matchModel = std::make_shared<match::MatchModel>();
  std::shared_ptr<SkatCoreGameModel> model = std::make_shared<SkatCoreGameModel>();
  rules::RecordedMatch recorded;
};

TEST_F(SkatScreenTest, ShowsAMatchFromTheSearchToTheFirstTricks) {
  Open("pub_0");
  EXPECT_FALSE(scene.finger.Find("FadeTransitionScreen/Curtain")) << "the table is there, so the darkness must lift";
  scene.stage.SavePicture("skat_search");
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::Bidding));
  scene.Wait(1);
  scene.stage.SavePicture("skat_bidding");
  ASSERT_TRUE(PlayTo(SimSkatPhase::Play));
  for (int step = 0; step < 5; ++step) Apply(recorded.Steps[nextStep++], false);
  scene.Wait(1);
  scene.stage.SavePicture("skat_table");
  scene.Click("OptionsMenuButton");
  scene.Wait(0.5);
  scene.stage.SavePicture("skat_menu");
  const auto deck = [this] { return Get<interfaces::ICardSpritesService>().CurrentFrontId(); };
  const std::string before = deck();
  scene.Click("CardLookCycleWidget/Button");
  scene.WaitUntil([&] { return deck() != before; });
  scene.GetUi().CloseAllByLayer(interfaces::UiCanvasList::Popups);
  scene.GetUi().Open(Get<interfaces::UiCatalog>().ChatMenu, interfaces::UiCanvasList::Chat);
  scene.Wait(0.5);
  scene.stage.SavePicture("skat_chat");
}

TEST_F(SkatScreenTest, TheMiddleOfTheClothTellsWhichSkatIsPlayed) {
  Open("pub_0");
  const auto signOf = [this](const char* accounting, const char* rules) {
    SitDownAt({"CentSkat", "table_3", {{"AccountingMode", accounting}, {"Ruleset", rules}}});
    scene.Wait(0.1);
    const engine::Node& decoration = *scene.Find("BackgroundPresenter/Container").GetChildren().back();
    return decoration.GetInChildren<engine::Image>()->GetSprite()->GetName();
  };
  const std::string centSkat = signOf("cent-skat", "skat-turnier");
  EXPECT_EQ(signOf("cent-skat", "skat-kneipe"), centSkat);
  const std::set signs{centSkat, signOf("fixed-entry", "skat-turnier"), signOf("fixed-entry", "skat-kneipe")};
  EXPECT_EQ(signs.size(), 3u);
}

// Only a bubble says which bid it is. All steps that he has missed arrive at once.
TEST_F(SkatScreenTest, WhoReturnsToTheTableReadsTheBidThatHeIsAskedToHold) {
  Open("pub_0");
  SeatPlayers();
  const SkatLocalModel& local = *model->Local;
  // In the last round, he is the forehand.
  const auto isAsked = [&local] {
    return local.CurrentRoundIndex == 2 && local.Phase == SimSkatPhase::Bidding && local.IsLocalPlayersTurn();
  };
  for (const rules::CoreGameStep& step : recorded.Steps) {
    const auto apply = [&] {
      if (!isAsked()) Apply(step, true);
    };
    Get<foundation::IMainThreadDispatcher>().Post(apply, true);
  }
  scene.Wait(5);
  ASSERT_TRUE(isAsked());
  const engine::Node& text = *scene.Find("LeftSpeechBubblePresenter").FindBelow("MessageText");
  EXPECT_TRUE(text.IsActiveInHierarchy());
  EXPECT_EQ(text.Get<engine::Text>()->GetText(), "18?");
}

// When a player comes back, the bid can arrive in the very frame in which the bidder's time is half over.
TEST_F(SkatScreenTest, TheThoughtsOfABidderDontHideHisBid) {
  Open("pub_0");
  SeatPlayers();
  const auto thoughts = scene.container.Create<SkatAutoChatService>();
  thoughts->Initialize();
  SkatLocalModel& local = *model->Local;
  while (local.CurrentRoundIndex < 2 || local.Phase != SimSkatPhase::Bidding) Apply(recorded.Steps[nextStep++], true);
  const rules::CoreGameStep& bid = recorded.Steps[nextStep];
  local.LastAppliedTimeStamp = backend.serverClock.UtcServer();
  local.TimeoutTimeStamp = local.LastAppliedTimeStamp + std::chrono::seconds{15};
  scene.GetBus().Publish(SkatCoreGameMessages::CurrentPlayerChanged{{}, model->Local, matchModel, bid.Index});
  scene.Wait(0.5);
  Get<foundation::IMainThreadDispatcher>().Post([&] { Apply(bid, true); }, true);
  scene.stage.Step(8);
  scene.Wait(1);
  EXPECT_EQ(TextOf("LeftSpeechBubblePresenter/MessageText"), "18?");
}

TEST_F(SkatScreenTest, ALineCanBeReadWhenItsBubbleWasClosingAndWhenTheWindowGetsNarrower) {
  Open("pub_0");
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::Bidding));
  const auto say = [this] {
    scene.GetBus().Publish(match::MatchChatMessages::MatchChatMessageReceived{
        .PlayerIndex = 1, .Context = match::MatchChatContext::Text, .Key = "CoreGame.Chat.WellPlayed"});
  };
  say();
  scene.Wait(3.05);
  say();
  scene.Wait(0.5);
  const engine::Node& plate = *scene.Find("LeftSpeechBubblePresenter").FindBelow("Plate");
  EXPECT_TRUE(plate.IsActiveInHierarchy());
  EXPECT_NEAR(plate.GetScale().x, 1, 0.01f);

  scene.stage.GetScreen().Resize(1440, 1080);
  scene.Wait(0.1);
  EXPECT_EQ(plate.FindBelow("MessageText")->Get<engine::Text>()->CountLines(), 1u);
  scene.stage.GetScreen().Resize(1920, 1080);
  scene.Wait(0.1);
}

TEST_F(SkatScreenTest, ShowsHowARoundAndTheMatchHaveEnded) {
  Open("tournament_0");
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::RoundOver));
  auto& catalog = Get<SkatUiCatalog>();
  int continued = 0;
  RoundResultPopupUiData round;
  round.Model = model;
  round.MatchModel = matchModel;
  round.PressedContinueAction = [&] { ++continued; };
  scene.GetUi().Open(catalog.RoundResultPopup, interfaces::UiCanvasList::GameplayPopups, round);
  scene.Wait(1);
  scene.stage.SavePicture("skat_round_result");
  scene.Click("ContinueButton");
  scene.Wait(0.2);
  scene.Click("ContinueButton");
  EXPECT_EQ(continued, 1);
  scene.GetUi().CloseAllByLayer(interfaces::UiCanvasList::GameplayPopups);

  while (PlayTo(SimSkatPhase::GameOver)) {
  }
  FinalScorePopupUiData scores;
  scores.SkatLocalModel = model->Local;
  scores.PublicProfiles = matchModel->PublicProfiles;
  scene.GetUi().Open(catalog.FinalScorePopup, interfaces::UiCanvasList::Popups, scores);
  scene.Wait(1);
  scene.stage.SavePicture("skat_final_score");
  scene.Click("ContinueButton");
  scene.Wait(0.5);

  auto end = EndMatch({0, 1, 2});
  end.PressedBackToLobbyAction = [&] { ++continued; };
  scene.GetUi().Open(Get<interfaces::UiCatalog>().MatchEndPopup, interfaces::UiCanvasList::Screens, end);
  ASSERT_TRUE(scene.WaitUntil([&] { return scene.finger.Find("ToLobbyButton") != nullptr; }, 20));
  scene.Wait(0.5);
  scene.stage.SavePicture("match_end_won");
  EXPECT_EQ(scene.Find("LeagueRankWidget").FindBelow("RankText")->Get<engine::Text>()->GetText(), "1")
      << "45 points lead past the rival";
  scene.Click("ToLobbyButton");
  EXPECT_EQ(continued, 2);
}

TEST_F(SkatScreenTest, WhoSearchesForANewMatchIsNotAway) {
  Open("pub_0");
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::Bidding));
  const auto& mark = *scene.Find("LocalPlayerPresenter/Away").Get<engine::CanvasGroup>();
  scene.GetBus().Publish(match::CoreGameMessages::RefreshPlayerStatus{
      .PlayerIndex = model->Local->LocalPlayerIndex, .PlayerStatus = rules::CoreGamePlayerStatus::HumanUnresponsive});
  scene.Wait(0.5);
  EXPECT_EQ(mark.Alpha, 1);
  scene.Find("LocalPlayerPresenter").Get<match::SeatPresenter>()->Reset(&matchModel->PublicProfiles.begin()->second);
  scene.Wait(0.5);
  EXPECT_EQ(mark.Alpha, 0);
}

TEST_F(SkatScreenTest, WhoTakesOverASeatHasOneNameEverywhere) {
  using rules::CoreGamePlayerStatus;
  Open("tournament_0");
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::Bidding));
  scene.Wait(0.5);
  const std::string karl = recorded.Match.PlayerOrder[1];
  const std::string substitute = Get<interfaces::IPlayerProfileService>().CreateBotPublicProfile(karl).PlayerName;
  matchModel->Match.GameStatus.PlayerStatus[karl] = static_cast<int>(CoreGamePlayerStatus::HumanReplacedByAgent);
  scene.GetBus().Publish(match::CoreGameMessages::RefreshPlayerStatus{
      .PlayerIndex = 1, .PlayerStatus = CoreGamePlayerStatus::HumanReplacedByAgent});
  const auto count = [&](const char* view, const std::string& name) {
    return std::ranges::count(scene.Find(view).GetAllInChildren<engine::Text>(), name, &engine::Text::GetText);
  };

  EXPECT_EQ(count("CoreGameScreen", "Karl"), 0);
  EXPECT_EQ(count("CoreGameScreen", substitute), 2) << "at his seat, and beside his points";
  scene.Click("PointsPanel/OpenDetailsButton");
  scene.Wait(0.5);
  scene.stage.SavePicture("skat_substitute_scores");
  EXPECT_EQ(count("FinalScorePopup", substitute), 1);
  scene.GetUi().CloseAllByLayer(interfaces::UiCanvasList::Popups);
  scene.GetUi().Open(Get<interfaces::UiCatalog>().MatchEndPopup, interfaces::UiCanvasList::Screens,
                     EndMatch({0, 1, 2}));
  scene.Wait(0.5);
  scene.stage.SavePicture("skat_substitute_end");
  EXPECT_EQ(count("MatchEndPopup", substitute), 1);
}

TEST_F(SkatScreenTest, OnlyThePictureOfAPersonAnswersTheFinger) {
  Open("pub_0");
  SeatPlayers();
  matchModel->PublicProfiles.at(recorded.Match.PlayerOrder[1]).IsHuman = false;
  ASSERT_TRUE(PlayTo(SimSkatPhase::Bidding));
  scene.Wait(0.5);
  for (const auto& [seat, isPerson] : {std::pair{"LeftPlayerPresenter", false}, {"RightPlayerPresenter", true}}) {
    const engine::Node& picture = scene.Find(std::string{seat} + "/OpenPlayerInfoButton");
    const engine::Vec2 place = picture.GetPosition();
    scene.finger.GetPointer().Press(place);
    scene.Wait(0.1);
    EXPECT_EQ(picture.GetScale().x > 1, isPerson) << seat;
    scene.finger.GetPointer().Release(place);
    scene.Wait(0.5);
    EXPECT_EQ(Sees("PlayerProfilePopup"), isPerson) << seat;
  }
}

TEST_F(SkatScreenTest, ATapCompletesTheCountingAtTheEndOfAMatch) {
  Open("pub_0");
  SeatPlayers();
  auto end = EndMatch({1, 0, 2});
  int rematches = 0;
  end.PressedRematchAction = [&] { ++rematches; };
  int returns = 0;
  end.PressedBackToLobbyAction = [&] { ++returns; };
  std::vector<std::string> flown;
  struct Listener final : base::Owner {
  } listener;
  scene.GetBus().Subscribe<interfaces::FlyingRewardsMessages::ShowDefaultOnTargets>(
      listener, [&](const auto& message) { flown.push_back(message.Item.Id); });
  scene.GetUi().Open(Get<interfaces::UiCatalog>().MatchEndPopup, interfaces::UiCanvasList::Screens, end);
  ASSERT_TRUE(scene.WaitUntil([&] { return Sees("SkipCountingButton"); }, 5));
  EXPECT_EQ(TextOf("LooserBadge"), "Zweiter Platz!");
  const auto levelOnPortrait = [this] {
    return scene.Find("OwnPlayerResultWidget").FindBelow("LevelText")->Get<engine::Text>()->GetText();
  };
  EXPECT_EQ(levelOnPortrait(), "3");
  EXPECT_NE(TextOf("AdditionalXpText").find(">+"), std::string::npos) << "a plus stands at its number";
  const engine::Node& popup = scene.Find("MatchEndPopup");
  const engine::Vec2 button = popup.FindBelow("RematchButton")->GetPosition();
  const engine::Vec2 opponent = popup.FindBelow("OpponentResultWidget1")->FindBelow("OpenDetailsButton")->GetPosition();
  for (const engine::Vec2 place : {button, opponent, button}) {
    scene.finger.Tap(place);
    scene.Wait(0.3);
  }
  EXPECT_FALSE(Sees("PlayerProfilePopup")) << "the counting lies in front";
  EXPECT_EQ(TextOf("PlayerLevelText"), "Level 5");
  EXPECT_EQ(levelOnPortrait(), "5");
  EXPECT_EQ(flown, (std::vector<std::string>{"item_vip", "item_sc"}));
  EXPECT_EQ(scene.Find("LeagueRankWidget").FindBelow("RankText")->Get<engine::Text>()->GetText(), "1");
  scene.stage.SavePicture("match_end_lost");
  ASSERT_TRUE(scene.WaitUntil([&] { return Sees("RematchButton"); }, 0.3)) << "his taps don't make it longer";
  scene.Wait(0.2);
  scene.finger.Tap(button);
  scene.GetUi().BackButtonPressed();
  EXPECT_EQ(rematches + returns, 0) << "whoever taps in haste has not chosen";
  scene.Wait(0.5);
  scene.Click("RematchButton");
  EXPECT_EQ(rematches, 1);
  scene.GetUi().BackButtonPressed();
  EXPECT_EQ(returns, 1);
}

TEST_F(SkatScreenTest, AsksWhichGameIsPlayed) {
  Open("tournament_0");
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::Bidding));
  const auto seat = static_cast<std::size_t>(model->Local->LocalPlayerIndex);
  model->Local->AnnouncedHandGame.at(seat) = SimSkatAnnounceHandGameAction::HandGame;
  model->Local->BiddingInfo.BiddingValues = {33, 33, 33};
  auto announced = SimSkatAnnounceGameTypeAction::Unknown;
  AnnouncePopupUiData data;
  data.SkatCoreGameModel = model;
  data.AnnounceAction = [&](auto game, auto) { announced = game; };
  data.TimeToClose = std::chrono::seconds{25};
  scene.GetBus().Publish(SkatCoreGameMessages::ShowAnnouncePopup{{}, data});
  scene.Wait(0.2);
  scene.Click("GameTypeGrandTabButton");
  scene.Click("SchneiderButton");
  scene.Wait(0.5);
  scene.stage.SavePicture("skat_announce");
  auto& title = *scene.Find("GameTypeTabBar").GetParent()->FindBelow("HeaderText")->Get<engine::Text>();
  EXPECT_EQ(title.GetText(), "33: Grand Hand Schneider angesagt");
  EXPECT_EQ(title.CountLines(), 1u);
  scene.Click("AnnounceButton");
  EXPECT_EQ(announced, SimSkatAnnounceGameTypeAction::Grand);
}

// His time runs out before he has pressed the button.
class SkatLastMomentTest : public SkatScreenTest {
 protected:
  using Messages = SkatCoreGameMessages;
  using Game = SimSkatAnnounceGameTypeAction;
  using Card = SimSkatPlayAction;
  static constexpr int Seven = static_cast<int>(Card::HeartsSeven);
  static constexpr int Ten = static_cast<int>(Card::DiamondsTen);

  void SetUp() override {
    Open("pub_0");
    SeatPlayers();
    ASSERT_TRUE(PlayTo(SimSkatPhase::Bidding));
    SkatLocalModel& local = *model->Local;
    local.Phase = SimSkatPhase::AnnouncingDiscardSkat;
    local.CurrentPlayerIndices = {local.LocalPlayerIndex};
    local.AnnouncedHandGame.at(static_cast<std::size_t>(local.LocalPlayerIndex)) =
        SimSkatAnnounceHandGameAction::TakeSkat;
    local.CardsOnHand = {Card::ClubsJack, Card::SpadesJack, Card::ClubsAce,    Card::ClubsTen,
                         Card::ClubsKing, Card::SpadesAce,  Card::SpadesTen,   Card::SpadesKing,
                         Card::HeartsAce, Card::HeartsTen,  Card::HeartsSeven, Card::DiamondsTen};
    local.LegalActionsClientPrediction = {{std::to_string(Seven), {}}, {std::to_string(Ten), {}}};
    scene.GetBus().Subscribe<Messages::PlayerMovedCardToLocation>(table, [&](const auto& message) {
      local.SkatPreviewCards.push_back(message.CardId);
      scene.GetBus().Publish(Messages::GameModelUpdated{{}, model->Local});
    });
  }
  void EndTime() {
    scene.Wait(3);
    scene.GetBus().Publish(interfaces::TickMessages::EverySecond{});
  }

  struct : base::Owner {
  } table;
};

TEST_F(SkatLastMomentTest, TheChosenGameIsPlayedThoughACardIsMissingInTheSkat) {
  std::optional<Game> announced;
  AnnouncePopupUiData data;
  data.SkatCoreGameModel = model;
  data.AnnounceAction = [&](auto game, auto) { announced = game; };
  data.TimeToClose = std::chrono::seconds{3};
  model->Local->SkatPreviewCards = {Seven};
  scene.GetBus().Publish(Messages::ShowAnnouncePopup{{}, data});
  EndTime();
  EXPECT_EQ(announced, std::nullopt) << "the service chooses better";
  scene.Click("GameTypeGrandTabButton");
  EndTime();
  EXPECT_EQ(announced, Game::Grand);
  EXPECT_EQ(model->Local->SkatPreviewCards, (std::deque{Seven, Ten}));
}

TEST_F(SkatLastMomentTest, WhatWasDiscardedInRamschIsPassedOn) {
  int discards = 0;
  DiscardSkatPopupUiData data;
  data.SkatCoreGameModel = model;
  data.DiscardAction = [&] { ++discards; };
  data.TimeToClose = std::chrono::seconds{3};
  model->Local->SkatPreviewCards = {Seven, Ten};
  scene.GetBus().Publish(Messages::ShowDiscardSkatPopup{{}, data});
  EndTime();
  EXPECT_EQ(discards, 0) << "the cards lie there as he has found them";
  model->Local->SkatPreviewCards = {Ten};
  scene.GetBus().Publish(Messages::PlayerMovedCardToLocation{.CardId = Seven});
  EndTime();
  EXPECT_EQ(discards, 1);
}

TEST_F(SkatLastMomentTest, ATapThatComesTwiceDoesNotDiscardTheSkatUnseen) {
  int discards = 0;
  DiscardSkatPopupUiData data;
  data.SkatCoreGameModel = model;
  data.DiscardAction = [&] { ++discards; };
  data.TimeToClose = std::chrono::seconds{30};
  model->Local->SkatPreviewCards = {Seven, Ten};
  scene.GetBus().Publish(Messages::ShowDiscardSkatPopup{{}, data});
  const engine::Node& button = scene.Find("DiscardButton");
  const engine::Vec2 place = button.ToWorld(button.GetRect().Center());
  for (const int expected : {0, 0, 1}) {
    scene.Wait(0.4);
    scene.finger.Tap(place);
    EXPECT_EQ(discards, expected);
  }
}

TEST_F(SkatScreenTest, PlayersNameTheirGameAndLeaveItsSignFree) {
  using Game = SimSkatAnnounceGameTypeAction;
  using Multiplier = SimSkatAnnounceMultiplierAction;
  Open("pub_0");
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::Play));
  SkatLocalModel& local = *model->Local;
  local.AnnouncedMultiplier = Multiplier::SchneiderAnnounced;
  local.BiddingInfo.BiddingValues = {264, 264, 264};
  for (const char* side : {"LocalPlayer", "Left", "Right"}) {
    const bool isLocal = side == std::string{"LocalPlayer"};
    const int seat = (local.LocalPlayerIndex + (isLocal ? 0 : side == std::string{"Left"} ? 1 : 2)) % NumPlayers;
    local.CurrentRound().SoloPlayerIndex = seat;
    scene.GetBus().Publish(SkatCoreGameMessages::CurrentPlayerChanged{{}, model->Local, matchModel, 1000 + seat});
    const engine::Node& sign =
        *scene.Find(isLocal ? "LocalPlayerPresenter" : side + "PlayerPresenter"s).FindBelow("Pill");
    const engine::Node& bubble = *scene.Find(side + "SpeechBubblePresenter"s).FindBelow("Plate");
    // With open cards, the bubble is in its other place.
    for (const auto& [game, multiplier, line] :
         {std::tuple{Game::Grand, Multiplier::SchneiderAnnounced, "Ich spiele Grand Hand Schneider angesagt."},
          {Game::NullGame, Multiplier::Ouvert, "Ich spiele Null Hand Ouvert."}}) {
      scene.GetBus().Publish(
          SkatCoreGameMessages::MultiplierAnnounced{.Player = rules::SimPlayer::FromInt(seat),
                                                    .AnnounceMultiplier = multiplier,
                                                    .AnnounceGameType = game,
                                                    .AnnounceHandGameAction = SimSkatAnnounceHandGameAction::HandGame});
      scene.Wait(0.5);
      EXPECT_EQ(bubble.FindBelow("MessageText")->Get<engine::Text>()->GetText(), line);
      EXPECT_FALSE(DoOverlap(sign, bubble)) << side << ": " << line;
      const bool isBelowSpeaker = multiplier == Multiplier::Ouvert && !isLocal;
      EXPECT_EQ(bubble.FindBelow("Tail")->GetScale().y, isBelowSpeaker ? -1 : 1) << "points to another player";
    }
  }
}

// What the player bases his answer on: the trick, the hands, and everything beside them.
TEST_F(SkatScreenTest, QuestionsLeaveTheTableFree) {
  using Messages = SkatCoreGameMessages;
  Open("pub_0");
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::Play));
  SkatLocalModel& local = *model->Local;
  while (!(local.IsLocalPlayersTurn() && local.TrickInfo.Cards.size() == 2)) Apply(recorded.Steps[nextStep++], false);
  for (const int seat : {1, 2}) {
    const auto hand = SimSkatHelper::PlayerIndexToLocation(seat, local.CurrentRoundIndex);
    scene.GetBus().Publish(Messages::VisualizationOpenCards{.Target = hand, .CardIds = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}});
  }
  scene.Wait(1);
  std::vector<const engine::Node*> table;
  for (const char* place : {"Trick", "LeftHand", "RightHand", "LocalHand"})
    for (const match::CardView* card : scene.Find(place).GetAllInChildren<match::CardView>())
      table.push_back(&card->GetNode());
  for (const char* name : {"OwnScorePanel", "OptionsMenuButton", "LeftPlayerPresenter", "RightPlayerPresenter"})
    table.push_back(&scene.Find(name));
  std::vector<const engine::Node*> bubbles;
  for (const char* bubble :
       {"LocalPlayerSpeechBubblePresenter", "LeftSpeechBubblePresenter", "RightSpeechBubblePresenter"})
    bubbles.push_back(scene.Find(bubble).FindBelow("Plate"));
  table.insert(table.end(), bubbles.begin(), bubbles.end());

  const std::string longest = Get<shell::L10N>().GetText("BiddingPopup.Message.RequestPlayOpen.ToPartner");
  scene.GetUi().Open(Get<SkatUiCatalog>().ConfirmWithTextCoreGamePopup, interfaces::UiCanvasList::GameplayPopups,
                     shell::ConfirmPopupUiData{.MessageText = longest});
  for (const auto multiplier : {SimSkatAnnounceMultiplierAction::Basic, SimSkatAnnounceMultiplierAction::Ouvert}) {
    for (const int seat : {0, 1, 2}) {
      scene.GetBus().Publish(
          Messages::MultiplierAnnounced{.Player = rules::SimPlayer::FromInt(seat),
                                        .AnnounceMultiplier = multiplier,
                                        .AnnounceGameType = SimSkatAnnounceGameTypeAction::NullGame,
                                        .AnnounceHandGameAction = SimSkatAnnounceHandGameAction::HandGame});
    }
    for (const int width : {1440, 2400, 1920}) {
      scene.stage.GetScreen().Resize(width, 1080);
      scene.Wait(0.5);
      scene.stage.SavePicture(fmt::format("skat_question_{}_{}", base::NameOf(multiplier), width));
      const engine::Node& question = *scene.Find("ConfirmWithTextCoreGamePopup").FindBelow("Panel");
      for (const engine::Node* thing : table)
        EXPECT_FALSE(DoOverlap(question, *thing)) << thing->GetName() << " at " << width;
      for (const match::CardView* card : scene.Find("Trick").GetAllInChildren<match::CardView>())
        for (const engine::Node* bubble : bubbles)
          EXPECT_FALSE(DoOverlap(card->GetNode(), *bubble)) << card->GetNode().GetName() << " at " << width;
    }
  }
}

TEST_F(SkatScreenTest, WhoDiscardsSeesTheBoard) {
  using Messages = SkatCoreGameMessages;
  Open("pub_0");
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::Bidding));
  model->Local->Phase = SimSkatPhase::AnnouncingDiscardSkat;
  scene.GetBus().Publish(Messages::ShowPushSkatPreviewOutlines{.Value = true});
  const std::function<void()> choices[] = {
      [this] {
        scene.GetBus().Publish(
            Messages::ShowAnnouncePopup{{}, {.SkatCoreGameModel = model, .TimeToClose = std::chrono::seconds{25}}});
      },
      [this] {
        scene.GetBus().Publish(Messages::HideAnnouncePopup{});
        scene.GetBus().Publish(
            Messages::ShowDiscardSkatPopup{{}, {.SkatCoreGameModel = model, .TimeToClose = std::chrono::seconds{25}}});
      }};
  for (const char* popup : {"AnnounceButton", "DiscardButton"}) {
    choices[popup == std::string{"DiscardButton"}]();
    const std::string label = scene.Find(popup).FindBelow("Label")->Get<engine::Text>()->GetText();
    EXPECT_TRUE(label.ends_with("s)")) << label << " reads like what a game is worth";
    for (const int width : {1440, 2400, 1920}) {
      scene.stage.GetScreen().Resize(width, 1080);
      scene.Wait(0.5);
      scene.stage.SavePicture(fmt::format("skat_lay_down_{}_{}", popup, width));
      const engine::Node& paper = *scene.Find(popup).GetParent()->FindBelow("Paper");
      for (const char* name : {"PointsPanel", "PushSkat", "RightPlayerPresenter"})
        EXPECT_FALSE(DoOverlap(paper, scene.Find(name))) << name << " at " << width;
      EXPECT_FALSE(DoOverlap(scene.Find("PushSkat"), scene.Find("LeftPlayerPresenter"))) << width;
    }
  }
}

TEST_F(SkatScreenTest, WhoChoosesNoGameStillReadsWhatHeIsAsked) {
  Open("pub_0");
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::Bidding));
  scene.GetUi().Open(Get<interfaces::UiCatalog>().BlimpScreen, interfaces::UiCanvasList::Blimps);
  scene.GetBus().Publish(SkatCoreGameMessages::ShowAnnouncePopup{
      {}, {.SkatCoreGameModel = model, .TimeToClose = std::chrono::seconds{25}}});
  scene.Wait(0.3);
  scene.Click("AnnounceButton");
  for (const int width : {1440, 2400, 1920}) {
    scene.stage.GetScreen().Resize(width, 1080);
    scene.Wait(0.5);
    scene.stage.SavePicture(fmt::format("skat_no_game_{}", width));
    const engine::Node& notice = *scene.Find("BlimpText").GetParent();
    const engine::Node& title = *scene.Find("AnnounceButton").GetParent()->FindBelow("TitlePlate");
    EXPECT_GE(notice.GetWorldCorners()[0].y, title.GetWorldCorners()[1].y) << width;
  }
}

TEST_F(SkatScreenTest, LongNamesHaveTheRoomThatShortScoresLeave) {
  Open("pub_0");
  SeatPlayers();
  const auto& order = recorded.Match.PlayerOrder;
  for (const std::string& player : order) matchModel->PublicProfiles[player].PlayerName = "Mathilda-Sophie";
  ASSERT_TRUE(PlayTo(SimSkatPhase::Bidding));
  scene.Wait(0.5);
  scene.stage.SavePicture("skat_long_names");
  const auto checkRoom = [this](bool isNameWhole) {
    for (const char* line : {"Text1", "Text2", "Text3"}) {
      const engine::Node& name = *scene.Find("ScoreNameListWidget").FindBelow(line);
      const engine::Node& score = *scene.Find("ScoreListWidget").FindBelow(line);
      EXPECT_GE(name.GetWorldCorners()[0].x, scene.Find("ScoreNameListWidget").GetWorldCorners()[0].x);
      EXPECT_EQ(name.GetSize().x >= name.Get<engine::Text>()->GetPreferredSize().x, isNameWhole);
      EXPECT_LE(name.GetWorldCorners()[2].x,
                score.GetWorldCorners()[2].x - score.Get<engine::Text>()->GetPreferredSize().x / 108);
    }
  };
  checkRoom(true);
  model->Local->LocalPlayerIndex = 1;
  model->Local->CurrentRound().ScoreInfo.GameScores = {-1233, -1234, -1235};
  scene.GetBus().Publish(SkatCoreGameMessages::RoundStarted{{}, model->Local, matchModel});
  scene.Wait(0.1);
  scene.stage.SavePicture("skat_long_names_and_scores");
  checkRoom(false);
  EXPECT_EQ(scene.Find("ScoreListWidget").FindBelow("Text1")->Get<engine::Text>()->GetText(), "–1234")
      << "the own name stands first";
}

TEST_F(SkatScreenTest, WhoComesOutSaysSoThoughTheRoundHasJustBegun) {
  Open("pub_0");
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::GameReady));
  // A slow device applies both steps in one frame.
  for (int step = 0; step < 2; ++step)
    Get<foundation::IMainThreadDispatcher>().Post([this] { Apply(recorded.Steps[nextStep++], true); }, true);
  scene.Wait(0.5);
  ASSERT_EQ(model->Local->Phase, SimSkatPhase::Deal);
  EXPECT_EQ(scene.Find("LeftSpeechBubblePresenter").FindBelow("MessageText")->Get<engine::Text>()->GetText(),
            "Ich komme raus.");
  ASSERT_TRUE(PlayTo(SimSkatPhase::Bidding));
  EXPECT_EQ(scene.Find("LeftSpeechBubblePresenter").FindBelow("MessageText")->Get<engine::Text>()->GetText(),
            "Ich höre.");
}

TEST_F(SkatScreenTest, LossesOfCentsHaveOneMinus) {
  Open("cent_skat_0");
  matchModel->Ticket.TicketData = {"CentSkat", "table_3", {{"AccountingMode", "cent-skat"}}};
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::Bidding));
  EXPECT_TRUE(TextOf("CentPanel/BalanceValueText").starts_with("8.000")) << "with the stake that he has brought";
  ASSERT_TRUE(PlayTo(SimSkatPhase::RoundOver));
  SkatCoreGameRoundInfo& round = model->Local->CurrentRound();
  round.SoloPlayerIndex = model->Local->LocalPlayerIndex;
  round.ScoreInfo.RoundScores = {-96, -96, -96};
  RoundResultPopupUiData result;
  result.Model = model;
  result.MatchModel = matchModel;
  scene.GetUi().Open(Get<SkatUiCatalog>().RoundResultPopup, interfaces::UiCanvasList::GameplayPopups, result);
  scene.Wait(2);
  scene.stage.SavePicture("skat_round_result_cents");
  int losses = 0;
  for (engine::Text* text : scene.Find("CentSkatWinningsContainer").GetAllInChildren<engine::Text>()) {
    EXPECT_EQ(text->GetText().find('-'), std::string::npos) << text->GetText();
    losses += text->GetText().find("–") != std::string::npos ? 1 : 0;
  }
  EXPECT_EQ(losses, 3);
}

TEST_F(SkatScreenTest, ADebtAtACentTableCanBeWonBackUntilTheMatchIsOver) {
  Open("cent_skat_0");
  matchModel->Ticket.TicketData = {"CentSkat", "table_3", {{"AccountingMode", "cent-skat"}}};
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::RoundOver));
  SkatCoreGameRoundInfo& lost = model->Local->CurrentRound();
  ASSERT_EQ(model->Local->LocalPlayerIndex, 0);
  lost.SoloPlayerIndex = 0;
  lost.ScoreInfo.RoundScores = {-192, 0, 0};
  const auto balanceInResult = [this] {
    RoundResultPopupUiData result;
    result.Model = model;
    result.MatchModel = matchModel;
    scene.GetUi().Open(Get<SkatUiCatalog>().RoundResultPopup, interfaces::UiCanvasList::GameplayPopups, result);
    scene.Wait(2);
    std::string text = TextOf("CentSkatWinningsContainer/BalanceValueText");
    scene.GetUi().CloseAllByLayer(interfaces::UiCanvasList::GameplayPopups);
    return text.substr(0, text.find('<'));
  };
  const auto lossInScores = [this] {
    FinalScorePopupUiData scores;
    scores.SkatLocalModel = model->Local;
    scores.Ticket = matchModel->Ticket;
    scene.GetUi().Open(Get<SkatUiCatalog>().FinalScorePopup, interfaces::UiCanvasList::Popups, scores);
    scene.Wait(1);
    std::string text = TextOf("FinalGameScoreText1");
    scene.GetUi().CloseAllByLayer(interfaces::UiCanvasList::Popups);
    return text.substr(0, text.find('<'));
  };
  // He came with 8,000.
  EXPECT_EQ(balanceInResult(), "–3.520");
  EXPECT_EQ(lossInScores(), "–11.520");
  ASSERT_TRUE(PlayTo(SimSkatPhase::Deal));
  scene.Wait(2);
  EXPECT_TRUE(TextOf("CentPanel/BalanceValueText").starts_with("–3.520"));

  ASSERT_TRUE(PlayTo(SimSkatPhase::GameOver));
  for (std::size_t other = 1; other < model->Local->Round.size(); ++other)
    model->Local->Round[other].ScoreInfo.RoundScores = {0, 0, 0};
  EXPECT_EQ(balanceInResult(), "0") << "nobody pays more than he has";
  EXPECT_EQ(lossInScores(), "–8.000");
}

TEST_F(SkatScreenTest, EveryLineOfACalculationIsSeenBesideTheCents) {
  Open("cent_skat_0");
  matchModel->Ticket.TicketData = {"CentSkat", "table_6", {{"AccountingMode", "cent-skat"}}};
  SeatPlayers();
  ASSERT_TRUE(PlayTo(SimSkatPhase::RoundOver));
  SkatCoreGameRoundInfo& round = model->Local->CurrentRound();
  round.SoloPlayerIndex = 0;
  round.ScoreInfo.SoloPlayerWon = false;
  round.ScoreInfo.WinLevelReached = SimSkatAnnounceMultiplierAction::Schneider;
  round.ScoreInfo.OverBidMultiplier = 7;
  model->Local->AnnouncedGameType = SimSkatAnnounceGameTypeAction::Grand;
  model->Local->HasClaimFailed = true;
  RoundResultPopupUiData result;
  result.Model = model;
  result.MatchModel = matchModel;
  scene.GetUi().Open(Get<SkatUiCatalog>().RoundResultPopup, interfaces::UiCanvasList::GameplayPopups, result);
  scene.Wait(2);
  const auto& rows = scene.Find("ListRowContainer").GetChildren();
  EXPECT_EQ(rows.size(), 7u);
  for (const auto& row : rows)
    EXPECT_EQ(engine::IsVerticallyVisible(*row, scene.Find("CalculationContainer")),
              engine::VerticallyVisibleResult::Visible);
}

}  // namespace
}  // namespace skat
