#include "service/hub/match.h"

#include <fstream>

#include "rules/skat/messages.h"
#include "service/hub/hosts.h"
#include "service/hub/test_hub_talk.h"
#include "service/test_clock.h"
#include "service/test_service.h"
#include "shared/design/item_list.h"
#include "shared/domains/cheats.h"
#include "shared/domains/meta_game_requests.h"
#include "shared/domains/sticker_collection.h"
#include "shared/firebase/document_record.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using namespace shared::MatchMakingRequests;
using rules::CoreGamePlayerMessage;
using rules::CoreGamePlayerMessageType;
using rules::CoreGameStep;
using shared::ItemConstants;
using shared::TicketResolveType;

// A game for tests, which sends every move to all. The move {0} ends the match with its player as the winner. With {8}
// he misses his turn before that, and with {9} the rules fail after it.
class EchoHost final : public MatchHost {
 public:
  explicit EchoHost(MatchTable& matchTable) : table(matchTable) {}
  void Start() override { Tell(-1, {{7}}); }
  void OnMove(int seat, int, const rules::ByteLists& actions) override {
    const auto holds = [&actions](std::uint8_t move) {
      return std::find(actions.begin(), actions.end(), std::vector{move}) != actions.end();
    };
    if (holds(8)) table.MissMove(seat);
    if (actions == rules::ByteLists{{8}}) return;
    Tell(seat, actions);
    if (!holds(0)) return;
    std::vector<int> places;
    for (int other = 0; other < table.SeatCount(); ++other) places.push_back(other == seat ? 0 : 1);
    table.Finish({std::vector<int>(places.size()), places});
    if (holds(9)) throw base::Error("The rules are broken");
  }

 private:
  void Tell(int seat, const rules::ByteLists& actions) {
    CoreGameStep step;
    step.PlayerIndex = seat;
    step.Messages = actions;
    table.Publish(std::vector<CoreGameStep>(static_cast<std::size_t>(table.SeatCount()), step));
  }
  MatchTable& table;
};

class MatchTest : public testing::Test {
 protected:
  MatchTest() { Start(Options(folder)); }
  static ServiceOptions Options(const TemporaryFolder& folder) {
    ServiceOptions options = TestOptions(folder);
    // Lets players sit down alone, without a search.
    options.allowsCheats = true;
    options.hosts["skat-kneipe"] = {shared::GameId::Skat,
                                    [](MatchTable& table) { return std::make_unique<EchoHost>(table); }};
    return options;
  }
  // Can be called again, with the same folder.
  void Start(const ServiceOptions& options) {
    running.reset();
    running.emplace(options, std::make_unique<SharedClock>(clock));
  }
  void Pass(base::Duration time) {
    clock.Step(time);
    running->DoWhatIsDue();
  }
  TestApp NewPlayer() {
    TestApp app(network, shared::GameAddress(running->Info(), "skt"));
    app.SignIn();
    app.Call<shared::MetaGameRequests::Login>({});
    app.Call<shared::MetaGameRequests::BuyPack>({.PackId = "pack_welcome_gift"});
    return app;
  }
  shared::TicketData Table(const std::string& humans = "1") const {
    return {"FixedEntryKneipenSkat", "table_1", {{"NumberOfHumanPlayers", humans}}};
  }
  int Chips(TestApp& app) {
    DocumentTalk talk(network, app.address, app.session.IdToken);
    talk.Send({.Id = 1, .Path = app.Own("Inventory")});
    const auto fields = shared::FieldsFromJson(*talk.Next().Documents.at(0).Fields);
    return shared::ItemListExtensions::GetAmount(shared::FromDocument<shared::ItemContainer>(fields).Items,
                                                 ItemConstants::SC);
  }

