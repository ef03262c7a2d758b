#include "match/connection/test_hub.h"

namespace match {

std::unique_ptr<platform::IWebSocket> ScriptedHub::Connect(platform::WebSocketRequest request,
                                                           platform::WebSocketEvents socketEvents) {
  requests.push_back(std::move(request));
  events = std::move(socketEvents);
  isOpen = false;
  Later([this] {
    if (isReachable && requests.back().ConnectTimeout >= slowness) return Accept();
    Hang("Refused", refusal);
  });
  return std::make_unique<Socket>(*this);
}

void ScriptedHub::SayText(std::string record) {
  Later([this, record = std::move(record)] {
    if (isOpen && !isSilent && events.OnMessage) events.OnMessage(record + shared::HubRecordEnd);
  });
}

void ScriptedHub::Hang(const std::string& reason, int status) {
  isOpen = false;
  const auto onClosed = std::exchange(events, {}).OnClosed;
  if (onClosed) onClosed(reason, status);
}

void ScriptedHub::Accept() {
  isOpen = true;
  if (events.OnOpened) events.OnOpened();
}

void ScriptedHub::Hear(std::string_view text) {
  text.remove_suffix(1);
  if (text.find("\"protocol\"") != std::string_view::npos) return SayText("{}");
  const auto message = base::FromJson<shared::HubMessage>(text);
  if (message.type == shared::HubMessageType::Close) told.push_back("Close");
  if (message.type != shared::HubMessageType::Invocation) return;
  std::string line = *message.target;
  for (const auto& argument : *message.arguments) line += ' ' + base::ToJson(argument);
  told.push_back(std::move(line));
  Say({.type = shared::HubMessageType::Completion, .invocationId = message.invocationId});
}

void ScriptedHub::Socket::Send(std::string message) {
  hub.Hear(message);
}

base::Task<> NotedHub::Send(std::string method, std::vector<base::FreeValue> arguments) {
  for (const auto& argument : arguments) method += ' ' + base::ToJson(argument);
  told.push_back(std::move(method));
  return base::Task<>::Done();
}

base::Task<> NotedHub::Close() {
  told.push_back("Close");
  return base::Task<>::Done();
}

}  // namespace match
