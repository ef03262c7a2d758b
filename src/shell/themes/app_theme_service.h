#pragma once

#include <map>
#include <string>
#include <vector>

#include "backend/config/feature_flags_service.h"
#include "base/clock.h"
#include "engine/nodes/component.h"
#include "engine/views/attributes.h"
#include "engine/views/parts.h"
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

// When several themes could start, the first one does.
struct AppThemeCatalog {
  std::vector<AppThemeCatalogEntry> AppThemeSkins;
};

class AppThemeService final : public interfaces::IAppThemeService {
 public:
  std::string GetCurrentThemeName() override;
  std::string GetTemplate(const std::string& key) override;
  std::string GetTableDecoReference(int playerCount) override;
  // Views that are already built keep their decoration until this is called.
  static void RefreshTheme(engine::Node& root);

 private:
  const AppThemeCatalogEntry* GetActiveEntry();

  const AppThemeCatalogEntry* activeEntry = nullptr;
  base::Inject<AppThemeCatalog> catalog;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<base::ServerClock> serverClock;
};

// A place that a theme may decorate, by its key: <AppThemeAdditiveContent key="HomeTable"/>
class ThemedContent : public engine::Component {
 public:
  void RefreshThemedContent();
  void Configure(engine::Attributes& attributes) { key = attributes.Text("key"); }

 protected:
  // Where the theme's view goes.
  virtual engine::Node& GetContainer() = 0;
  virtual void OnDecorated(bool) {}

 private:
  void OnFirstFrame() override { RefreshThemedContent(); }
  std::string key;
  base::OptionalInject<interfaces::IAppThemeService> appThemeService;
  base::Inject<foundation::IViewLoader> viewLoader;
};

// Stays empty without a theme.
class AppThemeAdditiveContent final : public ThemedContent {
  engine::Node& GetContainer() override { return GetNode(); }
};

// Shows its default until a theme has something else.
class AppThemeExchangeContent final : public ThemedContent {
  engine::Node& GetContainer() override { return *OverwriteContainer; }
  void OnDecorated(bool isDecorated) override { DefaultContainer->SetActive(!isDecorated); }

  engine::Child<engine::Node> DefaultContainer, OverwriteContainer;
  BOOST_DESCRIBE_CLASS(AppThemeExchangeContent, (), (), (), (DefaultContainer, OverwriteContainer))
};

}  // namespace shell