  struct Course {
    int moves = 0;
    base::Duration time{};
  };
  // Does whatever is allowed, until the table is in this phase.
  Course PlaySkat(HubTalk& hub, skat::SimSkatPhase end) {
    Course course;
    // Time passes only while nothing is under way, so that the player is never late.
    int callsUnderWay = 1;
    for (skat::SimSkatPhase phase{}; phase != end;) {
      if (callsUnderWay == 0) {
        Pass(500ms);
        course.time += 500ms;
        // The answer to this call comes after all steps that were due by now.
        hub.Call("AcknowledgeStep", 0);
        ++callsUnderWay;
      }
      const auto message = hub.Next();
      if (message.type == shared::HubMessageType::Completion) --callsUnderWay;
      if (message.target != "ReceiveAgentStep") continue;
      const auto step = base::FromJsonValue<CoreGameStep>(message.arguments->at(1));
      const auto last = skat::SkatGameServerMessageUtils::GetGameServerMessage(step.Messages.back());
      const auto& turn = dynamic_cast<const skat::ActionTimeoutMessageValue&>(*last.Value);
      phase = turn.Phase;
      if (turn.LegalActionsClientPrediction.empty()) continue;
      ++course.moves;
      const int action = std::stoi(turn.LegalActionsClientPrediction.begin()->first);
      hub.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.PreviousStepIndex = step.Index,
                                                           .Actions = rules::ByteLists{rules::EncodeAction({action})}});
      ++callsUnderWay;
    }
    return course;
  }

  // How long the service looks for other players.
  static constexpr base::Duration SearchTime = 3s;

  TemporaryFolder folder;
  SharedClock clock;
  std::optional<Service> running;
  AppNetwork network;
};

TEST_F(MatchTest, FromTheTableToTheReward) {
  TestApp app = NewPlayer();
  const int before = Chips(app);
  const std::string ticketId = app.Call<CreateTicket>({Table()}).TicketId;
  EXPECT_LT(Chips(app), before);
  const std::string matchId = WaitForMatch(app, ticketId);

  HubTalk hub(app, matchId, app.UserId());
  EXPECT_EQ(hub.NextRecord(), "{}");
  const auto welcome = hub.Next();
  EXPECT_EQ(welcome.target, "ReceiveMatch");
  EXPECT_EQ(base::FromJsonValue<shared::Match>(welcome.arguments->at(0)).PlayerOrder.size(), 3u);
  hub.Call("ReadyToStart", -1);
  EXPECT_EQ(hub.NextStep().Messages, (rules::ByteLists{{7}}));
  EXPECT_EQ(app.Call<ResolveTicket>({.TicketId = ticketId}).ResolveType, TicketResolveType::GameStillRunning);

  hub.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.Actions = rules::ByteLists{{0}}});
  const auto last = hub.NextStep();
  EXPECT_EQ(last.Index, 1);
  EXPECT_EQ(last.TargetPlayerIndex, 0);
  const int paid = Chips(app);
  const auto result = app.Call<ResolveTicket>({.TicketId = ticketId, .ResolvedFrom = "MatchOver"});
  EXPECT_EQ(result.ResolveType, TicketResolveType::Reward);
  EXPECT_TRUE(result.Match->GameStatus.GameOver);
  EXPECT_EQ(Chips(app) - paid, shared::ItemListExtensions::GetAmount(result.Rewards, ItemConstants::SC));
  EXPECT_EQ(app.Call<ResolveTicket>({.TicketId = ticketId}).ResolveType, TicketResolveType::TicketNotFound);
}

