#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "base/container.h"
#include "base/error.h"
#include "base/json.h"
#include "rules/messages.h"

namespace match {

class MessageMapper;

// A game's list of what to do with each message of the service:
//   mapper.BindMessageKey<DealStartedMessageValue>("DealStarted", [this](const auto& value, bool isInstant) { ... });
class IServerMessageConfig {
 public:
  virtual ~IServerMessageConfig() = default;
  virtual void BindMessageKeys(MessageMapper& mapper) = 0;
};

// Finds the command for a message by its key.
class MessageMapper final {
 public:
  void Initialize() { serverMessageConfig->BindMessageKeys(*this); }

  // A key that is bound again gets the later command.
  template <std::derived_from<rules::IGameServerMessageValue> Value, class Command>
  void BindMessageKey(const std::string& key, Command command) {
    commands[key] = [key, command = std::move(command)](const rules::IGameServerMessageValue* value, bool isInstant) {
      const auto* expected = dynamic_cast<const Value*>(value);
      if (!expected) throw base::Error("The message \"" + key + "\" came with a value that it doesn't have");
      command(*expected, isInstant);
    };
  }
  void UnbindMessageKey(const std::string& key) { commands.erase(key); }

  // Runs the command for the message in this text. Returns false when its key has no command, without reading the
  // value. Throws if the text isn't a message; exceptions of the command pass through. `isInstant`: without animations.
  bool Execute(std::string_view jsonMessage, const base::JsonProfile& profile, bool isInstant) const;

 private:
  using Command = std::function<void(const rules::IGameServerMessageValue* value, bool isInstant)>;

  base::Inject<IServerMessageConfig> serverMessageConfig;
  std::map<std::string, Command> commands;
};

}  // namespace match
