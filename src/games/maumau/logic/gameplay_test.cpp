#include "games/maumau/logic/test_match.h"
#include "interfaces/crm.h"
#include "interfaces/info_pages.h"

namespace maumau {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Messages = MauMauCoreGameMessages;
using Phase = SimMauMauPhase;

class MauMauGameplayTest : public MauMauMatchTest {
 protected:
  // Plays up to a turn of this player, who then has ten seconds to act.
  void PlayToTurn(Phase phase, const std::function<bool()>& condition = [] { return true; }) {
    PlayUntil([&] { return Data().Phase == phase && Data().IsLocalPlayersTurn() && condition(); });
    model->NextTimeStamp = backend.serverClock.UtcServer() + std::chrono::seconds{10};
    hub.told.clear();
  }
  bool MayDo(int action) const { return Data().LegalActionsClientPrediction.contains(std::to_string(action)); }
  int FindLegalCard() const {
    for (const int card : Data().CurrentRound().CardsOnHand)
      if (MayDo(card)) return card;
    return -1;
  }
  std::vector<int>& Hand() { return table->places[static_cast<SimMauMauCardLocation>(Data().LocalPlayerIndex)]; }
  // Applies a step in which nothing has changed.
  void Remind() { Apply({.Index = recorded.Steps[nextStep].Index, .TimeStamp = backend.serverClock.UtcServer()}); }
};

TEST_F(MauMauGameplayTest, SendsTheCallWithTheCardThatFollows) {
  Read("german32_0");
  PlayToTurn(Phase::Play, [&] { return MayDo(52); });
  const int card = FindLegalCard();
  Bus().Publish(Messages::AnnounceLastCard{});
  EXPECT_THAT(SentActions(), IsEmpty());
  // The connection was lost for a moment, but his call still counts.
  Remind();
  Bus().Publish(Messages::PlayerMovedCardToLocation{.CardId = card});
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(52, card)));
  EXPECT_EQ(Hand().size(), 1u);
  // He can't play twice.
  Bus().Publish(Messages::PlayerMovedCardToLocation{.CardId = Hand().front()});
  EXPECT_EQ(SentActions().size(), 1u);
}

TEST_F(MauMauGameplayTest, ACallGoesWithOneCardOnly) {
  Read("german32_0");
  PlayToTurn(Phase::Play, [&] { return MayDo(52); });
  Bus().Publish(Messages::AnnounceLastCard{});
  Bus().Publish(Messages::PlayerMovedCardToLocation{.CardId = FindLegalCard()});
  PlayToTurn(Phase::Play, [&] { return FindLegalCard() >= 0; });
  const int card = FindLegalCard();
  Bus().Publish(Messages::PlayerMovedCardToLocation{.CardId = card});
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(card)));
}

TEST_F(MauMauGameplayTest, ACardThatTheServiceDoesNotTakeComesBack) {
  Read("german32_0");
  PlayToTurn(Phase::Play, [&] { return FindLegalCard() >= 0; });
  const auto before = Hand();
  const int card = FindLegalCard();
  Bus().Publish(Messages::PlayerMovedCardToLocation{.CardId = card});
  EXPECT_EQ(Hand().size(), before.size() - 1);
  Remind();
  EXPECT_THAT(Hand(), testing::UnorderedElementsAreArray(before));
  // And he may decide again, unless it is too late.
  model->NextTimeStamp = backend.serverClock.UtcServer();
  hub.told.clear();
  Bus().Publish(Messages::PlayerMovedCardToLocation{.CardId = card});
  EXPECT_THAT(SentActions(), IsEmpty());
  EXPECT_THAT(Hand(), testing::UnorderedElementsAreArray(before));
}

TEST_F(MauMauGameplayTest, AsksForASuitAndForCardsToDraw) {
  Read("crazyeights_0");
  PlayToTurn(Phase::NominateSuit);
  ASSERT_TRUE(views.Has("NominateSuitPopup"));
  Bus().Publish(Messages::LocalPlayerNominatedSuitAction{.SuitValue = SimMauMauSuitValue::Spades});
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(57)));
  PlayToTurn(Phase::Play, [&] { return MayDo(53); });
  EXPECT_FALSE(views.Has("NominateSuitPopup"));
  Bus().Publish(Messages::PlayerDrawCard{});
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(53)));
}