TEST_F(MatchTest, TablesDropTheStickerPacksOfTheSeason) {
  namespace fs = std::filesystem;
  ServiceOptions options = Options(folder);
  options.design = folder.Path() + "/design";
  fs::copy(ASSET_FOLDER "/design", options.design, fs::copy_options::recursive);
  std::ofstream(fs::path(options.design) / "skat/StickerTableDrops.json") << R"([
    {"StickerTableDropsId": 1, "StickerTableDrops": [{"TableGroupId": "FixedEntryKneipenSkat", "TableId": "table_1",
      "DropList": [{"StickerPackId": "item_sticker_pack_2", "Chance": 1}]}]},
    {"StickerTableDropsId": 2, "StickerTableDrops": [{"TableGroupId": "FixedEntryKneipenSkat", "TableId": "table_1",
      "DropList": [{"StickerPackId": "item_sticker_pack_3", "Chance": 1}]}]}])";
  Start(options);
  TestApp app = NewPlayer();
  app.Call<shared::StickerCollectionRequests::StartStickerSeason>({});

  const std::string ticketId = app.Call<CreateTicket>({Table()}).TicketId;
  HubTalk hub(app, WaitForMatch(app, ticketId), app.UserId());
  hub.Call("ReadyToStart", -1);
  hub.NextStep();
  hub.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.Actions = rules::ByteLists{{0}}});
  hub.NextStep();
  const auto rewards = app.Call<ResolveTicket>({.TicketId = ticketId}).Rewards;
  EXPECT_EQ(shared::ItemListExtensions::GetAmount(rewards, "item_sticker_pack_2"), 1);
  EXPECT_EQ(shared::ItemListExtensions::GetAmount(rewards, "item_sticker_pack_3"), 0);
  EXPECT_EQ(app.Call<shared::StickerCollectionRequests::OpenStickerPack>({"item_sticker_pack_2"}).DropResult.size(),
            3u);
}

TEST_F(MatchTest, WhoHasSeenHisCardsIsTooLateToCancel) {
  TestApp app = NewPlayer();
  const std::string ticketId = app.Call<CreateTicket>({Table()}).TicketId;
  const std::string matchId = WaitForMatch(app, ticketId);
  EXPECT_EQ(app.Call<GetMatch>({matchId}).Match->GameDefinition->RandomSeed, 0) << "players could compute the cards";

  HubTalk hub(app, matchId, app.UserId());
  hub.Call("ReadyToStart", -1);
  hub.NextStep();
  const int paid = Chips(app);
  const auto late = app.Call<ResolveTicket>({.TicketId = ticketId, .ResolvedFrom = "CancelMatchmaking"});
  EXPECT_EQ(late.ResolveType, TicketResolveType::Closed);
  EXPECT_EQ(Chips(app), paid);
}

TEST_F(MatchTest, ASearchSurvivesARestart) {
  TestApp app = NewPlayer();
  const std::string ticketId = app.Call<CreateTicket>({Table("0")}).TicketId;
  const int left = Chips(app);
  Start(Options(folder));
  // The first call after the restart loads the game again, and its open searches go on.
  EXPECT_EQ(Chips(app), left);
  // His app has connected again.
  DocumentTalk talk(network, app.address, app.session.IdToken);
  talk.Send({.Id = 1, .Path = app.Own("Inventory")});
  talk.Next();
  Pass(SearchTime);
  EXPECT_FALSE(WaitForMatch(app, ticketId).empty());

  using Paths = shared::MatchmakingConstants;
  const shared::DocumentRequest lookUp{
      .Id = 1,
      .Path = Paths::GetTicketsCollectionPath("Default/v1"),
      .Conditions = {{"Author", shared::FieldComparison::Equal, shared::DocumentToJson(app.UserId())}}};
  const shared::DocumentRequest listen{.Id = 1,
                                       .Operation = shared::DocumentOperation::Listen,
                                       .Path = Paths::GetTicketDocumentPath("Default/v1", ticketId)};
  // Either it has just started, and asks him whether he wants to go back to his table, or it is on its way there.
  for (const auto& request : {lookUp, listen}) {
    DocumentTalk again(network, app.address, app.session.IdToken);
    again.Send(request);
    again.Next();
    again.Send({.Id = 1, .Operation = shared::DocumentOperation::Stop});
    // Another window of his is closed.
    Chips(app);
    again.Send({.Id = 2, .Path = app.Own("Inventory")});
    again.Next();
    Pass(SearchTime);
    EXPECT_EQ(app.Call<ResolveTicket>({.TicketId = ticketId}).ResolveType, TicketResolveType::GameStillRunning)
        << request.Path;
  }
}

