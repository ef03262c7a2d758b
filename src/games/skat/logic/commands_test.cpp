#include "base/log.h"
#include "games/skat/logic/test_match.h"

namespace skat {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Messages = SkatCoreGameMessages;
using Card = SimSkatPlayAction;
using Location = SimSkatCardLocation;

class SkatCommandsTest : public SkatMatchTest {
 protected:
  void SetUp() override {
    SkatMatchTest::SetUp();
    StartRound();
    const auto note = [this](const char* what, const auto& said) {
      bubbles.push_back(fmt::format("{} {} {}", said.Player.Value, what, base::NameOf(said.Action)));
    };
    Bus().Subscribe<Messages::PlayerGiftRestAction>(*table, [note](const auto& said) { note("gift", said); });
    Bus().Subscribe<Messages::PlayerPlayOpenAction>(*table, [note](const auto& said) { note("open", said); });
    Bus().Subscribe<Messages::PlayerRestIsMineAction>(*table, [note](const auto& said) { note("mine", said); });
    Bus().Subscribe<Messages::CurrentPlayerChanged>(*table, [this](const auto&) { ++turns; });
    Bus().Subscribe<Messages::SetClearTrickLocation>(
        *table, [this](const auto& clear) { trickIsWon = clear.LocalPlayerWonTrick; });
  }
  std::vector<std::string> bubbles;
  int turns = 0;
  bool trickIsWon = false;
};

TEST_F(SkatCommandsTest, DealsInPacketsOrAtOnce) {
  DealActionMessageValue deal;
  deal.Cards.assign(NumCards, Card::Unknown);
  deal.CardLocations.assign(NumCards, Location::Midhand);
  Tell(deal);
  const auto dealt = [this] { return table->places[Location::Midhand].size(); };
  EXPECT_EQ(dealt(), 0u);
  const base::Clock& clock = scene.stage.GetClock();
  const double start = clock.UnscaledTime();
  const struct {
    double Seconds;
    std::size_t Cards;
  } course[] = {{0.9, 0}, {1.1, 3}, {1.3, 6}, {1.6, 9}, {2.0, 11}, {2.3, 15}, {2.8, 23}, {3.5, 32}};
  for (const auto& [seconds, cards] : course) {
    scene.Wait(start + seconds - clock.UnscaledTime());
    EXPECT_EQ(dealt(), cards) << seconds;
  }

  Tell(RoundStartStartedMessageValue{}, deal);
  scene.Wait(1.1);
  // Somebody moves a card before all are dealt.
  PlayCardActionMessageValue played;
  played.PlayerIndex = SimSkatHelper::PlayerFromLocation(Location::Midhand, 0);
  Tell(played);
  EXPECT_EQ(dealt(), 31u);
  Tell(RoundStartStartedMessageValue{}, deal, Turn(SimSkatPhase::Bidding, {}));
  EXPECT_EQ(dealt(), 32u) << "he can't bid before he has his cards";
  Tell(RoundStartStartedMessageValue{}, deal);
  Tell(RoundStartStartedMessageValue{});
  scene.Wait(4);
  EXPECT_EQ(dealt(), 0u) << "cards of the last round arrive in the new one";

  isInstant = true;
  Tell(deal);
  EXPECT_EQ(dealt(), 32u);
}

TEST_F(SkatCommandsTest, LetsPlayersChatBetweenTheRounds) {
  const auto& chat = Get<match::MatchChatModel>();
  const auto goTo = [this](SimSkatPhase phase) {
    PhaseChangedMessageValue change;
    change.Phase = phase;
    Tell(change);
  };
  goTo(SimSkatPhase::Bidding);
  EXPECT_TRUE(chat.ChatEnabled);
  scene.Wait(3.1);
  EXPECT_FALSE(chat.ChatEnabled);
  goTo(SimSkatPhase::Bidding);
  goTo(SimSkatPhase::RoundOver);
  scene.Wait(3.1);
  EXPECT_TRUE(chat.ChatEnabled) << "the bidding was over sooner";
  goTo(SimSkatPhase::Play);
  EXPECT_FALSE(chat.ChatEnabled);
}

// As seat 0 sees it: seat 1 asks his partner, who agrees.
TEST_F(SkatCommandsTest, HidesFromTheSoloPlayerWhatTheOthersAgreeOn) {
  const struct {
    int SoloPlayer;
    std::vector<std::string> Asked, Agreed;
  } cases[] = {{0, {}, {"1 gift GiftRest", "1 open RequestPlayOpen"}},
               {2,
                {"1 gift RequestGiftRest", "1 open RequestPlayOpen"},
                {"0 gift AcceptGiftRest", "1 gift GiftRest", "0 open AcceptPlayOpen"}}};
  for (const auto& [solo, asked, agreed] : cases) {
    Local().CurrentRound().SoloPlayerIndex = solo;
    PlayRequestGiftRestActionMessageValue gift;
    PlayRequestPlayOpenActionMessageValue open;
    gift.PlayerIndex = open.PlayerIndex = 1;
    gift.IsHidden = open.IsHidden = true;
    bubbles.clear();
    turns = 0;
    Tell(gift);
    Tell(open, PhaseChangedMessageValue{});
    EXPECT_EQ(bubbles, asked);
    EXPECT_EQ(turns, 0);

    PlayTeamGiftRestActionMessageValue giftAnswer;
    giftAnswer.PlayerIndex = solo == 0 ? 2 : 0;
    giftAnswer.PlayAction = Card::AcceptGiftRest;
    PlayTeamPlayOpenActionMessageValue openAnswer;
    openAnswer.PlayerIndex = giftAnswer.PlayerIndex;
    openAnswer.PlayAction = Card::AcceptPlayOpen;
    openAnswer.OpenedPlayerIndex = 1;
    bubbles.clear();
    Tell(giftAnswer, openAnswer);
    EXPECT_EQ(bubbles, agreed);
    EXPECT_EQ(turns, 1);
  }
}

TEST_F(SkatCommandsTest, KnowsWhoseTrickItIs) {
  const struct {
    int SoloPlayer, Winner;
    bool IsOurs;
  } cases[] = {{0, 0, true}, {0, 1, false}, {1, 1, false}, {1, 2, true}, {1, 0, true}};
  for (const auto& [solo, winner, isOurs] : cases) {
    Local().CurrentRound().SoloPlayerIndex = solo;
    PlayCardActionMessageValue played;
    played.TrickInfo = {.Cards = {Card::ClubsAce, Card::ClubsTen, Card::ClubsKing}, .WinnerIndex = winner};
    Tell(played);
    EXPECT_EQ(trickIsWon, isOurs) << solo << winner;
  }
}

// Seat 1 plays alone. He claims the rest, or seat 2 does; somebody refuses, and then a trick or a gift ends the round.
TEST_F(SkatCommandsTest, NotesAClaimThatATrickHasRefuted) {
  constexpr int Solo = 1, Defender = 2;
  PlaySoloRestIsMineActionMessageValue soloClaim;
  soloClaim.SoloPlayerIndex = Solo;
  PlayTeamPlayOpenActionMessageValue teamClaim;
  teamClaim.OpenedPlayerIndex = Defender;
  const auto refuseSolo = [&](Card answer) {
    soloClaim.PlayAction = answer;
    Tell(soloClaim);
  };
  const auto refuseTeam = [&](int who) {
    teamClaim.PlayerIndex = who;
    teamClaim.PlayAction = Card::DenyPlayOpen;
    Tell(teamClaim);
  };
  const struct {
    const char* Course;
    std::function<void()> Refuse;
    int Winner;
    bool IsGift;
    bool HasFailed;
  } cases[] = {
      {"the soloist loses a trick", [&] { refuseSolo(Card::DenyRestIsMine); }, Defender, false, true},
      {"the soloist gives up later", [&] { refuseSolo(Card::DenyRestIsMine); }, Defender, true, false},
      {"all agree with the soloist", [&] { refuseSolo(Card::AcceptRestIsMine); }, Defender, false, false},
      {"a defender loses a trick", [&] { refuseTeam(Solo); }, Solo, false, true},
      {"a defender takes a trick of an open game", [&] { refuseTeam(Solo); }, Defender, false, false},
      {"only the partner has refused", [&] { refuseTeam(0); }, Solo, false, false},
  };
  for (const auto& [course, refuse, winner, isGift, hasFailed] : cases) {
    Tell(RoundStartStartedMessageValue{});
    Local().CurrentRound().SoloPlayerIndex = Solo;
    refuse();
    PlayCardActionMessageValue played;
    played.TrickInfo = {.Cards = {Card::ClubsAce, Card::ClubsTen, Card::ClubsKing}, .WinnerIndex = winner};
    Tell(played);
    PhaseChangedMessageValue end;
    end.LastPhase = SimSkatPhase::Play;
    end.Phase = SimSkatPhase::PlayEarlyExit;
    if (isGift) Tell(PlayGiftRestActionMessageValue{});
    Tell(end);
    EXPECT_EQ(Local().HasClaimFailed, hasFailed) << course;
  }
}

TEST_F(SkatCommandsTest, StopsAtAMessageThatCantBeRead) {
  Local().Phase = SimSkatPhase::Bidding;
  rules::CoreGameStep step{.Index = 9, .TargetPlayerIndex = 0, .Messages = {{}, {1, 2, 3}}};
  step.Messages.push_back(SkatGameServerMessageUtils::GetSerializedMessage(
      SkatGameServerMessageUtils::MakeMessage(Turn(SimSkatPhase::Play, {}))));
  std::string log;
  const base::LogHook hook{[&log](base::LogLevel, std::string_view line) { log += line; }};
  EXPECT_THROW(Apply(std::move(step)), base::Error);
  EXPECT_THAT(log, testing::HasSubstr("A message of the match"));
  EXPECT_EQ(Local().Phase, SimSkatPhase::Bidding);
}

}  // namespace
}  // namespace skat
