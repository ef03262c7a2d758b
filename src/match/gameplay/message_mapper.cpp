#include "match/gameplay/message_mapper.h"

namespace match {
namespace {

struct KeyOnly {
  std::string Key;
};
BOOST_DESCRIBE_STRUCT(KeyOnly, (), (Key))

}  // namespace

bool MessageMapper::Execute(std::string_view jsonMessage, const base::JsonProfile& profile, bool isInstant) const {
  const boost::json::value json = base::ParseJson(jsonMessage);
  const auto found = commands.find(base::FromJsonValue<KeyOnly>(json, profile).Key);
  if (found == commands.end()) return false;
  // A copy, since a command can rebind its own key.
  const Command command = found->second;
  const auto message = base::FromJsonValue<rules::GameServerMessage>(json, profile);
  command(message.Value.get(), isInstant);
  return true;
}

}  // namespace match
