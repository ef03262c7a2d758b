#pragma once

#include <string>

#include "foundation/ui_data.h"

namespace interfaces {

// The two pages that explain the VIP ranks and the leagues. The numbers are those of their tabs.
enum class InfoPage { HowItWorks, Rewards };

struct VipInfoScreenUiData : foundation::IUiData {
  InfoPage Page = InfoPage::HowItWorks;
};

struct LeagueInfoPopupUiData : foundation::IUiData {
  InfoPage Page = InfoPage::HowItWorks;
  std::string LeagueId;
};

}  // namespace interfaces
