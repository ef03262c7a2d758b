#include "games/skat/logic/test_match.h"
#include "interfaces/blimp_messages.h"
#include "shell/screens/popups.h"

namespace skat {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Location = SimSkatCardLocation;
using Messages = SkatCoreGameMessages;
using Card = SimSkatPlayAction;

// The hand of seat 0 in the first round.
const Location Hand = SimSkatHelper::PlayerIndexToLocation(0, 0);
constexpr int Ace = static_cast<int>(Card::SpadesAce);
constexpr int Ten = static_cast<int>(Card::SpadesTen);
constexpr int King = static_cast<int>(Card::HeartsKing);

class SkatPlayerTurnTest : public SkatMatchTest {
 protected:
  void SetUp() override {
    SkatMatchTest::SetUp();
    StartRound();
    table->places = {{Hand, {Ace, Ten, King}}};
  }
  // As a finger does.
  void MoveCard(int card) { Bus().Publish(Messages::PlayerMovedCardToLocation{.CardId = card}); }
  const std::vector<int>& CardsAt(Location place) { return table->places[place]; }
  static constexpr int Id(auto action) { return static_cast<int>(action); }
};

TEST_F(SkatPlayerTurnTest, IsReadyWithoutAsking) {
  Tell(Turn(SimSkatPhase::GameReady, {66}));
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(66)));
  EXPECT_THAT(views.open, IsEmpty());
}

struct Question {
  SimSkatPhase Phase;
  const char* View;
  std::vector<int> Confirmed, Cancelled;
};
class SkatQuestionTest : public SkatPlayerTurnTest, public testing::WithParamInterface<Question> {};

TEST_P(SkatQuestionTest, SendsTheAnswer) {
  const Question& question = GetParam();
  for (const bool isConfirmed : {true, false}) {
    hub.told.clear();
    const auto& answer = isConfirmed ? question.Confirmed : question.Cancelled;
    Tell(Turn(question.Phase, answer));
    scene.Wait(0.5);
    const auto& data = views.DataOf<shell::ConfirmPopupUiData>(question.View);
    isConfirmed ? data.ConfirmAction() : data.CancelAction();
    EXPECT_THAT(SentActions(), ElementsAre(testing::ElementsAreArray(answer)));
  }
}

INSTANTIATE_TEST_SUITE_P(
    All, SkatQuestionTest,
    testing::Values(Question{SimSkatPhase::Bidding, "ConfirmCoreGamePopup", {44}, {42}},
                    Question{SimSkatPhase::AnnouncingGrandHand, "ConfirmFullCoreGamePopup", {45, 56}, {46}},
                    Question{SimSkatPhase::AnnouncingHandGame, "PickUpSkatPopup", {48}, {47}},
                    Question{SimSkatPhase::AnnouncingContra, "ConfirmWithTextCoreGamePopup", {64}, {62}},
                    Question{SimSkatPhase::AnnouncingRe, "ConfirmWithTextCoreGamePopup", {65}, {63}},
                    Question{SimSkatPhase::PlaySoloGiftRest, "ConfirmWithTextCoreGamePopup", {34}, {35}},
                    Question{SimSkatPhase::PlayTeamGiftRest, "ConfirmWithTextCoreGamePopup", {34}, {35}},
                    Question{SimSkatPhase::PlaySoloRestIsMine, "ConfirmWithTextCoreGamePopup", {37}, {38}},
                    Question{SimSkatPhase::PlayTeamPlayOpen, "ConfirmWithTextCoreGamePopup", {40}, {41}}),
    [](const auto& info) { return base::NameOf(info.param.Phase); });

TEST_F(SkatPlayerTurnTest, OffersTheNextBidToWhoBids) {
  BiddingStartedMessageValue bidding;
  bidding.BiddingInfo = SkatCoreGameBiddingInfo{.BiddingLocation = Hand, .NextBiddingValue = 23};
  Tell(bidding, Turn(SimSkatPhase::Bidding, {42, 43}));
  scene.Wait(0.5);
  const auto& data = views.DataOf<shell::ConfirmPopupUiData>("ConfirmCoreGamePopup");
  EXPECT_EQ(data.ConfirmButtonText, "23");
  data.ConfirmAction();
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(43)));
}

TEST_F(SkatPlayerTurnTest, KeepsLateAnswersToItself) {
  Tell(Turn(SimSkatPhase::Bidding, {42, 44}));
  scene.Wait(10.1);
  views.DataOf<shell::ConfirmPopupUiData>("ConfirmCoreGamePopup").ConfirmAction();
  EXPECT_THAT(SentActions(), IsEmpty());
}

