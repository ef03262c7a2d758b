#include "games/skat/skat_game.h"

#include "base/log.h"
#include "games/common/feature_flags.h"
#include "games/common/install_players.h"
#include "games/common/local_notification_service.h"
#include "games/skat/cent_skat_popup.h"
#include "games/skat/logic/install.h"
#include "games/skat/screens/skat_screens.h"
#include "games/skat/skat_crm_service.h"
#include "games/skat/skat_decks.h"
#include "games/skat/skat_ids.h"
#include "games/skat/skat_onboarding_state_chart.h"
#include "games/skat/skat_popups.h"
#include "games/skat/skat_tables.h"
#include "games/skat/table/skat_table_widgets.h"
#include "match/install.h"
#include "shell/decks/cards_sprites_service.h"

namespace skat {
namespace {

using Flags = backend::BaseFeatureFlags;

}  // namespace

void InstallSkat(base::Container& container, const std::filesystem::path& designFolder) {
  base::LogInfo("Skat Main Context Initialized");
  container.Single<backend::DefaultFeatureFlags>(
      games::DefaultFlags({{backend::SkatFeatureFlags::RoundEndDisplayFullCalculation, false},
                           {Flags::PlayerCountTableSelectionEnabled, false},
                           {Flags::TournamentsEnabled, true},
                           {Flags::StickerCollectionEnabled, true},
                           {Flags::AppThemeEnabled, true}}));
  container.Single<SkatUiCatalog>();
  container.Single<SkatAudioCatalog, match::CardAudioCatalog>();
  container.Single<shell::CardAssetsCatalog>(
      shared::DesignFolder{designFolder, shared::GameId::Skat}.Read<shell::CardAssetsCatalog>("Decks"));
  container.Single<shell::CardsSpritesService, interfaces::ICardSpritesService>(SkatDeckNames::MigrateCardName);
  container.Single<SkatCardAssetLoadingStrategy, interfaces::ICardAssetLoadingStrategy>();
  container.Single<CentSkatService>();
  container.Single<SkatCrmService, interfaces::ICrmService>();
  container.Single<games::LocalNotificationService>();
  container.Single<SkatInboxDeepLinkService, interfaces::IInboxDeepLinkService>();
  container.Single<SkatRuleSetService, interfaces::IRuleSetService>();
  container.Single<SkatTableGroupProvider, interfaces::ITableGroupProvider>();
  container.Single<SkatOnboardingStateChart, games::OnboardingStateChart>();
  container.Single<shared::DefaultMarketDetector, shared::IMarketDetector>();
  games::InstallPlayers(container, {designFolder, shared::GameId::Skat},
                        {.Regions = shared::PlayerRegions::Germany(), .FemaleRate = 15});
}

void AddSkatWidgets(engine::WidgetRegistry& registry) {
  registry.Add<SkatRuleSetSelectionPopupPresenter>();
  registry.Add<SkatCardStyleSelectionPopupPresenter>();
  registry.Add<CentSkatButtonWidget>();
  registry.Add<SkatHomeScreenTileCentSkat>();
  registry.Add<CentSkatTableSelectionPopupPresenter>();
  registry.Add<CentSkatTableSelectionPopupRewardItem>();
  registry.Add<CentSkatTableSelectionPopupSliderStep>();
  AddSkatTableWidgets(registry);
  AddSkatScreenWidgets(registry);
}

games::Game SkatGame() {
  return {.Id = shared::GameId::Skat,
          .ViewFolder = "skat",
          .Tips = {"Skat_1",     "Skat_2",     "Skat_3",      "Skat_4",      "Skat_5",     "Skat_6",
                   "Skat_7",     "Skat_8",     "Skat_9",      "Skat_10",     "Skat_11",    "Skat_12",
                   "Skat_13",    "Skat_14",    "Skat_15",     "Skat_16",     "Skat_17",    "AllGames_1",
                   "AllGames_2", "AllGames_3", "AllGames_4",  "AllGames_5",  "AllGames_6", "AllGames_7",
                   "AllGames_8", "AllGames_9", "AllGames_10", "AllGames_11", "AllGames_12"},
          .Install =
              [](base::Container& container, const std::filesystem::path& designFolder) {
                InstallSkat(container, designFolder);
                match::InstallMatches(container, InstallSkatMatch);
              },
          .AddWidgets = AddSkatWidgets,
          .RefusesPerformanceTests = true};
}

}  // namespace skat
