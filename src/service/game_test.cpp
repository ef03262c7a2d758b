#include "service/game.h"

#include "base/json.h"
#include "service/hub/hosts.h"
#include "service/test_service.h"
#include "shared/domains/matchmaking.h"
#include "shared/domains/meta_game_requests.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using shared::HttpHeaderKeys;
using shared::MatchMakingRequests::CreateTicket;

// One player's windows. What they say reaches the game as the server hands it on, but without a network.
class GameTest : public testing::Test {
 protected:
  struct Window final : TextPeer {
    void Send(std::string text) override {
      if (isBroken) throw base::Error("The line is broken");
      heard = std::move(text);
    }
    void Close(std::string) override { isClosed = true; }
    std::string heard;
    bool isBroken = false, isClosed = false;
    std::unique_ptr<TextSession> documents;
  };

  GameTest() {
    const auto reply =
        game.Answer({"POST", "", {}, base::ToJson(shared::SignInRequest{})}, shared::AccountRoutes::SignInAnonymously);
    token = base::FromJson<shared::SignInReply>(reply.body).IdToken;
    Call<shared::MetaGameRequests::Login>("", {});
    // Chips for the first table.
    Call<shared::MetaGameRequests::BuyPack>("", {.PackId = "pack_welcome_gift"});
  }

  WebHeaders HeadersOf(const std::string& sessionId) const {
    return {{"Authorization", "Bearer " + token}, {HttpHeaderKeys::SessionId, sessionId}};
  }
  void Open(Window& window, const std::string& sessionId) {
    WebReply refusal;
    window.documents = game.Open({"GET", "", HeadersOf(sessionId), ""}, shared::DocumentsRoute, window, refusal);
  }
  template <class Function>
  Reply<Function> Call(const std::string& sessionId, const typename Function::RequestPayload& payload) {
    const std::string body = base::ToJson(payload, {.writeNulls = false});
    const WebReply reply =
        game.Answer({"POST", "", HeadersOf(sessionId), body}, std::string("/") + Function::RequestType);
    const auto envelope = base::FromJson<shared::BackendResponseInternal>(reply.body);
    if (!envelope.Payload) throw base::Error(envelope.ErrorText);
    return base::FromJson<Reply<Function>>(*envelope.Payload);
  }
  bool Finds(Window& window, const std::string& ticketId) {
    const std::string path = shared::MatchmakingConstants::GetTicketDocumentPath(std::string(Root), ticketId);
    window.documents->OnText(base::ToJson(shared::DocumentRequest{.Id = 1, .Path = path}, {.writeNulls = false}));
    return base::FromJson<shared::DocumentAnswer>(window.heard).Documents.at(0).Fields.has_value();
  }
  void Wait(base::Duration time) {
    clock.Step(time);
    while (alarms.Ring()) {
    }
  }

  TemporaryFolder folder;
  base::SteppedClock clock;
  Alarms alarms{clock};
  const Surroundings surroundings{clock,      alarms, "salt", "DE", "1.0.0", ASSET_FOLDER "/design",
                                  AllHosts(), {},     false,  true};
  Game game{shared::GameId::Skat, folder.Path() + "/skt.db", surroundings};
  std::string token;
};

TEST_F(GameTest, ASearchEndsWithTheWindowThatBeganItAndNotWithAnotherOne) {
  for (const bool closesSearching : {true, false}) {
    Window searching, other;
    Open(searching, "searching");
    Open(other, "other");
    const std::string ticket = Call<CreateTicket>("searching", {{"FixedEntryKneipenSkat", "table_1", {}}}).TicketId;
    (closesSearching ? searching : other).documents.reset();
    Wait(4s);
    EXPECT_EQ(Finds(closesSearching ? other : searching, ticket), !closesSearching);
  }
}

// It would wait for ever for the match that was found.
TEST_F(GameTest, AnAppThatMissesAChangeHasToConnectAgain) {
  Window window;
  Open(window, "searching");
  const std::string ticket = Call<CreateTicket>("searching", {{"FixedEntryKneipenSkat", "table_1", {}}}).TicketId;
  const std::string path = shared::MatchmakingConstants::GetTicketDocumentPath(std::string(Root), ticket);
  window.documents->OnText(
      base::ToJson(shared::DocumentRequest{.Id = 1, .Operation = shared::DocumentOperation::Listen, .Path = path},
                   {.writeNulls = false}));
  window.isBroken = true;
  Wait(4s);
  EXPECT_TRUE(window.isClosed);
}

}  // namespace
}  // namespace service
