#pragma once

#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"

// The match hub: one WebSocket at "match" on the core-game service. The text frames hold JSON records, each ended by
// HubRecordEnd; a frame may hold several. First the client sends a HubHandshake and the service answers a
// HubHandshakeReply; then both send HubMessages.
namespace shared {

inline constexpr char HubRecordEnd = '\x1e';

struct HubHandshake {
  std::string protocol = "json";
  int version = 1;
};
BOOST_DESCRIBE_STRUCT(HubHandshake, (), (protocol, version))

// An empty record, unless refused.
struct HubHandshakeReply {
  std::optional<std::string> error;
};
BOOST_DESCRIBE_STRUCT(HubHandshakeReply, (), (error))

enum class HubMessageType { Invocation = 1, Completion = 3, Ping = 6, Close = 7 };
BOOST_DESCRIBE_ENUM(HubMessageType, Invocation, Completion, Ping, Close)

struct HubMessage {
  HubMessageType type = HubMessageType::Ping;
  // Links a completion to its invocation; none when the sender wants no completion.
  std::optional<std::string> invocationId;
  // Invocation: the method.
  std::optional<std::string> target;
  std::optional<std::vector<base::FreeValue>> arguments;
  // Completion and Close.
  std::optional<std::string> error;
};
BOOST_DESCRIBE_STRUCT(HubMessage, (), (type, invocationId, target, arguments, error))

}  // namespace shared