// The popup that is still to open, and the input block until then, end with the turn.
TEST_F(SkatPlayerTurnTest, EndsWithTheNextStep) {
  Tell(Turn(SimSkatPhase::Bidding, {42, 44}));
  EXPECT_TRUE(views.Has("InteractionBlockScreen"));
  auto others = Turn(SimSkatPhase::Bidding, {});
  others.CurrentPlayerIndices = {1};
  Tell(others);
  EXPECT_THAT(views.open, IsEmpty());
  scene.Wait(1);
  EXPECT_THAT(views.open, IsEmpty());

  Tell(Turn(SimSkatPhase::Play, {Ace}));
  Tell(others);
  MoveCard(Ace);
  EXPECT_THAT(SentActions(), IsEmpty());
}

TEST_F(SkatPlayerTurnTest, WaitsWhereThereIsNothingToDecide) {
  Tell(Turn(SimSkatPhase::AnnouncingMultiplier, {56}));
  EXPECT_THAT(views.open, IsEmpty());
  Tell(Turn(SimSkatPhase::GameReady, {66}));
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(66)));
}

// --- Cards

TEST_F(SkatPlayerTurnTest, ACardFliesOnceWhenItIsSent) {
  Tell(Turn(SimSkatPhase::Play, {Ace, Ten}));
  MoveCard(Ace);
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(Ace)));
  EXPECT_THAT(CardsAt(Location::Trick), ElementsAre(Ace));

  PlayCardActionMessageValue played;
  played.PlayAction = Card::SpadesAce;
  Tell(played, Turn(SimSkatPhase::Play, {}));
  EXPECT_THAT(CardsAt(Location::Trick), ElementsAre(Ace));
  EXPECT_THAT(CardsAt(Hand), ElementsAre(Ten, King));
}

TEST_F(SkatPlayerTurnTest, ACardThatIsNotSentStaysInTheHand) {
  Tell(Turn(SimSkatPhase::Play, {Ace, Ten}));
  MoveCard(King);
  Tell(Turn(SimSkatPhase::Play, {Ace, Ten}));
  scene.Wait(10.1);
  MoveCard(Ace);
  EXPECT_THAT(SentActions(), IsEmpty());
  EXPECT_THAT(CardsAt(Hand), ElementsAre(Ace, Ten, King));
}

TEST_F(SkatPlayerTurnTest, ARefusedCardComesBack) {
  Tell(Turn(SimSkatPhase::Play, {Ace, Ten}));
  MoveCard(Ace);
  Tell(Turn(SimSkatPhase::Play, {Ace, Ten}));
  EXPECT_THAT(CardsAt(Location::Trick), IsEmpty());
  EXPECT_THAT(CardsAt(Hand), ElementsAre(Ten, King, Ace));

  // His time ran out, and the service played another card.
  MoveCard(Ace);
  PlayCardActionMessageValue played;
  played.PlayAction = Card::SpadesTen;
  Tell(played, Turn(SimSkatPhase::Play, {}));
  EXPECT_THAT(CardsAt(Location::Trick), ElementsAre(Ten));
  EXPECT_THAT(CardsAt(Hand), ElementsAre(King, Ace));
}

TEST_F(SkatPlayerTurnTest, AsksForTheRestInTheWayThatIsAllowed) {
  const struct {
    std::vector<int> Legal;
    std::vector<std::vector<int>> Gift, Mine;
  } cases[] = {{{32, 36}, {{32}}, {{36}}}, {{33, 39}, {{33}}, {{39}}}, {{Ace}, {}, {}}};
  for (const auto& [legal, gift, mine] : cases) {
    Tell(Turn(SimSkatPhase::Play, legal));
    Bus().Publish(Messages::PlayerRequestedGiftRest{});
    EXPECT_EQ(SentActions(), gift);
    hub.told.clear();
    Tell(Turn(SimSkatPhase::Play, legal));
    Bus().Publish(Messages::PlayerRequestedRestIsMine{});
    EXPECT_EQ(SentActions(), mine);
    hub.told.clear();
  }
}

// --- The skat

TEST_F(SkatPlayerTurnTest, AnnouncesWithTheCardsThatLieInTheSkat) {
  AnnouncePopupUiData popup;
  Bus().Subscribe<Messages::ShowAnnouncePopup>(*table, [&](const auto& show) { popup = show.AnnouncePopupUiData; });
  Local().AnnouncedHandGame[0] = SimSkatAnnounceHandGameAction::TakeSkat;
  Tell(Turn(SimSkatPhase::AnnouncingDiscardSkat, {Ace, Ten, King}));
  EXPECT_EQ(popup.TimeToClose, std::chrono::seconds{11});

  std::vector<std::string> notices;
  Bus().Subscribe<interfaces::BlimpMessages::Show>(*table, [&](const auto& show) { notices.push_back(show.Text); });
  for (const int card : {Ace, Ten}) MoveCard(card);
  EXPECT_THAT(notices, IsEmpty());
  // There is room for two.
  MoveCard(King);
  EXPECT_THAT(CardsAt(Location::PushSkat), ElementsAre(Ace, Ten));
  EXPECT_THAT(notices, ElementsAre(Get<shell::L10N>().GetText("AnnouncePopup.SkatIsFull")));
  // The ace comes back, and the king goes to the skat instead.
  MoveCard(Ace);
  MoveCard(King);
  EXPECT_THAT(CardsAt(Hand), ElementsAre(Ace));

  // The game may be sent until the very end.
  scene.Wait(10.1);
  popup.AnnounceAction(SimSkatAnnounceGameTypeAction::ClubsTrump, SimSkatAnnounceMultiplierAction::Basic);
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(Ten, King, 52, 56)));
}

