#include "shell/themes/app_theme_service.h"

#include "base/collections.h"
#include "engine/nodes/node.h"

namespace shell {

const AppThemeCatalogEntry* AppThemeService::GetActiveEntry() {
  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::AppThemeEnabled)) return nullptr;
  const base::TimePoint now = serverClock->UtcServer();
  const auto isActive = [now](const AppThemeCatalogEntry& entry) {
    return entry.StartDate < now && now < entry.EndDate;
  };
  // A theme that has begun is not cut short by another one.
  if (activeEntry && isActive(*activeEntry)) return activeEntry;
  return activeEntry = base::TryGetFirst(catalog->AppThemeSkins, isActive);
}

std::string AppThemeService::GetCurrentThemeName() {
  const auto* entry = GetActiveEntry();
  return entry ? entry->Skin.ThemeName : NoTheme;
}

std::string AppThemeService::GetTemplate(const std::string& key) {
  const auto* entry = GetActiveEntry();
  if (!entry) return "";
  const auto found = entry->Skin.ThemeContainer.find(key);
  return found == entry->Skin.ThemeContainer.end() ? "" : found->second;
}

std::string AppThemeService::GetTableDecoReference(int playerCount) {
  const auto* entry = GetActiveEntry();
  if (!entry || playerCount < 0) return "";
  const auto& views = entry->Skin.TableDecorationByPlayers;
  const auto index = static_cast<std::size_t>(playerCount);
  return index < views.size() ? views[index] : "";
}

void AppThemeService::RefreshTheme(engine::Node& root) {
  for (ThemedContent* content : root.GetAllInChildren<ThemedContent>(true)) content->RefreshThemedContent();
}

void ThemedContent::RefreshThemedContent() {
  if (key.empty() || !appThemeService) return;
  GetContainer().DestroyChildren();
  const std::string view = appThemeService->GetTemplate(key);
  if (!view.empty()) viewLoader->Build(view, GetContainer());
  OnDecorated(!view.empty());
}

}  // namespace shell
