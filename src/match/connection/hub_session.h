#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/error.h"
#include "base/task.h"
#include "platform/net/web_socket_client.h"
#include "shared/wire/hub.h"

namespace match {

// The connection to the hub could not be opened, or has ended.
class HubError : public base::Error {
 public:
  HubError(const std::string& reason, bool isFinal) : Error(reason), IsFinal(isFinal) {}
  // Trying again would change nothing, for instance because the service has refused.
  const bool IsFinal;
};

// The events of a session, on the main thread. OnEnded is the last one.
struct HubSessionEvents {
  std::function<void()> OnGreeted;
  std::function<void(const shared::HubMessage& call)> OnCall;
  std::function<void(const HubError& reason)> OnEnded;
};

// One WebSocket to the hub, from the first greeting to the end: pings, and calls in both directions.
class HubSession final : public base::Owner {
 public:
  HubSession(platform::IWebSocketClient& client, platform::WebSocketRequest request, HubSessionEvents sessionEvents);
  ~HubSession() { EndWork(); }

  // Ends when the service has taken the call.
  base::Task<> Send(std::string method, std::vector<base::FreeValue> arguments);
  // Says goodbye after all that was sent. Ends when the service has heard it, or doesn't answer any more.
  base::Task<> Close();

 private:
  void OnText(const std::string& text);
  void OnRecord(std::string_view record);
  void OnGreeting(std::string_view record);
  void OnCompletion(const shared::HubMessage& completion);
  void End(const std::string& reason, bool isFinal);

  void Write(const shared::HubMessage& message);
  base::Routine Ping();
  base::Routine WatchForSilence(base::Duration patience);

  HubSessionEvents events;
  std::unique_ptr<platform::IWebSocket> socket;
  bool isGreeted = false;
  bool isClosing = false;
  base::TaskSource<> ended;
  // The start of a record whose end has not arrived yet.
  std::string unfinished;
  // The calls that the service has not answered yet, by their numbers.
  std::map<std::string, base::TaskSource<>> calls;
  int callCount = 0;
  base::Duration lastSign{};
  base::Routine silenceWatch;
};

}  // namespace match
