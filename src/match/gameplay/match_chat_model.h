#pragma once

#include <span>
#include <string>
#include <utility>
#include <vector>

#include "base/container.h"
#include "foundation/message_bus.h"
#include "rules/chat.h"

namespace match {

using rules::Emoji;
using rules::MatchChatContext;

// The lines that players can say to each other, and which of them they may say now.
class MatchChatModel final {
 public:
  // Key and whether it may be sent, in the order of the menu.
  using Lines = std::vector<std::pair<std::string, bool>>;

  Lines ChatEmojisEnabled = AllOf(rules::ChatLines::Emojis);
  Lines ChatTextsEnabled = AllOf(rules::ChatLines::Texts);
  bool ChatEnabled = false;

  void SetChatEnabled(bool newValue);
  bool MaySay(const std::string& key) const;

 private:
  static Lines AllOf(std::span<const char* const> keys);

  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace match
