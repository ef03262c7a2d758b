#include "games/maumau/maumau_game.h"

#include "base/log.h"
#include "games/common/feature_flags.h"
#include "games/common/install_players.h"
#include "games/common/local_notification_service.h"
#include "games/common/markets.h"
#include "games/common/table_groups.h"
#include "games/maumau/fake_card_set_keys.h"
#include "games/maumau/logic/install.h"
#include "games/maumau/maumau_ids.h"
#include "games/maumau/maumau_onboarding_state_chart.h"
#include "games/maumau/maumau_popups.h"
#include "games/maumau/maumau_tables.h"
#include "games/maumau/screens/maumau_screens.h"
#include "match/install.h"
#include "meta/home_screen_crm_service.h"
#include "meta/inbox_deep_link_service.h"
#include "shell/decks/cards_sprites_service.h"

namespace maumau {
namespace {

using Flags = backend::BaseFeatureFlags;
using shared::CountryCodes;
using shared::MarketIds;
using shared::PlayerRegions;

}  // namespace

void InstallMauMau(base::Container& container, const std::filesystem::path& designFolder) {
  base::LogInfo("MauMau Context Initialized");
  container.Single<backend::DefaultFeatureFlags>(games::DefaultFlags({{Flags::PlayerCountTableSelectionEnabled, true},
                                                                      {Flags::TournamentsEnabled, false},
                                                                      {Flags::StickerCollectionEnabled, false},
                                                                      {Flags::AppThemeEnabled, false},
                                                                      {Flags::MissionsEnabled, false}}));
  container.Single<MauMauUiCatalog>();
  container.Single<MauMauAudioCatalog, match::CardAudioCatalog>();
  container.Single<shell::CardAssetsCatalog>(
      shared::DesignFolder{designFolder, shared::GameId::MauMau}.Read<shell::CardAssetsCatalog>("Decks"));
  container.Single<shell::CardsSpritesService, interfaces::ICardSpritesService>();
  container.Single<shell::CardAssetLoadingStrategy, interfaces::ICardAssetLoadingStrategy>();
  container.Single<MauMauFakeCardSetKeys, interfaces::IFakeCardSetKeys>();
  container.Single<meta::HomeScreenCrmService, interfaces::ICrmService>();
  container.Single<games::LocalNotificationService>();
  container.Single<meta::InboxDeepLinkService, interfaces::IInboxDeepLinkService>();
  container.Single<MauMauRuleSetService, interfaces::IRuleSetService>();
  container.Single<MauMauOnboardingStateChart, games::OnboardingStateChart>();
  container.Single<games::CountedTableGroupProvider, interfaces::ITableGroupProvider>(
      &shared::SharedConfig::MauMauTableGroups);
  container.Single<games::CountryMarketDetector, shared::IMarketDetector>(
      std::map<std::string, std::string>{{CountryCodes::DE, MarketIds::Germany},
                                         {CountryCodes::AT, MarketIds::Germany},
                                         {CountryCodes::CH, MarketIds::Germany},
                                         {CountryCodes::FR, MarketIds::France},
                                         {CountryCodes::US, MarketIds::Usa}},
      std::vector<std::string>{MarketIds::International, MarketIds::Usa, MarketIds::Germany, MarketIds::France});
  games::InstallPlayers(
      container, {designFolder, shared::GameId::MauMau},
      {.Regions = PlayerRegions::Countries(), .RegionsByMarket = {{MarketIds::Germany, PlayerRegions::Germany()}}});
}

void AddMauMauWidgets(engine::WidgetRegistry& registry) {
  registry.Add<MauMauRuleSetSelectionPopupPresenter>();
  registry.Add<MarketContent>();
  AddMauMauScreenWidgets(registry);
}

games::Game MauMauGame() {
  return {.Id = shared::GameId::MauMau,
          .ViewFolder = "maumau",
          .Tips = {"MauMau_1", "MauMau_2", "MauMau_3", "AllGames_1", "AllGames_2", "AllGames_3", "AllGames_4",
                   "AllGames_5", "AllGames_8"},
          .Install =
              [](base::Container& container, const std::filesystem::path& designFolder) {
                InstallMauMau(container, designFolder);
                match::InstallMatches(container, InstallMauMauMatch);
              },
          .AddWidgets = AddMauMauWidgets};
}

}  // namespace maumau
