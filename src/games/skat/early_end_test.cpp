#include "games/skat/logic/test_match.h"
#include "interfaces/ui_catalog.h"
#include "match/gameplay/match_views.h"
#include "rules/skat/automatic_player.h"
#include "rules/skat/helper.h"
#include "rules/skat/seat_view.h"

namespace skat {
namespace {

using Card = SimSkatPlayAction;
using Texts = std::array<std::string, 2>;
using namespace std::string_literals;

constexpr std::array Languages{interfaces::SystemLanguage::German, interfaces::SystemLanguage::English};
// Seats. The player himself is the soloist in some cases.
constexpr int Me = 0, Left = 1, Right = 2;
constexpr bool Null = true, Grand = false;

// Players end the card play early, on the whole screen. Each question and each line must be true for its reader.
class EarlyEndTest : public SkatMatchTest {
 protected:
  EarlyEndTest() { showsViews = true; }

  void SetUp() override {
    SkatMatchTest::SetUp();
    auto& decks = Get<interfaces::ICardSpritesService>();
    decks.InitWithUserPrefs();
    const auto loading = decks.LoadCardDeck(SkatDeckNames::Classic, "skat", interfaces::DeckColorType::FourColors);
    scene.WaitUntil([&] { return loading.IsDone(); });
    matchModel->Match.PlayerOrder = {"anna", "ben", "carla"};
    match::CoreGameScreenUiData data;
    data.MatchModel = matchModel;
    scene.GetUi().Open(Get<interfaces::UiCatalog>().CoreGameScreen, interfaces::UiCanvasList::Screens, data);
    scene.Wait(1);
    StartRound();
  }

  void Begin(int soloist, bool isNullGame) {
    Local().ContraReEnabled = false;
    Local().CurrentRound().ScoreInfo.Points = {0, 0, 0};
    Local().CurrentRound().SoloPlayerIndex = soloist;
    Local().AnnouncedGameType =
        isNullGame ? SimSkatAnnounceGameTypeAction::NullGame : SimSkatAnnounceGameTypeAction::Grand;
  }
  // What `read` finds in German and in English.
  Texts InAllLanguages(const std::function<std::string()>& read) {
    Texts texts;
    for (std::size_t index = 0; index < Languages.size(); ++index) {
      const auto switching = Get<interfaces::ILocalizationService>().SwitchLanguage(Languages[index]);
      scene.WaitUntil([&] { return switching.IsDone(); });
      texts[index] = read();
    }
    return texts;
  }
  std::string TextOf(const engine::Node& node) { return node.Get<engine::Text>()->GetText(); }
  std::string ReadBubble(int speaker) {
    static constexpr std::array Bubbles{"LocalPlayerSpeechBubblePresenter", "LeftSpeechBubblePresenter",
                                        "RightSpeechBubblePresenter"};
    return TextOf(*scene.Find(Bubbles[static_cast<std::size_t>(speaker)]).FindBelow("MessageText"));
  }
  // The question and its answers.
  std::string ReadQuestion() {
    // By then the previous question has closed.
    scene.Wait(1);
    auto& message =
        *scene.finger.Find("ConfirmButton")->GetParent()->GetParent()->FindBelow("MessageText")->Get<engine::Text>();
    std::string question = message.GetText();
    EXPECT_LE(message.CountLinesFor(message.GetNode().GetSize().x), 3u) << question << " is cut";
    for (const char* answer : {"ConfirmButton", "CancelButton"})
      question += " / " + TextOf(*scene.finger.Find(answer)->FindBelow("Label"));
    return question;
  }