TEST_F(MatchTest, AWholeMatchOfSkat) {
  ServiceOptions options = Options(folder);
  options.hosts = AllHosts();
  Start(options);
  TestApp app = NewPlayer();
  auto table = Table();
  table.Data["NumberOfRounds"] = "2";
  const std::string ticketId = app.Call<CreateTicket>({table}).TicketId;
  HubTalk hub(app, WaitForMatch(app, ticketId), app.UserId());
  hub.Call("ReadyToStart", -1);

  EXPECT_GT(PlaySkat(hub, skat::SimSkatPhase::GameOver).moves, 4);
  const auto result = app.Call<ResolveTicket>({.TicketId = ticketId, .ResolvedFrom = "MatchOver"});
  EXPECT_EQ(result.ResolveType, TicketResolveType::Reward);
  EXPECT_EQ(result.Match->GameStatus.Scores.size(), 3u);
}

TEST_F(MatchTest, WhoHasGoneKeepsNobodyFromHisCards) {
  ServiceOptions options = Options(folder);
  options.hosts = AllHosts();
  Start(options);
  for (const bool benStays : {false, true}) {
    TestApp anna = NewPlayer();
    TestApp ben = NewPlayer();
    TestApp carl = NewPlayer();
    const std::string ticketId = anna.Call<CreateTicket>({Table("0")}).TicketId;
    for (TestApp* other : {&ben, &carl}) other->Call<CreateTicket>({Table("0")});
    Pass(SearchTime);
    const std::string matchId = WaitForMatch(anna, ticketId);
    auto bensHub = std::make_unique<HubTalk>(ben, matchId, ben.UserId());
    EXPECT_EQ(bensHub->NextRecord(), "{}");
    if (!benStays) {
      bensHub->Call("ReadyToStart", -1);
      bensHub->NextError();
      bensHub.reset();
    }
    HubTalk hub(anna, matchId, anna.UserId());
    hub.Call("ReadyToStart", -1);
    const base::Duration wait = PlaySkat(hub, skat::SimSkatPhase::DealOver).time;
    if (benStays) {
      EXPECT_GT(wait, 30s) << "his app still loads the table";
    } else {
      EXPECT_LT(wait, 25s);
    }
  }
}

// A point is worth 30 chips at this table: the solo player settles with both others.
TEST_F(MatchTest, PointsArePaidInCoins) {
  class PointsHost final : public MatchHost {
   public:
    explicit PointsHost(MatchTable& matchTable) : table(matchTable) {}
    void Start() override {
      table.Publish(std::vector<CoreGameStep>(3));
      table.Finish({{0, 0, 0}, {0, 1, 1}, {{{48, 0, 0}}, {{0, 100, 0}}}});
    }
    void OnMove(int, int, const rules::ByteLists&) override {}

   private:
    MatchTable& table;
  };
  ServiceOptions options = Options(folder);
  options.hosts["skat-turnier"] = {shared::GameId::Skat,
                                   [](MatchTable& table) { return std::make_unique<PointsHost>(table); }};
  Start(options);
  TestApp app = NewPlayer();
  app.Call<shared::CheatsRequests::SetLevel>({.LevelToSet = 30});
  app.Call<shared::CheatsRequests::AddRewards>({{{shared::ItemConstants::SC, 10'000}}});
  const int before = Chips(app);
  const shared::TicketData table{"CentSkat", "table_3", {{"NumberOfHumanPlayers", "1"}}};
  const std::string ticketId = app.Call<CreateTicket>({table}).TicketId;
  HubTalk hub(app, WaitForMatch(app, ticketId), app.UserId());
  hub.Call("ReadyToStart", -1);
  hub.NextStep();
  EXPECT_EQ(app.Call<ResolveTicket>({.TicketId = ticketId}).ResolveType, TicketResolveType::Reward);
  // Won 2 * 48 points, less 2 % for the house, and lost 100.
  EXPECT_EQ(Chips(app) - before, (2880 - 58) - 3000);
}

TEST_F(MatchTest, WhoComesBackGetsTheStepsHeMissed) {
  TestApp app = NewPlayer();
  const std::string matchId = WaitForMatch(app, app.Call<CreateTicket>({Table()}).TicketId);
  HubTalk first(app, matchId, app.UserId());
  first.Call("ReadyToStart", -1);
  EXPECT_FALSE(first.NextStep().MoveInstant);
  for (std::uint8_t move = 1; move <= 3; ++move)
    first.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.Actions = rules::ByteLists{{move}}});
  for (int step = 1; step <= 3; ++step) first.NextStep();

  HubTalk second(app, matchId, app.UserId());
  first.WaitForEnd();
  second.Call("ReadyToStart", 1);
  for (int index = 2; index <= 3; ++index) {
    const auto step = second.NextStep();
    EXPECT_EQ(step.Index, index);
    EXPECT_TRUE(step.MoveInstant);
  }
  second.Call("ReadyToStart", 99);
  EXPECT_EQ(second.NextError(), "There was no such step");
}

// Some tables go on when the result is known.
TEST_F(MatchTest, WhoSitsDownAnewIsThereAlsoAfterTheResult) {
  TestApp app = NewPlayer();
  const std::string matchId = WaitForMatch(app, app.Call<CreateTicket>({Table()}).TicketId);
  HubTalk first(app, matchId, app.UserId());
  first.Call("ReadyToStart", -1);
  first.NextStep();
  first.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.Actions = rules::ByteLists{{8}, {0}}});
  first.NextStep();

  HubTalk second(app, matchId, app.UserId());
  second.Call("ReadyToStart", -1);
  auto message = second.Next();
  while (message.target != "ReceiveAgentStep") message = second.Next();
  const auto record = base::FromJsonValue<shared::Match>(message.arguments->at(0));
  EXPECT_TRUE(record.GameStatus.GameOver);
  EXPECT_EQ(record.GameStatus.PlayerStatus.at(app.UserId()),
            static_cast<int>(rules::CoreGamePlayerStatus::HumanActive));
}

