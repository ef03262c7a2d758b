#pragma once

#include <string>

namespace interfaces {

// Seasonal decoration. A theme has views of its own for the places that can be decorated.
class IAppThemeService {
 public:
  static constexpr const char* NoTheme = "NoTheme";

  virtual ~IAppThemeService() = default;
  virtual std::string GetCurrentThemeName() = 0;
  // The view for a place; empty where the theme has none.
  virtual std::string GetTemplate(const std::string& key) = 0;
  // The view on a table for this many players; empty where the theme has none.
  virtual std::string GetTableDecoReference(int playerCount) = 0;
};

}  // namespace interfaces