  template <class Message>
  Message By(int player, Card action) {
    Message message;
    message.PlayerIndex = player;
    message.PlayAction = action;
    return message;
  }
};

TEST_F(EarlyEndTest, AsksBeforeItEnds) {
  const struct {
    const char* Button;
    int Soloist;
    bool IsNull;
    const char *German, *English;
  } cases[] = {
      {"GiftRestButton", Me, Grand,
       "Rest schenken: Möchtest du deinen Gegnern die restlichen Stiche schenken? / Schenken / Nein",
       "Give up the rest: Do you want to give your opponents the remaining tricks? / Give away / No"},
      {"GiftRestButton", Me, Null, "Aufgeben: Möchtest du aufgeben? Dein Null ist dann verloren. / Aufgeben / Nein",
       "Give up: Do you want to give up? Your Null is lost then. / Give up / No"},
      {"GiftRestButton", Left, Grand,
       "Rest schenken: Möchtest du dem Alleinspieler die restlichen Stiche schenken? / Schenken / Nein",
       "Give up the rest: Do you want to give the soloist the remaining tricks? / Give away / No"},
      {"GiftRestButton", Left, Null,
       "Aufgeben: Möchtest du aufgeben? Der Alleinspieler gewinnt dann seinen Null. / Aufgeben / Nein",
       "Give up: Do you want to give up? The soloist then wins the Null. / Give up / No"},
      {"RestIsMineButton", Me, Grand, "Rest gehört mir: Gehören alle restlichen Stiche dir? / Ja, mir / Nein",
       "The rest is mine: Are all remaining tricks yours? / Yes, mine / No"},
      {"RestIsMineButton", Me, Null, "Kein Stich mehr: Machst du garantiert keinen Stich mehr? / Ja, keinen / Nein",
       "No more tricks: Are you sure you won't take another trick? / Yes, none / No"},
      {"RestIsMineButton", Left, Grand,
       "Rest gehört mir: Gehören alle restlichen Stiche dir?\nWenn nicht, bekommt der Alleinspieler den Rest. / Ja, "
       "mir "
       "/ Nein",
       "The rest is mine: Are all remaining tricks yours?\nIf not, the soloist gets the rest. / Yes, mine / No"},
  };
  for (const auto& [button, soloist, isNull, german, english] : cases) {
    Begin(soloist, isNull);
    Tell(Turn(SimSkatPhase::Play, {33, soloist == Me ? 36 : 39}));
    EXPECT_EQ((Texts{german, english}), InAllLanguages([this, button = button] {
                scene.Wait(0.5);
                const std::string name = scene.Find(button).GetInChildren<engine::Text>()->GetText();
                scene.Click(button);
                const std::string text = name + ": " + ReadQuestion();
                scene.Click("CancelButton");
                return text;
              }))
        << button << " soloist " << soloist << " null " << isNull;
  }
}

TEST_F(EarlyEndTest, WarnsASoloistOnlyWhereARefusedClaimBindsHim) {
  const struct {
    bool HasPubRules;
    int Points, PointsInSkat;
    bool IsNull;
    bool IsWarned;
  } cases[] = {{true, 50, 10, Grand, true},
               {true, 50, 11, Grand, false},
               {false, 50, 10, Grand, false},
               {true, 0, 10, Null, false}};
  for (const auto& [hasPubRules, points, inSkat, isNull, isWarned] : cases) {
    Begin(Me, isNull);
    Local().ContraReEnabled = hasPubRules;
    SkatCoreGameScoreInfo& score = Local().CurrentRound().ScoreInfo;
    score.Points = {points, 0, 0};
    score.PointsInSkat = inSkat;
    Tell(Turn(SimSkatPhase::Play, {33, 36}));
    scene.Wait(0.5);
    scene.Click("RestIsMineButton");
    EXPECT_EQ(ReadQuestion().find("Wenn nicht, hast du verloren.") != std::string::npos, isWarned)
        << hasPubRules << " " << points << " " << inSkat;
    scene.Click("CancelButton");
  }
}

TEST_F(EarlyEndTest, TellsWhoIsAskedWhatHisAnswerMeans) {
  const struct {
    SimSkatPhase Phase;
    int Soloist;
    bool IsNull;
    const char *German, *English;
  } cases[] = {
      {SimSkatPhase::PlaySoloGiftRest, Left, Grand, "Der Alleinspieler schenkt euch den Rest. Nimmst du an?",
       "The soloist gives you both the rest. Do you accept?"},
      {SimSkatPhase::PlayTeamGiftRest, Left, Grand, "Dein Partner möchte den Rest schenken. Einverstanden?",
       "Your partner wants to give away the rest. Agreed?"},
      {SimSkatPhase::PlayTeamGiftRest, Left, Null,
       "Dein Partner möchte aufgeben. Der Alleinspieler gewinnt dann seinen Null. Einverstanden?",
       "Your partner wants to give up. The soloist then wins the Null. Agreed?"},
      {SimSkatPhase::PlaySoloRestIsMine, Left, Grand, "Der Alleinspieler macht alle restlichen Stiche. Stimmt das?",
       "The soloist takes all remaining tricks. Is that right?"},
      {SimSkatPhase::PlaySoloRestIsMine, Left, Null, "Der Alleinspieler macht keinen Stich mehr. Stimmt das?",
       "The soloist won't take another trick. Is that right?"},
      {SimSkatPhase::PlayTeamPlayOpen, Left, Grand,
       "Dein Partner sagt, dass ihm der Rest gehört. Wenn nicht, bekommt ihn der Alleinspieler. Einverstanden?",
       "Your partner says that the rest is theirs. If not, the soloist gets it. Agreed?"},
      {SimSkatPhase::PlayTeamPlayOpen, Left, Null,
       "Dein Partner möchte offen spielen, weil der Null verloren ist. Einverstanden?",
       "Your partner wants to play with open cards, as the Null is lost. Agreed?"},
      {SimSkatPhase::PlayTeamPlayOpen, Me, Grand, "Deine Gegner sagen, dass ihnen der Rest gehört. Gibst du auf?",
       "Your opponents say that the rest is theirs. Do you give up?"},
      {SimSkatPhase::PlayTeamPlayOpen, Me, Null, "Deine Gegner sagen, dass du noch einen Stich machst. Gibst du auf?",
       "Your opponents say that you will take a trick. Do you give up?"},
  };
  for (const auto& [phase, soloist, isNull, german, english] : cases) {
    Begin(soloist, isNull);
    const Texts read = InAllLanguages([this, phase = phase] {
      Tell(Turn(phase, {}));
      return ReadQuestion();
    });
    EXPECT_EQ(read, (Texts{german + " / Ja / Nein"s, english + " / Yes / No"s}))
        << base::NameOf(phase) << " soloist " << soloist << " null " << isNull;
  }
}

TEST_F(EarlyEndTest, LetsPlayersSayWhatTheyDo) {
  using SoloGift = PlaySoloGiftRestActionMessageValue;
  using TeamGift = PlayTeamGiftRestActionMessageValue;
  using SoloClaim = PlaySoloRestIsMineActionMessageValue;
  const auto gift = [this](int player) {
    PlayGiftRestActionMessageValue message;
    message.PlayerIndex = player;
    Tell(message);
  };
  const auto offer = [this](int player) {
    PlayRequestGiftRestActionMessageValue message;
    message.PlayerIndex = player;
    Tell(message);
  };
  const auto claim = [this](int player) {
    PlayRequestRestIsMineActionMessageValue message;
    message.PlayerIndex = message.OpenedPlayerIndex = player;
    Tell(message);
  };
  const auto openUp = [this](int player) {
    PlayRequestPlayOpenActionMessageValue message;
    message.PlayerIndex = player;
    Tell(message);
  };
  const auto answerOpenUp = [this](int player, int claimer, Card answer) {
    auto message = By<PlayTeamPlayOpenActionMessageValue>(player, answer);
    message.OpenedPlayerIndex = claimer;
    Tell(message);
  };
  const struct {
    int Soloist;
    bool IsNull;
    std::function<void()> Happens;
    int Speaker;
    const char *German, *English;
  } cases[] = {
      // The soloist gives up.
      {Left, Grand, [&] { gift(Left); }, Left, "Der Rest gehört euch.", "The rest is yours."},
      {Me, Null, [&] { gift(Me); }, Me, "Mein Null ist verloren.", "My Null is lost."},
      {Left, Grand, [&] { offer(Left); }, Left, "Ich schenke euch den Rest.", "I give you the rest."},
      {Left, Grand, [&] { Tell(By<SoloGift>(Me, Card::AcceptGiftRest)); }, Me, "Gern, danke!",
       "With pleasure, thanks!"},
      {Me, Grand, [&] { Tell(By<SoloGift>(Right, Card::DenyGiftRest)); }, Right, "Nein, wir spielen weiter.",
       "No, let's play on."},
      // A defender gives up, once his partner agrees.
      {Left, Grand, [&] { offer(Right); }, Right, "Wollen wir den Rest schenken?", "Shall we give away the rest?"},
      {Left, Null, [&] { offer(Right); }, Right, "Wollen wir den Null schenken?", "Shall we give up the Null?"},
      {Left, Grand, [&] { Tell(By<TeamGift>(Right, Card::AcceptGiftRest)); }, Right, "Ja, ich gebe auch auf.",
       "Yes, I give up, too."},
      {Left, Grand, [&] { Tell(By<TeamGift>(Right, Card::DenyGiftRest)); }, Right, "Nein, wir spielen weiter.",
       "No, let's play on."},
      {Me, Grand, [&] { Tell(By<TeamGift>(Right, Card::AcceptGiftRest)); }, Left, "Wir schenken dir den Rest.",
       "We give you the rest."},
      {Me, Null, [&] { Tell(By<TeamGift>(Right, Card::AcceptGiftRest)); }, Left, "Wir schenken dir den Null.",
       "We give you the Null."},
      // The soloist claims the rest.
      {Left, Grand, [&] { claim(Left); }, Left, "Der Rest gehört mir.", "The rest is mine."},
      {Left, Null, [&] { claim(Left); }, Left, "Ich mache keinen Stich mehr.", "I won't take another trick."},
      {Me, Grand, [&] { Tell(By<SoloClaim>(Left, Card::AcceptRestIsMine)); }, Left, "Stimmt, der Rest gehört dir.",
       "True, the rest is yours."},
      {Me, Null, [&] { Tell(By<SoloClaim>(Left, Card::AcceptRestIsMine)); }, Left, "Stimmt, du machst keinen mehr.",
       "True, you won't take another."},
      {Me, Null, [&] { Tell(By<SoloClaim>(Right, Card::DenyRestIsMine)); }, Right, "Nein, das will ich sehen!",
       "No, I want to see that!"},
      // A defender claims the rest. The soloist hears of it when the partner agrees.
      {Left, Grand, [&] { openUp(Right); }, Right, "Ich mache den Rest.", "I take the rest."},
      {Left, Null, [&] { openUp(Right); }, Right, "Sein Null ist verloren.", "The Null is lost."},
      {Left, Grand, [&] { answerOpenUp(Right, Me, Card::AcceptPlayOpen); }, Right, "Ja, zeig deine Karten.",
       "Yes, show your cards."},
      {Left, Grand, [&] { answerOpenUp(Right, Me, Card::DenyPlayOpen); }, Right, "Nein, wir spielen weiter.",
       "No, let's play on."},
      {Me, Grand, [&] { answerOpenUp(Right, Left, Card::AcceptPlayOpen); }, Left, "Der Rest gehört uns.",
       "The rest is ours."},
      {Me, Null, [&] { answerOpenUp(Right, Left, Card::AcceptPlayOpen); }, Left, "Dein Null ist verloren.",
       "Your Null is lost."},
      {Left, Grand, [&] { answerOpenUp(Left, Me, Card::AcceptPlayOpen); }, Left, "Stimmt, der Rest gehört euch.",
       "True, the rest is yours."},
      {Left, Null, [&] { answerOpenUp(Left, Me, Card::AcceptPlayOpen); }, Left, "Stimmt, mein Null ist verloren.",
       "True, my Null is lost."},
      {Left, Grand, [&] { answerOpenUp(Left, Me, Card::DenyPlayOpen); }, Left, "Nein, das will ich sehen!",
       "No, I want to see that!"},
  };
  for (const auto& [soloist, isNull, happens, speaker, german, english] : cases) {
    Begin(soloist, isNull);
    EXPECT_EQ((Texts{german, english}), InAllLanguages([&, speaker = speaker, &happens = happens] {
                happens();
                return ReadBubble(speaker);
              }))
        << "soloist " << soloist << " null " << isNull;
  }
}

// Play goes on in the same step as the refusal, and others play at once: neither may close its bubble early.
TEST_F(EarlyEndTest, ARefusalStaysLongEnoughToBeRead) {
  Begin(Left, Grand);
  for (int cards = NumTricks; cards > 0; --cards) {
    PlayStartedMessageValue play;
    play.CardsOnHand.resize(static_cast<std::size_t>(cards));
    Tell(play);
    Tell(By<PlayTeamGiftRestActionMessageValue>(Right, Card::DenyGiftRest), play);
    Tell(play);
    scene.Wait(2.9);
    EXPECT_EQ(ReadBubble(Right), "Nein, wir spielen weiter.") << cards << " cards";
    scene.Wait(1);
    EXPECT_EQ(ReadBubble(Right), "") << cards << " cards";
  }
}

TEST_F(EarlyEndTest, WhoAgreedWithARefusedClaimIsNotQuotedForEver) {
  Begin(Me, Grand);
  auto refusal = By<PlaySoloRestIsMineActionMessageValue>(Left, Card::DenyRestIsMine);
  auto agreement = By<PlaySoloRestIsMineActionMessageValue>(Right, Card::AcceptRestIsMine);
  refusal.SoloPlayerIndex = agreement.SoloPlayerIndex = Me;
  Tell(refusal, agreement);
  scene.Wait(2.9);
  EXPECT_EQ(ReadBubble(Right), "Stimmt, der Rest gehört dir.");
  scene.Wait(1);
  EXPECT_EQ(ReadBubble(Right), "");
}

// Forehand plays a Null that is worth less than his bid.
void PlayOverbidNull(SimSkatState& state, int bid, rules::CoreGameRandom& random) {
  const SimSkatRound& round = state.GetCurrentRound();
  const auto bids = [&] { return SimSkatHelper::BiddingValue(round.BiddingStep + 1) <= bid; };
  switch (state.CurrentPhase()) {
    case SimSkatPhase::Bidding:
      return state.ApplyAction(round.IsForehand(round.CurrentPlayer) || bids() ? state.LegalActions().back()
                                                                               : state.LegalActions().front());
    case SimSkatPhase::AnnouncingGameType:
      return state.ApplyAction(ToAction(SimSkatAnnounceGameTypeAction::NullGame));
    case SimSkatPhase::AnnouncingMultiplier:
      return state.ApplyAction(ToAction(SimSkatAnnounceMultiplierAction::Basic));
    default:
      return PlayStep(state, random, 1);
  }
}

// The player is a defender twice, then the soloist himself.
TEST_F(EarlyEndTest, ANullBelowTheBidShowsWhatItCosts) {
  const SimSkatGame game{4, NumPlayers, SkatRuleSet::TurnierSkat};
  SimSkatState state{game};
  rules::CoreGameRandom random{1};
  Local().Round.clear();
  for (const int bid : {35, 46, 59}) {
    do {
      state.SetLastPhase();
      PlayOverbidNull(state, bid, random);
      rules::CoreGameStep step{.Index = nextStep++, .TargetPlayerIndex = Me};
      const base::TimePoint end = Get<base::ServerClock>().UtcServer() + std::chrono::seconds{20};
      for (const auto& message : MessagesForSeat(state, Me, matchModel->Match.PlayerOrder, {.Timeout = end}))
        step.Messages.push_back(SkatGameServerMessageUtils::GetSerializedMessage(message));
      Apply(std::move(step));
    } while (state.CurrentPhase() != SimSkatPhase::RoundOver);
    scene.Wait(4);
    scene.stage.SavePicture(fmt::format("skat_overbid_null_{}", bid));
    const SimSkatRound& round = state.GetCurrentRound();
    EXPECT_EQ(round.Score(), -2 * bid);
    EXPECT_EQ(round.SoloPlayer.Value == Me, bid == 59);
    EXPECT_EQ(TextOf(scene.Find("ResultText")), fmt::format("–{} Punkte", 2 * bid));
  }
}

}  // namespace
}  // namespace skat