TEST_F(MauMauGameplayTest, GoesOnAfterARoundOnceAndNotTooLate) {
  Read("german32_0");
  PlayToTurn(Phase::RoundOver);
  Bus().Publish(Messages::ShowIntermediateResult{});
  ASSERT_TRUE(views.Has("RoundResultPopup"));
  // A player who reads old scores must not hold up the others.
  Remind();
  EXPECT_FALSE(views.Has("RoundResultPopup"));
  scene.Wait(2.7);
  ASSERT_TRUE(views.Has("RoundResultPopup"));
  const auto data = views.DataOf<match::RoundResultPopupUiData>("RoundResultPopup");
  EXPECT_EQ(data.TimeToClose, model->TimeoutTimeStamp + std::chrono::seconds{1}) << "the popup has come later";
  data.PressedContinueAction();
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(59)));
  // The popup closes with the next step, and calls the action again.
  PlayToTurn(Phase::Play);
  data.PressedContinueAction();
  EXPECT_THAT(SentActions(), IsEmpty());
  Bus().Publish(Messages::PlayerDrawCard{});
  EXPECT_EQ(SentActions().size(), 1u) << "his turn is not lost";
}

// Nobody plays a card, and the draw pile runs out.
TEST_F(MauMauGameplayTest, SaysWhyARoundIsOverThatNobodyHasWon) {
  Read("played_out_0");
  int rounds = 0;
  while (nextStep < recorded.Steps.size()) {
    ApplyNext();
    const bool isOver = Data().Phase >= Phase::RoundOver;
    rounds += isOver;
    EXPECT_EQ(views.Has("RoundPlayedOutPopup"), isOver) << nextStep;
  }
  EXPECT_EQ(rounds, 2);
  StopMatch();
  StartMatch();
  Read("german52_0");
  while (nextStep < recorded.Steps.size()) ApplyNext();
  EXPECT_FALSE(views.Has("RoundPlayedOutPopup")) << "somebody has played his last card";
}

TEST_F(MauMauGameplayTest, ShowsTheLastResultAndEnds) {
  Read("german52_0");
  int ends = 0;
  Bus().Subscribe<match::CoreGameMessages::GameOver>(*table, [&ends](const auto&) { ++ends; });
  PlayUntil([&] { return Data().Phase == Phase::GameOver; });
  EXPECT_THAT(hub.told, testing::Contains("Close"));
  EXPECT_GT(ends, 0);
  scene.Wait(2.7);
  ASSERT_TRUE(views.Has("RoundResultPopup"));
  const auto data = views.DataOf<match::RoundResultPopupUiData>("RoundResultPopup");
  EXPECT_FALSE(data.TimeToClose);
  data.PressedContinueAction();
  EXPECT_FALSE(chart->IsStarted());
}

TEST_F(MauMauGameplayTest, AsksWhoLeavesOnlyUntilTheResultStands) {
  Read("german32_0");
  const auto asks = [this] {
    Bus().Publish(match::CoreGameMessages::LeaveTable{});
    return views.Has("ConfirmPopup");
  };
  PlayUntil([&] { return Data().Phase == Phase::RoundOver; });
  EXPECT_TRUE(asks()) << "there are more rounds";
  PlayUntil([&] { return Data().Phase == Phase::GameOver; });
  EXPECT_FALSE(views.Has("ConfirmPopup")) << "it says that the game is still on";
  scene.Wait(2.7);
  EXPECT_FALSE(asks());
  scene.Wait(1);
  EXPECT_THAT(matches.event.lobbies, testing::SizeIs(1));
}

TEST_F(MauMauGameplayTest, WaitsUntilANewPlayerHasReadTheRules) {
  Read("first_0");
  PlayToTurn(Phase::GameReady);
  EXPECT_THAT(SentActions(), IsEmpty());
  views.DataOf<interfaces::UnlockOnboardingPopupUiData>("CoreGameRulesOnboardingPopup").CompleteAction();
  const auto rules = views.DataOf<interfaces::GameRulesPopupUiData>("GameRulesPopup");
  EXPECT_EQ(rules.GameVariant, "maumau-german32");
  EXPECT_THAT(SentActions(), IsEmpty());
  rules.RulesClosedAction();
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(59)));
}

TEST_F(MauMauGameplayTest, LetsANewPlayerReadOnAfterASleep) {
  Read("first_0");
  PlayToTurn(Phase::GameReady);
  Remind();
  ASSERT_TRUE(views.Has("CoreGameRulesOnboardingPopup"));
  const auto intro = views.DataOf<interfaces::UnlockOnboardingPopupUiData>("CoreGameRulesOnboardingPopup");
  views.open.clear();
  intro.CompleteAction();
  Remind();
  EXPECT_FALSE(views.Has("CoreGameRulesOnboardingPopup")) << "he has begun to read";
  ASSERT_TRUE(views.Has("GameRulesPopup"));
  EXPECT_THAT(SentActions(), IsEmpty());

  views.DataOf<interfaces::GameRulesPopupUiData>("GameRulesPopup").RulesClosedAction();
  Remind();
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(59), ElementsAre(59))) << "his first word may be lost";
}