TEST_F(MatchTest, NobodyStaysAtATableWhoseLastRoundCantGoOn) {
  TestApp app = NewPlayer();
  const std::string ticketId = app.Call<CreateTicket>({Table()}).TicketId;
  HubTalk hub(app, WaitForMatch(app, ticketId), app.UserId());
  hub.Call("ReadyToStart", -1);
  hub.NextStep();
  hub.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.Actions = rules::ByteLists{{0}, {9}}});
  hub.NextStep();
  EXPECT_EQ(hub.Next().target, "AbortMatch");
  EXPECT_EQ(app.Call<ResolveTicket>({.TicketId = ticketId}).ResolveType, TicketResolveType::Reward);
}

TEST_F(MatchTest, OnlyPlayersSpeakAndOnlyAsPlayers) {
  TestApp app = NewPlayer();
  TestApp stranger = NewPlayer();
  const std::string matchId = WaitForMatch(app, app.Call<CreateTicket>({Table()}).TicketId);
  EXPECT_EQ(HubTalk(stranger, matchId, stranger.UserId()).WaitForEnd(), 403);
  EXPECT_EQ(HubTalk(stranger, matchId, app.UserId()).WaitForEnd(), 403);
  EXPECT_EQ(stranger.Post("GetMatch", R"({"MatchId":")" + matchId + "\"}").Status, 400);

  HubTalk hub(app, matchId, app.UserId());
  hub.Call("ReadyToStart", -1);
  EXPECT_EQ(hub.NextError(), "");
  hub.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.MessageType = CoreGamePlayerMessageType::PlayerActionCheat});
  EXPECT_EQ(hub.NextError(), "Players don't send this");
  hub.Call("SendChatMessage", std::string("Text"), std::string("<b>"));
  EXPECT_EQ(hub.NextError(), "There is no such line");
  hub.Call("Deal");
  EXPECT_EQ(hub.NextError(), "There is no such method");
  hub.SendRecord("]");
  hub.WaitForEnd();
}

