#pragma once

#include <functional>
#include <string>

#include "foundation/ui_data.h"

namespace match {

// What the rules of every game are opened with.
struct GameRulesPopupUiData : foundation::IUiData {
  bool ShowSolidBackground = false;
  std::function<void()> RulesClosedAction;
  // The rule set to explain.
  std::string GameVariant;
};

}  // namespace match
