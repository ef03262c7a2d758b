#include "match/matchmaking/ticket_service.h"

#include <gtest/gtest.h>

#include "base/log.h"
#include "match/test_lobby.h"
#include "rules/core_game.h"

namespace match {
namespace {

using shared::TicketResolveType;
using Resolve = shared::MatchMakingRequests::ResolveTicket;
using GetMatch = shared::MatchMakingRequests::GetMatch;

class TicketServiceTest : public LobbyTest {
 protected:
  void AddTicket(const std::string& id, const std::function<void(shared::Ticket&)>& change = [](shared::Ticket&) {}) {
    shared::Ticket ticket{.Id = id, .Author = User};
    ticket.Assignment.MatchId = "m" + id;
    change(ticket);
    backend.documents.contents[shared::MatchmakingConstants::GetTicketDocumentPath(Root, id)] =
        shared::ToDocument(ticket);
  }
  template <class Payload>
  void Answer(const Payload& payload) {
    backend.http.Reply(200, base::ToJson(shared::BackendResponseInternal{.Payload = base::ToJson(payload)}));
  }
  void AnswerMatch(rules::CoreGamePlayerStatus status, bool isOver = false) {
    GetMatch::ResponsePayload found;
    found.Match.emplace().GameStatus.GameOver = isOver;
    found.Match->GameStatus.PlayerStatus[User] = static_cast<int>(status);
    Answer(found);
  }
  // Returns the calls to the service, such as "GetMatch ResolveTicket".
  std::string Check() {
    backend.http.requests.clear();
    const auto check = Get<interfaces::ITicketService>().CheckAndResolveOpenTickets();
    EXPECT_TRUE(scene.WaitUntil([&] { return check.IsDone(); }));
    check.Result();
    std::string calls;
    for (const auto& request : backend.http.requests) {
      calls += (calls.empty() ? "" : " ") + request.Url.substr(request.Url.rfind('/') + 1);
    }
    return calls;
  }
  std::string Running() {
    const auto* ticket = Get<interfaces::ITicketService>().RunningTicket();
    return ticket ? ticket->Id : "";
  }
};

TEST_F(TicketServiceTest, SettlesAllButTheMatchThatStillRuns) {
  using Status = rules::CoreGamePlayerStatus;
  Start({}, {});
  EXPECT_EQ(Check(), "");

  AddTicket("1", [](shared::Ticket& ticket) { ticket.Assignment.MatchId.clear(); });
  Answer(Resolve::ResponsePayload{.TicketId = "1", .ResolveType = TicketResolveType::ChargeBack});
  AddTicket("2", [](shared::Ticket& ticket) { ticket.TicketData.Data["FreeTermination"] = "True"; });
  Answer(Resolve::ResponsePayload{.TicketId = "2", .ResolveType = TicketResolveType::ChargeBack});
  AddTicket("3", [&](shared::Ticket& ticket) {
    ticket.ClientExpireTime = backend.serverClock.UtcServer() - std::chrono::seconds{1};
  });
  AddTicket("4");
  AnswerMatch(Status::HumanActive);
  EXPECT_EQ(Check(), "ResolveTicket ResolveTicket GetMatch");
  EXPECT_EQ(Running(), "4");

  backend.documents.contents.erase("Default/v1/Matchmaking/1");
  backend.documents.contents.erase("Default/v1/Matchmaking/2");
  backend.documents.contents.erase("Default/v1/Matchmaking/3");
  AddTicket("5");
  AddTicket("6");
  AnswerMatch(Status::HumanReplacedByAgent);
  Answer(Resolve::ResponsePayload{.TicketId = "4", .ResolveType = TicketResolveType::Closed});
  AnswerMatch(Status::HumanActive, true);
  Answer(Resolve::ResponsePayload{.TicketId = "5", .ResolveType = TicketResolveType::Reward});
  // The service doesn't know the match any more.
  backend.http.Reply(200, R"({"ErrorCode":6})");
  Answer(Resolve::ResponsePayload{.TicketId = "6", .ResolveType = TicketResolveType::ChargeBack});
  EXPECT_EQ(Check(), "GetMatch ResolveTicket GetMatch ResolveTicket GetMatch ResolveTicket");
  EXPECT_EQ(Running(), "");
}

TEST_F(TicketServiceTest, AMatchLostWithTheServiceIsToldOnceItIsPaidBack) {
  Start({}, {});
  auto& tickets = Get<interfaces::ITicketService>();
  AddTicket("1");
  for (const auto type : {TicketResolveType::GameStillRunning, TicketResolveType::ChargeBack}) {
    backend.http.Reply(200, R"({"ErrorCode":6})");
    Answer(Resolve::ResponsePayload{.TicketId = "1", .ResolveType = type});
    Check();
    const auto missed = tickets.TakeMissedMatch();
    EXPECT_EQ(missed ? missed->Ticket.Id : "", type == TicketResolveType::ChargeBack ? "1" : "");
  }
  EXPECT_FALSE(tickets.TakeMissedMatch());
}

TEST_F(TicketServiceTest, AMatchThatEndedWithoutThePlayerIsToldWhereSomethingWasAtStake) {
  using Status = rules::CoreGamePlayerStatus;
  Start({}, {});
  const auto pay = [](shared::Ticket& ticket) { ticket.TicketPrice = {{"item_sc", 300}}; };
  AddTicket("1", pay);
  AddTicket("2");
  AddTicket("3", [](shared::Ticket& ticket) { ticket.TicketData.Data["TournamentId"] = "cup"; });
  AddTicket("4", pay);
  AnswerMatch(Status::HumanReplacedByAgent, true);
  Answer(Resolve::ResponsePayload{.TicketId = "1", .ResolveType = TicketResolveType::Closed});
  AnswerMatch(Status::HumanReplacedByAgent, true);
  Answer(Resolve::ResponsePayload{.TicketId = "2", .ResolveType = TicketResolveType::Closed});
  // On the next day, the service doesn't know the match any more.
  backend.http.Reply(200, R"({"ErrorCode":6})");
  Answer(Resolve::ResponsePayload{.TicketId = "3", .ResolveType = TicketResolveType::Closed});
  AnswerMatch(Status::HumanUnresponsive, true);
  Answer(Resolve::ResponsePayload{
      .TicketId = "4", .ResolveType = TicketResolveType::Reward, .Rewards = {{"item_sc", 45}}});
  Check();
  auto& tickets = Get<interfaces::ITicketService>();
  for (const char* id : {"4", "3", "1"}) {
    const auto missed = tickets.TakeMissedMatch();
    ASSERT_TRUE(missed);
    EXPECT_EQ(missed->Ticket.Id, id);
    EXPECT_EQ(missed->Outcome, *id == '4' ? TicketResolveType::Reward : TicketResolveType::Closed);
    EXPECT_EQ(missed->Rewards.size(), *id == '4' ? 1u : 0u);
  }
  EXPECT_FALSE(tickets.TakeMissedMatch());
}

TEST_F(TicketServiceTest, ForgetsTheRunningMatchOnceItIsSettled) {
  Start({}, {});
  AddTicket("1");
  AnswerMatch(rules::CoreGamePlayerStatus::HumanActive);
  Check();
  auto& tickets = Get<interfaces::ITicketService>();
  for (const auto type : {TicketResolveType::None, TicketResolveType::Closed}) {
    EXPECT_EQ(Running(), "1");
    Answer(Resolve::ResponsePayload{.TicketId = "1", .ResolveType = type});
    tickets.ResolveTicket("1", true, "CancelRejoin").Result();
  }
  EXPECT_EQ(Running(), "");
}

TEST(TicketTest, WhatOnlyANewerServiceKnowsIsLogged) {
  std::string log;
  const base::LogHook hook{[&](base::LogLevel, std::string_view line) { log += std::string(line) + '\n'; }};
  const platform::DocumentSnapshot document{
      "Matchmaking/1", shared::DocumentMap{{"Id", "1"}, {"Assignment", shared::DocumentMap{{"Room", 3}}}, {"Mood", 7}}};
  EXPECT_EQ(ReadTicket(document)->Id, "1");
  EXPECT_EQ(log, "The app doesn't know Assignment.Room\nThe app doesn't know Ticket.Mood\n");
}

}  // namespace
}  // namespace match