TEST_F(MatchTest, PlayersOfTheSameTableMeetAndChat) {
  TestApp anna = NewPlayer();
  TestApp ben = NewPlayer();
  const std::string annasTicket = anna.Call<CreateTicket>({Table("0")}).TicketId;
  const std::string bensTicket = ben.Call<CreateTicket>({Table("0")}).TicketId;
  Pass(SearchTime);
  const std::string matchId = WaitForMatch(anna, annasTicket);
  EXPECT_EQ(WaitForMatch(ben, bensTicket), matchId);

  HubTalk annasHub(anna, matchId, anna.UserId());
  HubTalk bensHub(ben, matchId, ben.UserId());
  annasHub.Call("ReadyToStart", -1);
  bensHub.Call("ReadyToStart", -1);
  EXPECT_EQ(annasHub.NextStep().TargetPlayerIndex, 0);
  EXPECT_EQ(bensHub.NextStep().TargetPlayerIndex, 1);
  bensHub.Call("SendChatMessage", std::string("Emoji"), std::string("Emoji_Smile"));
  const auto line = annasHub.Next();
  EXPECT_EQ(line.target, "ReceiveChatMessage");
  EXPECT_EQ(base::FromJsonValue<rules::CoreGameChatMessage>(line.arguments->at(0)).PlayerId, ben.UserId());
  for (int again = 0; again < 200; ++again)
    bensHub.Call("SendChatMessage", std::string("Emoji"), std::string("Emoji_Smile"));
  bensHub.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.Actions = rules::ByteLists{{1}}});
  int heard = 0;
  while (annasHub.Next().target != "ReceiveAgentStep") ++heard;
  EXPECT_LT(heard, 20) << "the neighbour is not to be flooded";

  const auto left = ben.Call<ResolveTicket>({.TicketId = bensTicket, .ForceClose = true, .ResolvedFrom = "LeaveTable"});
  EXPECT_EQ(left.ResolveType, TicketResolveType::Closed);
  bensHub.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.Actions = rules::ByteLists{{1}}});
  std::string error;
  while (error.empty()) error = bensHub.NextError();
  EXPECT_EQ(error, "An agent plays for this seat");
}

// The next step would show a player's new status too, but that may be long in coming.
TEST_F(MatchTest, TellsAtOnceWhoIsBackAndWhoHasLeft) {
  TestApp anna = NewPlayer();
  TestApp ben = NewPlayer();
  const std::string annasTicket = anna.Call<CreateTicket>({Table("0")}).TicketId;
  const std::string bensTicket = ben.Call<CreateTicket>({Table("0")}).TicketId;
  Pass(SearchTime);
  const std::string matchId = WaitForMatch(anna, annasTicket);
  HubTalk annasHub(anna, matchId, anna.UserId());
  HubTalk bensHub(ben, matchId, ben.UserId());
  annasHub.Call("ReadyToStart", -1);
  bensHub.Call("ReadyToStart", -1);
  annasHub.NextStep();
  bensHub.NextStep();
  const auto nextStatusOfBen = [&](HubTalk& hub) {
    auto message = hub.Next();
    while (message.type == shared::HubMessageType::Completion) message = hub.Next();
    EXPECT_EQ(message.target, "ReceiveMatch");
    const auto record = base::FromJsonValue<shared::Match>(message.arguments->at(0));
    return static_cast<rules::CoreGamePlayerStatus>(record.GameStatus.PlayerStatus.at(ben.UserId()));
  };

  bensHub.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.Actions = rules::ByteLists{{8}}});
  bensHub.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.MessageType = CoreGamePlayerMessageType::IndicateActivity});
  EXPECT_EQ(nextStatusOfBen(bensHub), rules::CoreGamePlayerStatus::HumanActive);
  EXPECT_EQ(nextStatusOfBen(annasHub), rules::CoreGamePlayerStatus::HumanActive);

  // Late enough to miss another move.
  Pass(6s);
  bensHub.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.Actions = rules::ByteLists{{8}, {1}}});
  annasHub.NextStep();
  bensHub.NextStep();
  HubTalk bensNewApp(ben, matchId, ben.UserId());
  bensNewApp.Call("ReadyToStart", -1);
  EXPECT_EQ(nextStatusOfBen(annasHub), rules::CoreGamePlayerStatus::HumanActive);
  bensNewApp.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.MessageType = CoreGamePlayerMessageType::IndicateLeft});
  EXPECT_EQ(nextStatusOfBen(annasHub), rules::CoreGamePlayerStatus::HumanReplacedByAgent);
}

