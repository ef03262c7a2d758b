#pragma once

#include <array>

namespace rules {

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

// All that players can say to each other, in the order of the menu. The service passes on nothing else.
struct ChatLines {
  static constexpr std::array Emojis{Emoji::Cool, Emoji::Grumpy, Emoji::Party,
                                     Emoji::Sad,  Emoji::Smile,  Emoji::Twinkle};
  static constexpr std::array Texts{"CoreGame.Chat.GoodLuck",   "CoreGame.Chat.Hello", "CoreGame.Chat.Bye",
                                    "CoreGame.Chat.Nice",       "CoreGame.Chat.OhNo",  "CoreGame.Chat.ThankYou",
                                    "CoreGame.Chat.WellPlayed", "CoreGame.Chat.Sorry"};
};

}  // namespace rules
