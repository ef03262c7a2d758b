#pragma once

#include <functional>
#include <string>

#include "foundation/ui_data.h"

namespace interfaces {

// The two pages that explain the VIP ranks and the leagues. The numbers are those of their tabs.
enum class InfoPage { HowItWorks, Rewards };

struct VipInfoScreenUiData : foundation::IUiData {
  InfoPage Page = InfoPage::HowItWorks;
};

// The rules of the game.
struct GameRulesPopupUiData : foundation::IUiData {
  // Instead of the dimmed screen.
  bool ShowSolidBackground = false;
  std::function<void()> RulesClosedAction;
  // The rule set to explain; the current one where it is empty.
  std::string GameVariant;
};

struct LeagueInfoPopupUiData : foundation::IUiData {
  InfoPage Page = InfoPage::HowItWorks;
  std::string LeagueId;
};

}  // namespace interfaces