// All steps that he has missed arrive at once. An old question that opened after its answer would sort his cards anew.
TEST_F(SkatPlayerTurnTest, WhoReturnsToTheTableSeesOldTurnsEndBeforeWhatCameOfThem) {
  std::vector<std::string> seen;
  const auto note = [&seen](const char* name) { return [&seen, name](const auto&) { seen.push_back(name); }; };
  Bus().Subscribe<Messages::PlayerActionSent>(*table, note("ready"));
  Bus().Subscribe<Messages::ShowAnnouncePopup>(*table, note("asked"));
  Bus().Subscribe<Messages::HideAnnouncePopup>(*table, note("answered"));
  Bus().Subscribe<Messages::GameTypeAnnounced>(*table, note("announced"));
  auto& dispatcher = Get<foundation::IMainThreadDispatcher>();
  dispatcher.Post([this] { Tell(Turn(SimSkatPhase::GameReady, {66})); }, true);
  dispatcher.Post([this] { Tell(Turn(SimSkatPhase::AnnouncingDiscardSkat, {Ace, Ten, King})); }, true);
  dispatcher.Post([this] { Tell(AnnouncingGameTypeActionMessageValue{}, Turn(SimSkatPhase::Play, {Ace})); }, true);
  scene.Wait(0.1);
  EXPECT_THAT(seen, ElementsAre("ready", "asked", "answered", "announced"));
}

TEST_F(SkatPlayerTurnTest, DiscardsTwoCardsInRamsch) {
  DiscardSkatPopupUiData popup;
  Bus().Subscribe<Messages::ShowDiscardSkatPopup>(*table,
                                                  [&](const auto& show) { popup = show.DiscardSkatPopupUiData; });
  Tell(RamschStartStartedMessageValue{}, Turn(SimSkatPhase::AnnouncingDiscardSkat, {Ace, Ten, King}));
  MoveCard(King);
  popup.DiscardAction();
  EXPECT_THAT(SentActions(), IsEmpty());
  MoveCard(Ace);
  popup.DiscardAction();
  EXPECT_THAT(SentActions(), ElementsAre(ElementsAre(King, Ace)));
}

TEST_F(SkatPlayerTurnTest, TellsInRamschWhatBecomesOfTheSkat) {
  const auto text = [this](const char* key) { return Get<shell::L10N>().GetText(key); };
  DiscardSkatPopupUiData popup;
  Bus().Subscribe<Messages::ShowDiscardSkatPopup>(*table,
                                                  [&](const auto& show) { popup = show.DiscardSkatPopupUiData; });
  const auto leaving = [&] {
    Tell(Turn(SimSkatPhase::AnnouncingHandGame, {47, 48}));
    scene.Wait(0.5);
    return views.DataOf<shell::ConfirmPopupUiData>("PickUpSkatPopup").CancelButtonText;
  };
  EXPECT_EQ(leaving(), text("PickUpSkatPopup.HandGame"));
  Tell(RamschStartStartedMessageValue{});
  EXPECT_EQ(leaving(), text("PickUpSkatPopup.LeaveSkat"));

  // He is the last one in the first round, and leads in the next.
  for (const char* key : {"DiscardSkatPopup.Message.Last", "DiscardSkatPopup.Message"}) {
    Tell(Turn(SimSkatPhase::AnnouncingDiscardSkat, {Ace, Ten, King}));
    EXPECT_EQ(popup.MessageText, text(key));
    ++Local().CurrentRoundIndex;
  }
}

TEST_F(SkatPlayerTurnTest, AsksForContraAndForReInTheirOwnWords) {
  for (const auto& [phase, key] : {std::pair{SimSkatPhase::AnnouncingContra, "BiddingPopup.Message.Contra"},
                                   {SimSkatPhase::AnnouncingRe, "BiddingPopup.Message.Re"}}) {
    Tell(Turn(phase, {62}));
    scene.Wait(0.5);
    EXPECT_EQ(views.DataOf<shell::ConfirmPopupUiData>("ConfirmWithTextCoreGamePopup").MessageText,
              Get<shell::L10N>().GetText(key));
  }
}

}  // namespace
}  // namespace skat
