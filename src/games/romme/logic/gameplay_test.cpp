#include "games/romme/logic/move_commands.h"
#include "games/romme/logic/round_commands.h"
#include "games/romme/logic/test_match.h"
#include "games/romme/table/romme_local_player_hand_pile_view.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_catalog.h"

namespace romme {
namespace {

using Key = RommeGameServerMessageKey;
using Messages = RommeCoreGameBusMessages;

class RommeGameplayTest : public RommeMatchTest {
 protected:
  void PlayUntil(const std::function<bool()>& condition) {
    do ApplyNext(true);
    while (!condition());
    scene.Wait(0.5);
    hub.told.clear();
  }
  // Asks to discard the first card of the hand.
  void Discard() {
    RommePileView* hand = Piles().GetPileView(RommePileType::PlayerHand);
    Bus().Publish(Messages::UserInteractionDiscardTriggered{
        {}, hand->GetRommeCardViews().front(), Piles().GetPileView(RommePileType::Discard)});
  }
  std::vector<std::string> SentKeys() const {
    std::vector<std::string> keys;
    for (const rules::ClientMessage& message : Sent()) keys.push_back(message.Key);
    return keys;
  }
};

TEST_F(RommeGameplayTest, RefusesWhatTheRulesForbidNow) {
  Open("classic_0");
  PlayUntil([&] { return LastKey() == Key::CardDrawn && Model().IsLocalPlayerActive(); });
  const RommeCardVo first = Piles().GetPileView(RommePileType::PlayerHand)->GetCards().front();
  Model().DrawnCardFromDiscard = first;
  Discard();
  Model().DrawnCardFromDiscard.reset();
  // The replaced joker has to go before any other card.
  Model().SetReplacedJokerIds({first.Id + 1});
  Discard();
  Model().SetActivePlayerAllowedToExtendMeld(false);
  Bus().Publish(Messages::ExtendMeld{});
  EXPECT_THAT(SentKeys(), testing::IsEmpty());
  EXPECT_EQ(Model().GetClientState(), ClientState::Meld);

  Model().SetReplacedJokerIds({first.Id});
  Discard();
  ASSERT_THAT(SentKeys(), testing::ElementsAre(ClientMessageKey::DiscardCard));
  const auto sent = Sent();
  EXPECT_EQ(dynamic_cast<const DiscardCardMessageValue&>(*sent.front().Value).DiscardCardAction,
            (MoveCardAction{first, RommePileVo{RommePileType::Discard, 0}, 0, 0}));
  EXPECT_TRUE(Piles().GetPileView(RommePileType::Discard)->HasCardView(first.Id));
  // Nothing more until the service has answered.
  EXPECT_FALSE(Model().IsBoardInteractable());
  Bus().Publish(Messages::CreateMeld{});
  EXPECT_EQ(Sent().size(), 1u);
}

// Only the player's own melds are his to take back.
TEST_F(RommeGameplayTest, OffersToTakeBackWhatThePlayerHasLaidDownHimself) {
  Open("classic_0");
  PlayUntil([&] { return LastKey() == Key::MeldCreated && Model().IsLocalPlayerActive(); });
  auto meld = dynamic_cast<const MeldCreatedMessageValue&>(*player->Heard().Value);
  for (const bool isAutoMove : {false, true}) {
    meld.IsAutoMove = isAutoMove;
    match->Get<RommeMoveCommands>().Execute(meld);
    EXPECT_EQ(Sees("RommeRevokeButtonPresenter/Button"), !isAutoMove);
  }
}

TEST_F(RommeGameplayTest, AHandKeepsItsOrderWhenCardsHaveLeftIt) {
  Open("classic_0");
  PlayUntil([&] { return LastKey() == Key::CardDrawn && Model().IsLocalPlayerActive(); });
  RommeLocalPlayerHandPileView& hand = *Piles().GetLocalHand();
  hand.SaveSortedCardsSnapshot();
  RommeCards rest = hand.GetCards();
  for (const std::size_t gone : {4, 1, 1}) {
    Piles().MoveCardToPile(rest[gone].Id, {RommePileType::Discard, 0});
    rest.erase(rest.begin() + static_cast<std::ptrdiff_t>(gone));
  }
  hand.ApplySortedCardsSnapshot();
  EXPECT_EQ(hand.GetCards(), rest);
}

TEST_F(RommeGameplayTest, NoGlowStaysOnACardThatIsPutAway) {
  Open("classic_0");
  PlayUntil([&] { return LastKey() == Key::CardDrawn && Model().IsLocalPlayerActive(); });
  RommeCardView& card = *Piles().GetLocalHand()->GetRommeCardViews().front();
  card.ShowLastCardEffect(true, false);
  scene.Wait(0.5);
  const auto glows = [&card] { return card.GetNode().FindBelow("Glow") != nullptr; };
  EXPECT_TRUE(glows());
  card.ShowLastCardEffect(false, false);
  card.ShowLastCardEffect(true, false);
  card.ShowLastCardEffect(false, false);
  card.GetNode().SetActive(false);
  scene.Wait(0.1);
  card.GetNode().SetActive(true);
  scene.Wait(3);
  EXPECT_FALSE(glows());
}

TEST_F(RommeGameplayTest, ACardGoesToTheEndOfTheMeldWhereItIsDropped) {
  constexpr int Joker = 64;
  constexpr RommePileVo Run{RommePileType::Meld, 1};
  Open("classic_1");
  PlayUntil([&] { return LastKey() == Key::CardDrawn && Model().GetAllowedMoveCardActions(Joker, Run).size() == 2; });
  const engine::Node& card = Piles().GetPileView(RommePileType::PlayerHand)->GetCardView(Joker)->GetNode();
  const engine::Node& run = Piles().GetPileView(Run)->GetNode();
  const engine::Node& invitation = *run.FindBelow("AddCardPreviewIndicator");
  const engine::Vec2 place = card.ToWorld({-90, 100});
  scene.Drag(place, place + engine::Vec2{-200, 0});
  EXPECT_FALSE(invitation.IsActive()) << "he has only moved it in his hand";
  // Into the frame that appears beside the last card.
  scene.Drag(card.ToWorld({-90, 100}), run.ToWorld({run.GetRect().Right() + 40, 0}));
  EXPECT_EQ(Piles().GetPileView(Run)->GetCards().back().Id, Joker);
}

TEST_F(RommeGameplayTest, SaysWhyTheLastCardsAreNotLaidDown) {
  Open("classic_0");
  PlayUntil([&] {
    return LastKey() == Key::CardDrawn && Model().IsLocalPlayerActive() && Piles().GetNextEmptyMeldIndex() > 0;
  });
  RommeLocalPlayerHandPileView& hand = *Piles().GetLocalHand();
  const auto keep = [&](int count) {
    while (hand.AmountCards() > count) Piles().MoveCardToPile(hand.GetTopCard()->GetId(), {RommePileType::Discard, 0});
  };
  keep(3);
  for (const RommeSuit suit : {RommeSuit::Hearts, RommeSuit::Spades, RommeSuit::Clubs}) {
    RommeCardView& card = *hand.GetRommeCardViews()[hand.GetSelectedCards().size()];
    Bus().Publish(Messages::SetCardValues{{}, {card.GetId(), RommeRank::King, suit}});
    hand.SelectCardView(card, true);
  }
  struct : base::Owner {
  } listener;
  std::vector<std::string> notices;
  Bus().Subscribe<interfaces::BlimpMessages::Show>(listener, [&](const auto& show) { notices.push_back(show.Text); });
  const std::string why = Get<shell::L10N>().GetText("CoreGame.WarningKeepOneCard");
  scene.finger.Tap({0, 0});
  EXPECT_THAT(notices, testing::ElementsAre(why));

  keep(1);
  scene.Wait(1);
  const engine::Vec2 place = hand.GetTopCard()->GetNode().ToWorld({-90, 100});
  scene.Drag(place, Piles().GetPileView(RommePileType::Meld)->GetNode().ToWorld({0, 0}));
  EXPECT_THAT(notices, testing::ElementsAre(why, why));
  EXPECT_THAT(SentKeys(), testing::IsEmpty());
}

TEST_F(RommeGameplayTest, SaysWhyARoundIsOverThatNobodyCouldEnd) {
  Open("classic_0");
  PlayUntil([&] { return LastKey() == Key::TurnStarted; });
  RoundResultMessageValue result;
  result.RoundResults = Model().RoundResults;
  RommeRoundResult& round = result.RoundResults.front();
  round.RoundWinnerPlayerIndex = 1;
  round.PlayerCardsData = {{0, {RommeCardVo{1}}}, {1, {RommeCardVo{2}}}, {2, {RommeCardVo{3}}}};
  match->Get<RommeRoundCommands>().Execute(result);
  ASSERT_TRUE(scene.WaitUntil([&] { return Sees("PlayedOutText"); }));
  EXPECT_NE(TextOf("PlayedOutText").find("Karl"), std::string::npos);
  scene.Wait(0.5);
  SaveAllSizes("played_out");
}

TEST_F(RommeGameplayTest, GoesOnOnceAfterTheScores) {
  Open("classic_0");
  PlayUntil([&] { return LastKey() == Key::RoundResult; });
  // Time for the banner, the cards and the points.
  scene.Wait(15);
  EXPECT_EQ(Piles().GetPileView(RommePileType::Temp)->AmountCards(), 110);
  scene.Click("ContinueButton");
  scene.Click("ContinueButton");
  EXPECT_THAT(SentKeys(), testing::ElementsAre(ClientMessageKey::ConfirmRoundResult));
  // The next deal closes the scores.
  ApplyNext();
  scene.Wait(5);
  EXPECT_EQ(Piles().GetPileView(RommePileType::PlayerHand)->AmountCards(), 13);
  EXPECT_EQ(Sent().size(), 1u);
}

TEST_F(RommeGameplayTest, AsksWhoLeavesOnlyUntilTheResultStands) {
  Open("classic_0");
  const auto asks = [this] {
    Bus().Publish(match::CoreGameMessages::LeaveTable{});
    scene.Wait(0.5);
    return Sees("ConfirmPopup");
  };
  PlayUntil([&] { return LastKey() == Key::RoundResult; });
  EXPECT_TRUE(asks()) << "there are more rounds";
  PlayUntil([&] { return Model().IsGameOver; });
  EXPECT_FALSE(Sees("ConfirmPopup")) << "it says that the game is still on";
  EXPECT_FALSE(asks());
  scene.Wait(1);
  EXPECT_THAT(matches.event.lobbies, testing::SizeIs(1));
}

TEST_F(RommeGameplayTest, ATableThatIsLeftWhileTheCardsAreCountedKeepsNone) {
  Open("classic_0");
  PlayUntil([&] { return LastKey() == Key::RoundResult; });
  scene.WaitUntil([&] {
    const RommePileView* counted = Piles().GetPileView(RommePileType::LayOffSequencePile);
    return counted && counted->AmountCards() > 2;
  });
  scene.GetUi().Close(Get<interfaces::UiCatalog>().CoreGameScreen, interfaces::UiCanvasList::Screens);
  scene.Wait(1);
  StopMatch();

  Open("classic_0");
  PlayUntil([&] { return LastKey() == Key::RoundResult; });
  scene.Wait(15);
  EXPECT_EQ(Piles().GetPileView(RommePileType::Temp)->AmountCards(), 110);
}

TEST_F(RommeGameplayTest, ANewRoundOvertakesTheEndOfTheOldOne) {
  Open("classic_0");
  PlayUntil([&] { return LastKey() == Key::RoundResult; });
  ApplyNext(true);
  scene.Wait(20);
  EXPECT_EQ(Piles().GetPileView(RommePileType::PlayerHand)->AmountCards(), 13);
  EXPECT_EQ(Piles().GetPileView(RommePileType::Temp)->AmountCards(), 0);
}

}  // namespace
}  // namespace romme