TEST_F(MauMauGameplayTest, ClosesTheRulesWhenTheMatchGoesOn) {
  Read("first_0");
  PlayToTurn(Phase::GameReady);
  views.DataOf<interfaces::UnlockOnboardingPopupUiData>("CoreGameRulesOnboardingPopup").CompleteAction();
  ApplyNext();
  EXPECT_FALSE(views.Has("GameRulesPopup"));
}

// The service's next step lists the cards that he may play.
TEST_F(MauMauGameplayTest, TellsWhoCanAnswerADrawCardThatHeMay) {
  std::set<std::string> titles;
  const std::pair<const char*, const char*> recordings[] = {
      {"german32_0", "7!"}, {"german32_1", "7!"}, {"german32_2", "7!"}, {"crazyeights_0", "2!"}};
  for (const auto& [recording, answer] : recordings) {
    Read(recording);
    while (nextStep < recorded.Steps.size()) {
      ApplyNext();
      const auto& [seat, sevens] = Data().CurrentRound().Draw2CardsInfo;
      if (Data().Phase != Phase::Draw2Cards || seat != Data().LocalPlayerIndex) continue;
      scene.Wait(0.4);
      const std::string title = views.DataOf<MauMauCoreGameActionPopupUiData>("CoreGameActionPopup").TitleText;
      EXPECT_THAT(title, testing::HasSubstr(std::to_string(2 * sevens)));
      ApplyNext();
      EXPECT_EQ(title.ends_with(answer), FindLegalCard() >= 0) << title;
      titles.insert(title);
    }
    StopMatch();
    StartMatch();
  }
  for (const char* part : {"2 Karten!", "oder"}) EXPECT_THAT(titles, testing::Contains(testing::HasSubstr(part)));
}

// What the player hears and reads of a match, in order.
class Notices final : public base::Owner {
 public:
  explicit Notices(foundation::IMessageBus& bus) {
    bus.Subscribe<Messages::RoundOver>(*this, [this](const auto&) { Note("RoundOver"); });
    bus.Subscribe<Messages::RoundStarted>(*this, [this](const auto&) { Note("RoundStarted"); });
    bus.Subscribe<Messages::PlayerSkipped>(*this, [this](const auto&) { Note("PlayerSkipped"); });
    bus.Subscribe<Messages::PlayerDraw2Cards>(*this, [this](const auto&) { Note("PlayerDraw2Cards"); });
    bus.Subscribe<Messages::ForgotAnnounceLastCard>(*this, [this](const auto&) { Note("ForgotAnnounceLastCard"); });
    bus.Subscribe<Messages::PlayerNominateSuit>(*this, [this](const auto& message) { chooser = message.PlayerIndex; });
  }
  std::size_t Count(const std::string& name) const {
    return static_cast<std::size_t>(std::count(names.begin(), names.end(), name));
  }
  std::vector<std::string> names;
  int chooser = -1;

 private:
  void Note(const char* name) { names.push_back(name); }
};

TEST_F(MauMauGameplayTest, TellsNewsOnlyWhileTheyAreNew) {
  Read("german32_1");
  using enum MauMauGameAction;
  constexpr std::array signs{NoAction, DrawTwoCards, DrawFourCards, DrawSixCards};
  for (const double age : {0.0, 3.2}) {
    Notices notices{Bus()};
    while (nextStep < recorded.Steps.size()) {
      ApplyNext(age);
      if (Data().Phase == Phase::NominateSuit) EXPECT_TRUE(Data().IsPlayersTurn(notices.chooser));
      EXPECT_FALSE(age > 0 && views.Has("CoreGameActionPopup"));
      scene.Wait(1.1);
      if (age > 0 && Data().Phase == Phase::Draw2Cards) {
        const int sevens = Data().CurrentRound().Draw2CardsInfo.NumberOfStackedDraw2Cards;
        EXPECT_EQ(table->sign, signs.at(static_cast<std::size_t>(sevens)));
      }
    }
    // The old round is gone before the new one is dealt.
    EXPECT_EQ(notices.names.front(), "RoundStarted");
    const auto second = std::find(notices.names.begin() + 1, notices.names.end(), "RoundStarted");
    ASSERT_NE(second, notices.names.end());
    EXPECT_EQ(*(second - 1), "RoundOver");
    const std::size_t news = notices.Count("PlayerSkipped") + notices.Count("PlayerDraw2Cards");
    EXPECT_EQ(news > 0, age == 0);
    EXPECT_EQ(notices.Count("ForgotAnnounceLastCard") > 0, age == 0);
    StopMatch();
    StartMatch();
  }
}

}  // namespace
}  // namespace maumau
