#include "games/tarot/logic/test_match.h"
#include "games/tarot/model/popup_data.h"
#include "games/tarot/model/tarot_core_game_messages.h"
#include "interfaces/ui_catalog.h"
#include "match/gameplay/match_messages.h"

namespace tarot {
namespace {

using match::CoreGameMessages;
using Key = TarotGameServerMessageKey;
using Messages = TarotCoreGameBusMessages;

// Seat 0 of a table for four, without pictures.
class TarotGameplayTest : public games::GameplayTest {
 protected:
  TarotGameplayTest() : GameplayTest({shared::GameId::Tarot, "tarot", AddTarotWidgets, InstallTarot}) {}

  void InstallGame(base::Container& container) override { InstallTarotMatch(container); }
  void OnMatchStarted() override {
    matchModel->Match.PlayerOrder = {"anna", "ben", "carla", "dora"};
    Bus().Subscribe<CoreGameMessages::LocalPlayerTimedOut>(listener, [this](const auto&) {
      ++timeOuts;
      if (choosesWhenTooLate) Choose();
    });
  }
  void SetUp() override {
    GameplayTest::SetUp();
    GameSetupMessageValue setup;
    setup.NumberOfPlayers = 4;
    setup.NumberOfRounds = 6;
    Tell(Key::GameSetup, setup);
  }

  template <class Value>
  void Tell(const char* key, Value value, bool isInstant = false) {
    const rules::GameServerMessage message{key, std::make_shared<Value>(std::move(value))};
    Apply({.Index = nextStep++, .Messages = {rules::EncodeMessage(message, TarotJson())}, .MoveInstant = isInstant});
  }
  // As if the service had asked the player some time ago.
  void Ask(double secondsAgo, double secondsLeft, bool isInstant = false) {
    BiddingTurnStartedMessageValue turn;
    turn.ActivePlayerIndex = 0;
    turn.TimeStampNow = backend.serverClock.UtcServer() - base::FromSeconds(secondsAgo);
    turn.TimeStampTimeOut = backend.serverClock.UtcServer() + base::FromSeconds(secondsLeft);
    turn.SelectableContracts = {TarotContractType::Pass, TarotContractType::Guard};
    Tell(Key::BiddingTurnStarted, turn, isInstant);
  }
  void Choose() { Bus().Publish(Messages::UserInteractionBiddingContractSelected{{}, TarotContractType::Guard}); }
  std::size_t CountAnswers() const {
    return static_cast<std::size_t>(std::count_if(hub.told.begin(), hub.told.end(), [](const std::string& told) {
      return told.starts_with("ApplyPlayerMessage ");
    }));
  }

