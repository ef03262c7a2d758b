#pragma once

#include <map>
#include <string>
#include <vector>

#include "backend/config/feature_flags_service.h"
#include "base/clock.h"
#include "engine/attributes.h"
#include "engine/component.h"
#include "engine/parts.h"
#include "foundation/view_loader.h"
#include "interfaces/app_themes.h"

namespace shell {

struct AppThemeSkin {
  std::string ThemeName;
  // Views by the places that they decorate.
  std::map<std::string, std::string> ThemeContainer;
  // By the number of players.
  std::vector<std::string> TableDecorationByPlayers;
};
BOOST_DESCRIBE_STRUCT(AppThemeSkin, (), (ThemeName, ThemeContainer, TableDecorationByPlayers))

struct AppThemeCatalogEntry {
  base::TimePoint StartDate = base::NoTime;
  base::TimePoint EndDate = base::NoTime;
  AppThemeSkin Skin;
};
BOOST_DESCRIBE_STRUCT(AppThemeCatalogEntry, (), (StartDate, EndDate, Skin))

// Of several themes at a time the first one counts.
struct AppThemeCatalog {
  std::vector<AppThemeCatalogEntry> AppThemeSkins;
};

class AppThemeService final : public interfaces::IAppThemeService {
 public:
  std::string GetCurrentThemeName() override;
  std::string GetTemplate(const std::string& key) override;
  std::string GetTableDecoReference(int playerCount) override;

 private:
  const AppThemeCatalogEntry* GetActiveEntry();

  const AppThemeCatalogEntry* activeEntry = nullptr;
  base::Inject<AppThemeCatalog> catalog;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<base::ServerClock> serverClock;
};

// A place that stays empty unless a theme decorates it: <AppThemeAdditiveContent key="HomeTable"/>
class AppThemeAdditiveContent final : public engine::Component {
 public:
  void RefreshThemedContent();
  void Configure(engine::Attributes& attributes);

 private:
  void OnFirstFrame() override { RefreshThemedContent(); }
  std::string key;
  base::OptionalInject<interfaces::IAppThemeService> appThemeService;
  base::Inject<foundation::IViewLoader> viewLoader;
};

// Shows its default until a theme has something else for the place.
class AppThemeExchangeContent final : public engine::Component {
 public:
  void RefreshThemedContent();
  void Configure(engine::Attributes& attributes);

 private:
  void OnFirstFrame() override { RefreshThemedContent(); }
  std::string key;
  engine::Child<engine::Node> DefaultContainer, OverwriteContainer;
  base::OptionalInject<interfaces::IAppThemeService> appThemeService;
  base::Inject<foundation::IViewLoader> viewLoader;
  BOOST_DESCRIBE_CLASS(AppThemeExchangeContent, (), (), (), (DefaultContainer, OverwriteContainer))
};

}  // namespace shell
