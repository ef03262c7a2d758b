#pragma once

#include <string>
#include <utility>
#include <vector>

#include "base/container.h"
#include "foundation/message_bus.h"

namespace match {

// The two kinds of chat lines.
struct MatchChatContext {
  static constexpr const char* Text = "Text";
  static constexpr const char* Emoji = "Emoji";
};

struct Emoji {
  static constexpr const char* Cool = "Emoji_Cool";
  static constexpr const char* Grumpy = "Emoji_Grumpy";
  static constexpr const char* Party = "Emoji_Party";
  static constexpr const char* Sad = "Emoji_Sad";
  static constexpr const char* Smile = "Emoji_Smile";
  static constexpr const char* Twinkle = "Emoji_Twinkle";
};

// The lines that players can say to each other, and which of them they may say now.
class MatchChatModel final {
 public:
  // Key and whether it may be sent, in the order of the menu.
  using Lines = std::vector<std::pair<std::string, bool>>;

  Lines ChatEmojisEnabled{{Emoji::Cool, true}, {Emoji::Grumpy, true}, {Emoji::Party, true},
                          {Emoji::Sad, true},  {Emoji::Smile, true},  {Emoji::Twinkle, true}};
  Lines ChatTextsEnabled{{"CoreGame.Chat.GoodLuck", true},   {"CoreGame.Chat.Hello", true},
                         {"CoreGame.Chat.Bye", true},        {"CoreGame.Chat.Nice", true},
                         {"CoreGame.Chat.OhNo", true},       {"CoreGame.Chat.ThankYou", true},
                         {"CoreGame.Chat.WellPlayed", true}, {"CoreGame.Chat.Sorry", true}};
  bool ChatEnabled = false;

  void SetChatEnabled(bool newValue);
  bool MaySay(const std::string& key) const;

 private:
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace match