// A player's turn may end right after he has said that he is there. Without a pause, the same question would open again
// under his finger.
TEST_F(MatchTest, WhoHasJustSaidThatHeIsThereIsNotAskedAgainAtOnce) {
  TestApp app = NewPlayer();
  const std::string ticketId = app.Call<CreateTicket>({Table()}).TicketId;
  HubTalk hub(app, WaitForMatch(app, ticketId), app.UserId());
  hub.Call("ReadyToStart", -1);
  hub.NextStep();
  const auto statusAfterMissedTurn = [&] {
    hub.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.Actions = rules::ByteLists{{8}, {1}}});
    auto message = hub.Next();
    while (message.target != "ReceiveAgentStep") message = hub.Next();
    const auto record = base::FromJsonValue<shared::Match>(message.arguments->at(0));
    return static_cast<rules::CoreGamePlayerStatus>(record.GameStatus.PlayerStatus.at(app.UserId()));
  };

  EXPECT_EQ(statusAfterMissedTurn(), rules::CoreGamePlayerStatus::HumanUnresponsive);
  hub.Call("ApplyPlayerMessage", CoreGamePlayerMessage{.MessageType = CoreGamePlayerMessageType::IndicateActivity});
  EXPECT_EQ(hub.NextError(), "");
  Pass(2s);
  EXPECT_EQ(statusAfterMissedTurn(), rules::CoreGamePlayerStatus::HumanActive);
  Pass(18s);
  EXPECT_EQ(statusAfterMissedTurn(), rules::CoreGamePlayerStatus::HumanUnresponsive);
}

// The lesson's deal is known to everybody.
TEST_F(MatchTest, RommeIsTaughtOnlyWhereNothingIsAtStake) {
  ServiceOptions options = TestOptions(folder);
  options.hosts = AllHosts();
  Start(options);
  TestApp app(network, shared::GameAddress(running->Info(), "romm"));
  app.SignIn();
  app.Call<shared::MetaGameRequests::Login>({});
  app.Call<shared::MetaGameRequests::BuyPack>({.PackId = "pack_welcome_gift"});
  // A search goes on only while its app is open.
  DocumentTalk window(network, app.address, app.session.IdToken);
  window.Send({.Id = 1, .Path = app.Own("Inventory")});
  window.Next();
  const auto typeAt = [&](const std::string& group) {
    shared::TicketData table{group, "table_1", {{"Ftue", "true"}, {"ExtendedFtue", "True"}}};
    table.Data["Ruleset"] = "romme-classic";
    const std::string ticketId = app.Call<CreateTicket>({table}).TicketId;
    Pass(SearchTime);
    const std::string matchId = WaitForMatch(app, ticketId);
    return app.Call<GetMatch>({matchId}).Match->GameDefinition->FtueType;
  };
  EXPECT_EQ(typeAt("Tutorial"), shared::FtueType::InteractiveTutorial);
  EXPECT_NE(typeAt("FixedEntry_3"), shared::FtueType::InteractiveTutorial);
}

TEST_F(MatchTest, ACancelledSearchCostsNothing) {
  TestApp app = NewPlayer();
  const int before = Chips(app);
  const std::string ticketId = app.Call<CreateTicket>({Table("0")}).TicketId;
  const auto cancelled = app.Call<ResolveTicket>({.TicketId = ticketId, .ResolvedFrom = "CancelMatchmaking"});
  EXPECT_EQ(cancelled.ResolveType, TicketResolveType::ChargeBack);
  EXPECT_EQ(Chips(app), before);

  auto table = Table();
  table.TableGroupId = "FixedEntryTurnierSkat";
  const auto refused = app.PostJson("CreateTicket", base::ToJson(CreateTicket::RequestPayload{table}));
  EXPECT_EQ(refused.ErrorText, "Nobody can host \"skat-turnier\" here");
  EXPECT_EQ(Chips(app), before);
}

}  // namespace
}  // namespace service
