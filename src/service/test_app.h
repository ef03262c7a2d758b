#pragma once

#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "base/guid.h"
#include "base/json.h"
#include "platform/net/http_client.h"
#include "platform/net/web_socket_client.h"
#include "shared/wire/accounts.h"
#include "shared/wire/backend_response.h"
#include "shared/wire/document_value.h"
#include "shared/wire/documents.h"
#include "shared/wire/service_info.h"

// An app without screens that speaks to the service: for tests, benchmarks and the terminal. Whatever includes this
// also has to link the library "platform".
namespace service {

class ConnectionLost : public base::Error {
 public:
  using Error::Error;
};

// The main loop and the network of an app without the rest of it.
class AppNetwork {
 public:
  platform::HttpReply Send(platform::HttpRequest request) {
    const auto task = http.Send(std::move(request));
    RunUntil([&] { return task.IsDone(); });
    return task.Result();
  }

  template <class Condition>
  void RunUntil(Condition condition, std::chrono::seconds limit = std::chrono::minutes{5}) {
    const auto end = std::chrono::steady_clock::now() + limit;
    while (!condition()) {
      if (std::chrono::steady_clock::now() > end) throw base::Error("Waited in vain");
      loop.RunFrame();
      std::this_thread::sleep_for(std::chrono::microseconds{50});
    }
  }

  base::SystemClock clock;
  base::MainLoop loop{clock};
  platform::NetworkThread thread;
  platform::HttpClient http{thread};
  platform::WebSocketClient sockets{thread};
};

// A conversation about documents that keeps all answers.
class DocumentTalk {
 public:
  DocumentTalk(AppNetwork& appNetwork, const std::string& gameAddress, const std::string& idToken)
      : network(appNetwork) {
    platform::WebSocketRequest request{.Url = gameAddress + '/' + shared::DocumentsRoute};
    request.Headers = {{"Authorization", "Bearer " + idToken},
                       {shared::HttpHeaderKeys::SessionId, base::Guid::New().ToText()}};
    socket = network.sockets.Connect(
        std::move(request),
        {.OnOpened = {},
         .OnMessage =
             [this](const std::string& text) { answers.push_back(base::FromJson<shared::DocumentAnswer>(text)); },
         .OnClosed =
             [this](std::string reason, int status) {
               closeReason = std::move(reason);
               refusalStatus = status;
             }});
  }

  void Send(const shared::DocumentRequest& request) { socket->Send(base::ToJson(request, {.writeNulls = false})); }
  void SendText(std::string text) { socket->Send(std::move(text)); }

  // The next answer that nobody has taken yet.
  shared::DocumentAnswer Next(std::chrono::seconds limit = std::chrono::minutes{5}) {
    network.RunUntil([&] { return answers.size() > taken || closeReason; }, limit);
    if (answers.size() <= taken) throw ConnectionLost("Closed: " + *closeReason);
    return answers[taken++];
  }
  int WaitForRefusal() {
    network.RunUntil([&] { return closeReason.has_value(); });
    return refusalStatus;
  }

 private:
  AppNetwork& network;
  std::vector<shared::DocumentAnswer> answers;
  std::size_t taken = 0;
  std::optional<std::string> closeReason;
  int refusalStatus = 0;
  std::unique_ptr<platform::IWebSocket> socket;
};

// One player's app: signs in and calls functions as the real one does.
class TestApp {
 public:
  TestApp(AppNetwork& appNetwork, std::string gameAddress) : network(appNetwork), address(std::move(gameAddress)) {}

  void SignIn() { session = Account(shared::AccountRoutes::SignInAnonymously, ""); }

  shared::SignInReply Account(const std::string& route, const std::string& token) {
    const auto reply = network.Send({.Url = address + '/' + route, .Body = base::ToJson(shared::SignInRequest{token})});
    if (reply.Status == 0) throw ConnectionLost(reply.ErrorText);
    return base::FromJson<shared::SignInReply>(reply.Body);
  }

  platform::HttpReply Post(const std::string& route, const std::string& body, const std::string& requestId = "") {
    platform::HttpRequest request{.Url = address + "//" + route, .Body = body};
    if (!session.IdToken.empty()) request.Headers.emplace_back("Authorization", "Bearer " + session.IdToken);
    if (!requestId.empty()) request.Headers.emplace_back("X-Request-Id", requestId);
    return network.Send(std::move(request));
  }

  shared::BackendResponseInternal PostJson(const std::string& route, const std::string& body,
                                           const std::string& requestId = "") {
    const auto reply = Post(route, body, requestId);
    if (reply.Status == 0) throw ConnectionLost(reply.ErrorText);
    return base::FromJson<shared::BackendResponseInternal>(reply.Body);
  }

  template <class Function>
  typename Function::ResponsePayload Call(const typename Function::RequestPayload& payload,
                                          const std::string& requestId = "") {
    const auto envelope = PostJson(Function::RequestType, base::ToJson(payload, {.writeNulls = false}), requestId);
    if (envelope.ErrorCode != shared::RequestErrorCode::Success) throw base::Error(envelope.ErrorText);
    return base::FromJson<typename Function::ResponsePayload>(*envelope.Payload);
  }

  std::string UserId() const { return session.User.UserId; }
  std::string Own(const std::string& collection) const { return "Default/v1/" + collection + '/' + UserId(); }

  AppNetwork& network;
  std::string address;
  shared::SignInReply session;
};

}  // namespace service