  struct : base::Owner {
  } listener;
  int nextStep = 0;
  int timeOuts = 0;
  bool choosesWhenTooLate = false;
};

TEST_F(TarotGameplayTest, TakesOneChoiceATurn) {
  Ask(0, 5);
  EXPECT_TRUE(views.Has("BiddingPopup"));
  scene.Wait(4.9);
  Choose();
  Choose();
  scene.Wait(1);
  EXPECT_EQ(CountAnswers(), 1u);
  EXPECT_EQ(timeOuts, 0);
}

TEST_F(TarotGameplayTest, ClosesTheChatWhenThePlayersTurnBegins) {
  views.Open(Get<interfaces::UiCatalog>().ChatMenu, interfaces::UiCanvasList::Chat, {});
  Bus().Publish(CoreGameMessages::ActivePlayerChanged{.ActivePlayerIndex = 1});
  EXPECT_TRUE(views.Has("ChatMenu"));
  Ask(0, 5);
  EXPECT_FALSE(views.Has("ChatMenu"));
}

TEST_F(TarotGameplayTest, TakesNoChoiceInTheFrameInWhichTimeIsUp) {
  choosesWhenTooLate = true;
  Ask(0, 5);
  scene.Wait(6);
  Choose();
  EXPECT_EQ(timeOuts, 1);
  EXPECT_EQ(CountAnswers(), 0u);
}

TEST_F(TarotGameplayTest, TakesNoChoiceAfterTheServiceHasChosen) {
  Ask(0, 5);
  Tell(Key::BiddingTurnContractSelected, BiddingTurnContractSelectedMessageValue{});
  Choose();
  scene.Wait(6);
  EXPECT_FALSE(views.Has("BiddingPopup"));
  EXPECT_EQ(CountAnswers(), 0u);
  EXPECT_EQ(timeOuts, 0);
}

TEST_F(TarotGameplayTest, EndsATurnByTheClockOfTheService) {
  Ask(0, 20);
  scene.Wait(15);
  // He was away, and is reminded.
  Ask(15, 5);
  scene.Wait(4.9);
  EXPECT_EQ(timeOuts, 0);
  scene.Wait(0.2);
  EXPECT_EQ(timeOuts, 1);
}

TEST_F(TarotGameplayTest, AsksWhoeverComesBackOnlyOnce) {
  Ask(30, -10, true);
  Ask(5, 15, true);
  scene.Wait(0.5);
  EXPECT_FALSE(views.Has("BiddingPopup"));
  EXPECT_EQ(timeOuts, 0);
  Ask(5, 15);
  EXPECT_EQ(views.DataOf<BiddingPopupUiData>("BiddingPopup").SelectableContracts.size(), 2u);
}

TEST_F(TarotGameplayTest, AsksWhoLeavesOnlyUntilTheResultIsSettled) {
  const auto asks = [this] {
    Bus().Publish(CoreGameMessages::LeaveTable{});
    return views.Has("ConfirmPopup");
  };
  Tell(Key::TrickTurnStarted, TrickTurnStartedMessageValue{});
  EXPECT_TRUE(asks()) << "there are more rounds";
  // The result is settled: the table only shows how it comes about.
  matchModel->Match.GameStatus.GameOver = true;
  Tell(Key::TrickTurnStarted, TrickTurnStartedMessageValue{});
  EXPECT_FALSE(views.Has("ConfirmPopup")) << "it says that the game is still on";
  EXPECT_FALSE(asks());
  scene.Wait(1);
  EXPECT_THAT(matches.event.lobbies, testing::SizeIs(1));
}

TEST_F(TarotGameplayTest, SaysWhoPlaysWhatAndHowItStands) {
  std::string text;
  Bus().Subscribe<Messages::TablePlaysByItself>(listener, [&text](const auto& message) { text = message.Text; });
  std::map<int, TarotPileVo> places;
  Bus().Subscribe<Messages::MoveCards>(listener, [&places](const auto& move) {
    for (const TarotCardVo& card : move.Cards) places[card.Id] = move.Target;
  });
  const std::array names{"Anna", "Ben", "Carla", "Dora"};
  for (std::size_t seat = 0; seat < names.size(); ++seat)
    matchModel->PublicProfiles[matchModel->Match.PlayerOrder[seat]].PlayerName = names[seat];
  const TarotCardVo king{1, TarotRank::King, TarotSuit::Hearts};
  const TarotCardVo excuse{2, TarotRank::Excuse, TarotSuit::Undefined};
  const TarotCardVo trump{3, TarotRank::Two, TarotSuit::Trump};
  const TarotCards hidden{{4, TarotRank::Undefined, TarotSuit::Undefined}};
  const auto trick = [&](const std::vector<std::pair<int, TarotCardVo>>& cards, float score) {
    TrickTurnCardPlayedMessageValue move;
    for (const auto& [seat, card] : cards) {
      move.PlayerIndex = seat;
      move.TrickCard = card;
      Tell(Key::TrickTurnCardPlayed, move);
    }
    TrickTurnFinishedMessageValue end;
    end.WinnerPlayerIndex = cards.front().first;
    end.TrickScore = score;
    Tell(Key::TrickTurnFinished, end);
  };
  const auto start = [&](int taker, TarotContractType contract, const TarotCards& ownCards) {
    RoundSetupMessageValue setup;
    setup.PlayerCardsData = {{0, ownCards}};
    setup.DogCards = hidden;
    Tell(Key::RoundSetup, setup);
    BiddingTurnContractSelectedMessageValue bid;
    bid.PlayerIndex = bid.HighestBidPlayerIndex = taker;
    bid.SelectedContract = bid.HighestBidContract = contract;
    Tell(Key::BiddingTurnContractSelected, bid);
    CallKingTurnCardSelectedMessageValue call;
    call.PlayerIndex = taker;
    call.SelectedCard = {-1, king.Rank, king.Suit};
    Tell(Key::CallKingTurnCardSelected, call);
    Tell(Key::TrickTurnStarted, TrickTurnStartedMessageValue{});
  };

  start(1, TarotContractType::GuardWithout, {});
  EXPECT_EQ(text, "Ben spielt Garde ohne Hund: Den Rest macht der Tisch");
  trick({{2, trump}, {1, excuse}}, 1);
  EXPECT_EQ(text, "Ben spielt Garde ohne Hund: 4 Punkte + Hund") << "his Excuse stays with him";
  trick({{2, king}}, 4.5F);
  EXPECT_EQ(text, "Ben und Carla spielen Garde ohne Hund: 9,5 Punkte + Hund") << "what she won before counts, too";
  RoundResultMessageValue result;
  result.AttackerPlayerIndices = {1, 2};
  result.PointsInAttackerTricks = 50.5F;
  result.PointsNeededToWin = 51;
  Tell(Key::RoundResult, result);
  EXPECT_EQ(text, "Ben und Carla verlieren mit 50,5 Punkten. Nötig\u00A0waren\u00A051.");

  start(1, TarotContractType::GuardAgainst, {king});
  EXPECT_EQ(text, "Du und Ben spielt Garde gegen den Hund: Den Rest macht der Tisch") << "he has the king himself";
  start(0, TarotContractType::GuardAgainst, {king});
  trick({{0, trump}}, 0.5F);
  EXPECT_EQ(text, "Du spielst Garde gegen den Hund: 0,5 Punkte");
  EXPECT_EQ(places[trump.Id], (TarotPileVo{TarotPileType::PlayerTrick, 0})) << "the pile of the own side";
  result.AttackerPlayerIndices = {0};
  result.IsAttackerWinner = true;
  Tell(Key::RoundResult, result);
  EXPECT_EQ(text, "Du gewinnst mit 50,5 Punkten. Nötig\u00A0waren\u00A051.");
}

// After three deals without a bid the match can be over, and somebody's timer would run on.
TEST_F(TarotGameplayTest, ARoundThatNobodyWantsLeadsToTheWayOut) {
  int active = -2;
  bool isShown = false;
  Bus().Subscribe<CoreGameMessages::ActivePlayerChanged>(
      listener, [&active](const auto& message) { active = message.ActivePlayerIndex; });
  Bus().Subscribe<Messages::TablePlaysByItself>(listener, [&isShown](const auto&) { isShown = true; });
  Ask(0, 5);
  Tell(Key::RoundResult, RoundResultMessageValue{});
  EXPECT_EQ(active, -1);
  EXPECT_TRUE(isShown);
}

TEST_F(TarotGameplayTest, DealsInPacketsOfThreeWithTheDogAfterTheFirst) {
  RoundSetupMessageValue setup;
  setup.CurrentRoundIndex = 5;
  int id = 0;
  const auto take = [&id](int amount) {
    TarotCards cards;
    for (int card = 0; card < amount; ++card) cards.push_back({id++, TarotRank::Undefined, TarotSuit::Undefined});
    return cards;
  };
  for (int seat = 0; seat < 4; ++seat) setup.PlayerCardsData.push_back({seat, take(18)});
  setup.DogCards = take(6);
  std::string order;
  Bus().Subscribe<Messages::DealCards>(listener, [&order](const auto& message) {
    for (const DealCardInfoVo& card : message.DealCardInfoList)
      order += card.TargetPileVo.Type == TarotPileType::Dog ? "D" : std::to_string(card.TargetPileVo.Index);
  });
  Tell(Key::RoundSetup, setup);
  const std::string circle = "111222333000";
  EXPECT_EQ(order, circle + "DDDDDD" + circle + circle + circle + circle + circle);
}

}  // namespace
}  // namespace tarot
