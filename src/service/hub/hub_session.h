#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"
#include "service/alarms.h"
#include "service/text_session.h"
#include "shared/wire/hub.h"

namespace service {

// The service's side of one hub connection: handshake, pings, and calls of methods in both directions.
class HubSession final : public TextSession {
 public:
  // Takes the calls of the connection; destroyed with it.
  class Client {
   public:
    virtual ~Client() = default;
    // The handshake is done; calls may go out from now on.
    virtual void OnConnected(HubSession& session) = 0;
    // Throws for a method or arguments that it does not take; that ends the call, not the connection.
    virtual void OnCall(std::string_view method, const std::vector<base::FreeValue>& arguments) = 0;
  };

  HubSession(TextPeer& connectedPeer, Alarms& serviceAlarms, std::string playerId, std::unique_ptr<Client> hubClient);

  void OnText(const std::string& text) override;
  std::string_view PlayerId() const override { return userId; }
  bool IsAtTable() const override { return true; }

  template <class... Arguments>
  void Call(std::string method, const Arguments&... arguments) {
    SendCall(std::move(method), {base::FreeValue(base::ParseJson(base::ToJson(arguments)))...});
  }
  void Close(const std::string& reason);

 private:
  void OnRecord(std::string_view record);
  void Greet(std::string_view record);
  void Answer(const shared::HubMessage& call);
  void SendCall(std::string method, std::vector<base::FreeValue> arguments);
  void Send(const shared::HubMessage& message);
  void PingLater();
  void WaitForSignOfLife();

  TextPeer& peer;
  Alarms& alarms;
  const std::string userId;
  std::unique_ptr<Client> client;
  int refusals = 0;
  // The start of a record whose end has not arrived yet.
  std::string unfinished;
  bool isGreeted = false;
  Alarm ping;
  Alarm silence;
};

}  // namespace service
