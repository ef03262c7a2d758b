#pragma once

#include <filesystem>
#include <string>

#include "base/container.h"
#include "engine/views/view_loader.h"
#include "shared/config/identities.h"

namespace meta_ui {

// Stand in for what only a real game provides: one set of rules, at the tables of Skat.
void AddPlainGameWidgets(engine::WidgetRegistry& registry);
void InstallPlainGame(base::Container& container, const std::filesystem::path& designFolder);

// A game as tests start it: without its tables.
struct TestGame {
  shared::GameId Id = shared::GameId::Skat;
  std::string ViewFolder = "skat";
  void (*AddWidgets)(engine::WidgetRegistry& registry) = AddPlainGameWidgets;
  void (*Install)(base::Container& container, const std::filesystem::path& designFolder) = InstallPlainGame;
};

}  // namespace meta_ui
