#include "service/hub/hub_session.h"

#include "base/log.h"
#include "rules/core_game.h"

namespace service {
namespace {

using Times = rules::CoreGameConstants::Server;
constexpr std::size_t MaxRecord = 1 << 20;
// Enough to see what is wrong with an app. More would let a malicious one fill the disk.
constexpr int MaxLoggedRefusals = 5;
constexpr std::size_t MaxLoggedReason = 200;
constexpr base::JsonProfile Profile{.writeNulls = false};

}  // namespace

HubSession::HubSession(TextPeer& connectedPeer, Alarms& serviceAlarms, std::string playerId,
                       std::unique_ptr<Client> hubClient)
    : peer(connectedPeer), alarms(serviceAlarms), userId(std::move(playerId)), client(std::move(hubClient)) {
  silence = alarms.After(Times::HandshakeTimeout, [this] { peer.Close("No handshake"); });
}

void HubSession::OnText(const std::string& text) {
  unfinished += text;
  std::size_t start = 0;
  for (std::size_t end; (end = unfinished.find(shared::HubRecordEnd, start)) != std::string::npos; start = end + 1)
    OnRecord(std::string_view(unfinished).substr(start, end - start));
  unfinished.erase(0, start);
  if (unfinished.size() > MaxRecord) Close("The record is too long");
}

void HubSession::OnRecord(std::string_view record) {
  try {
    if (!isGreeted) return Greet(record);
    WaitForSignOfLife();
    const auto message = base::FromJson<shared::HubMessage>(record);
    if (message.type == shared::HubMessageType::Invocation) Answer(message);
    if (message.type == shared::HubMessageType::Close) peer.Close("");
  } catch (const base::JsonError& error) {
    Close(error.what());
  }
}

void HubSession::Greet(std::string_view record) {
  const auto handshake = base::FromJson<shared::HubHandshake>(record);
  shared::HubHandshakeReply reply;
  const bool isKnown = handshake.protocol == "json" && handshake.version == 1;
  if (!isKnown) reply.error = "The protocol \"" + handshake.protocol.substr(0, 20) + "\" is not known here";
  peer.Send(base::ToJson(reply, Profile) + shared::HubRecordEnd);
  if (!isKnown) return peer.Close("");
  isGreeted = true;
  WaitForSignOfLife();
  PingLater();
  client->OnConnected(*this);
}

void HubSession::Answer(const shared::HubMessage& call) {
  shared::HubMessage completion{.type = shared::HubMessageType::Completion, .invocationId = call.invocationId};
  try {
    client->OnCall(call.target.value_or(""), call.arguments.value_or(std::vector<base::FreeValue>{}));
  } catch (const std::exception& error) {
    if (++refusals <= MaxLoggedRefusals)
      base::LogWarning("Hub call \"{}\": {}", call.target.value_or("").substr(0, 40),
                       std::string_view(error.what()).substr(0, MaxLoggedReason));
    completion.error = error.what();
  }
  if (call.invocationId) Send(completion);
}

void HubSession::SendCall(std::string method, std::vector<base::FreeValue> arguments) {
  Send({.type = shared::HubMessageType::Invocation, .target = std::move(method), .arguments = std::move(arguments)});
}

void HubSession::Send(const shared::HubMessage& message) {
  peer.Send(base::ToJson(message, Profile) + shared::HubRecordEnd);
}

void HubSession::Close(const std::string& reason) {
  Send({.type = shared::HubMessageType::Close, .error = reason});
  peer.Close(reason);
}

void HubSession::PingLater() {
  ping = alarms.After(Times::KeepAliveInterval, [this] {
    Send({.type = shared::HubMessageType::Ping});
    PingLater();
  });
}

void HubSession::WaitForSignOfLife() {
  silence = alarms.After(Times::ClientTimeoutInterval, [this] { peer.Close("The client is silent"); });
}

}  // namespace service
