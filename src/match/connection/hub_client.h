#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/json.h"
#include "match/connection/hub_connection.h"
#include "match/connection/hub_session.h"

namespace match {

// The events of a connection, on the main thread.
struct HubEvents {
  std::function<void(const std::string& message)> OnError;
  // The connection was lost and is being restored.
  std::function<void()> OnReconnecting;
  std::function<void()> OnReconnected;
  // Closed for good: by the app (`isOwnWish`), by the service, or because it could not be restored.
  std::function<void(bool isOwnWish)> OnClosed;
};

// The app's end of the connection to a match. A lost connection is restored as long as the service lets the player in.
// One that the service closes stays closed: the player may have sat down at the table with another device, and the two
// would throw each other out for ever.
class HubClient final : public IHubConnection, public base::Owner {
 public:
  // Called for every attempt: the headers prove who is calling, but only for a while.
  using HeaderFunction = std::function<base::Task<platform::HttpHeaders>()>;

  HubClient(platform::IWebSocketClient& webSocketClient, std::string hubUrl, HeaderFunction headerFunction,
            HubEvents hubEvents)
      : client(webSocketClient),
        url(std::move(hubUrl)),
        getHeaders(std::move(headerFunction)),
        events(std::move(hubEvents)) {}
  ~HubClient() { EndWork(); }

  // What to do when the service calls this method:
  //   hub.On<shared::Match, rules::CoreGameStep>("ReceiveAgentStep", [](const auto& match, const auto& step) { ... });
  template <class... Arguments, class Handler>
  void On(std::string method, Handler handler) {
    methods[std::move(method)] = [handler = std::move(handler)](const std::vector<base::FreeValue>& values) {
      if (values.size() < sizeof...(Arguments)) throw base::JsonError("An argument is missing");
      CallWith<Arguments...>(handler, values, std::index_sequence_for<Arguments...>{});
    };
  }

  // Ends when the service has greeted; fails when it doesn't let the player in.
  base::Task<> Connect();
  base::Task<> Send(std::string method, std::vector<base::FreeValue> arguments) override;
  base::Task<> Close() override;

 private:
  template <class... Arguments, class Handler, std::size_t... Index>
  static void CallWith(const Handler& handler, const std::vector<base::FreeValue>& values,
                       std::index_sequence<Index...>) {
    handler(base::FromJsonValue<Arguments>(values[Index])...);
  }

  base::Task<> Open(base::Duration timeout);
  void OnCall(const shared::HubMessage& call);
  void OnEnded(const HubError& reason);
  base::Routine FindWayBack();
  base::Task<> SayGoodbye();

  platform::IWebSocketClient& client;
  const std::string url;
  const HeaderFunction getHeaders;
  const HubEvents events;
  std::map<std::string, std::function<void(const std::vector<base::FreeValue>&)>> methods;

  // Null before the first session. One that has ended is replaced only in a later frame, since its code may still run.
  std::unique_ptr<HubSession> session;
  // Done when the service has greeted the latest session.
  std::shared_ptr<base::TaskSource<>> greeting;
  base::Routine wayBack;
  bool isClosing = false;
  std::optional<base::Task<>> goodbye;
};

}  // namespace match
