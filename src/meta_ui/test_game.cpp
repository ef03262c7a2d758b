#include "meta_ui/test_game.h"

#include "backend/config/feature_flags_service.h"
#include "meta/home_screen_crm_service.h"
#include "meta/inbox_deep_link_service.h"
#include "meta/player_avatar_service.h"
#include "meta/tables_service.h"
#include "shared/design/design_folder.h"
#include "shared/design/player_avatars.h"
#include "shell/decks/cards_sprites_service.h"

namespace meta_ui {
namespace {

class OneRuleSet final : public interfaces::IRuleSetService {
 public:
  std::string GetCurrentRuleSet(const std::string&, const std::string&) const override { return Rules; }
  void SetRuleSet(const std::string&, const std::string&) override {}
  int GetDefaultPlayerCount(const std::string&) const override { return Players; }
  int GetCurrentPlayerCount(const std::string&) const override { return Players; }
  int GetCurrentPlayerCount(const std::string&, int) const override { return Players; }
  void SetPlayerCount(const std::string&, int) override {}
  std::string GetDefaultRuleSetForTableGroupCategory(const std::string&) const override { return Rules; }
  std::string GetDefaultDeckForRuleSetByMarket(const std::string&, const std::string&) const override { return Deck; }
  std::vector<std::string> GetAvailableDecksForRulesByMarket(const std::string&, const std::string&) const override {
    return {Deck};
  }
  std::string GetRulesetByFeatureFlag() const override { return ""; }
  std::optional<std::string> TryGetRulesetOption(const std::string&) const override { return {}; }

 private:
  static constexpr int Players = 3;
  static constexpr const char* Rules = "skat-turnier";
  static constexpr const char* Deck = "Classic";
};

class DesignedTables final : public meta::ATableGroupProvider {
 public:
  using ATableGroupProvider::GetTableGroupIdByCategoryId;
  std::vector<const shared::ITableGroupDefinition*> GetAllTableGroupDefinitions() const override {
    std::vector<const shared::ITableGroupDefinition*> groups;
    for (const auto& group : configService->Values().SkatTableGroups()) groups.push_back(&group);
    return groups;
  }
  std::string GetDefaultTableGroupCategoryId() const override { return shared::TableGroupCategoryIds::FixedEntry; }
  std::string GetTableGroupIdByCategoryId(const std::string& categoryId, int) const override {
    return categoryId == shared::TableGroupCategoryIds::FixedEntry ? shared::TableGroupIds::FixedEntryTurnierSkat
                                                                   : categoryId;
  }
};

class GermanRegions final : public shared::IPlayerRegionProvider {
 public:
  std::vector<std::string> GetRegionsByMarket(const std::string&) const override {
    return shared::PlayerRegions::Germany();
  }
};

// A lobby button for tables that this game lacks.
class IdleButton final : public engine::Component {};

}  // namespace

void AddPlainGameWidgets(engine::WidgetRegistry& registry) {
  for (const char* name : {"CentSkatButtonWidget", "SkatHomeScreenTileCentSkat"}) registry.Add<IdleButton>(name);
}

void InstallPlainGame(base::Container& container, const std::filesystem::path& designFolder) {
  using Flags = backend::BaseFeatureFlags;
  const shared::DesignFolder design{designFolder, shared::GameId::Skat};
  container.Single<backend::DefaultFeatureFlags>(
      backend::DefaultFeatureFlags{{{shared::DebugFeatureFlags::IsOnboardingEnabled, true},
                                    {Flags::EnableRateMeFlow, true},
                                    {Flags::VipSystemEnabled, true},
                                    {Flags::FacebookEnabled, true},
                                    {Flags::TournamentsEnabled, true},
                                    {Flags::StickerCollectionEnabled, true}}});
  container.Single<shell::CardAssetsCatalog>(design.Read<shell::CardAssetsCatalog>("Decks"));
  container.Single<shell::CardsSpritesService, interfaces::ICardSpritesService>();
  container.Single<meta::HomeScreenCrmService, interfaces::ICrmService>();
  container.Single<meta::InboxDeepLinkService, interfaces::IInboxDeepLinkService>();
  container.Single<OneRuleSet, interfaces::IRuleSetService>();
  container.Single<DesignedTables, interfaces::ITableGroupProvider>();
  container.Single<shared::DefaultMarketDetector, shared::IMarketDetector>();
  container.Single<shared::PlayerAvatars, shared::IPlayerAvatars>(design.Game());
  container.Single<GermanRegions, shared::IPlayerRegionProvider>();
  container.Single<meta::FakePlayerNameProvider, interfaces::IFakePlayerNameProvider>(
      design.Read<std::vector<meta::FakePlayerNameCollection>>("PlayerNames"), 50, 0);
}

}  // namespace meta_ui
