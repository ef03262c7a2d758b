#include "games/romme/romme_game.h"

#include "base/log.h"
#include "games/common/feature_flags.h"
#include "games/common/install_players.h"
#include "games/common/local_notification_service.h"
#include "games/common/markets.h"
#include "games/romme/fake_card_set_keys.h"
#include "games/romme/logic/install.h"
#include "games/romme/romme_onboarding_state_chart.h"
#include "games/romme/romme_tables.h"
#include "games/romme/screens/romme_screens.h"
#include "games/romme/table/romme_table_widgets.h"
#include "match/install.h"
#include "meta/home_screen_crm_service.h"
#include "meta/inbox_deep_link_service.h"
#include "shell/decks/cards_sprites_service.h"

namespace romme {
namespace {

using Flags = backend::BaseFeatureFlags;
using RommeFlags = backend::RommeFeatureFlags;
using shared::CountryCodes;
using shared::MarketIds;

}  // namespace

void InstallRomme(base::Container& container, const std::filesystem::path& designFolder) {
  base::LogInfo("Romme Main Context Initialized");
  container.Single<backend::DefaultFeatureFlags>(games::DefaultFlags({{RommeFlags::CasualRuleset, false},
                                                                      {RommeFlags::ClassicRuleset, true},
                                                                      {RommeFlags::Ftue, true},
                                                                      {RommeFlags::ExtendedFtue, true},
                                                                      {RommeFlags::LowCommissionTableGroup, false},
                                                                      {Flags::PlayerCountTableSelectionEnabled, false},
                                                                      {Flags::TournamentsEnabled, true},
                                                                      {Flags::StickerCollectionEnabled, true},
                                                                      {Flags::AppThemeEnabled, true},
                                                                      {Flags::MissionsEnabled, false}}));
  container.Single<meta::HomeScreenCrmService, interfaces::ICrmService>();
  container.Single<games::LocalNotificationService>();
  container.Single<shell::CardAssetsCatalog>(
      shared::DesignFolder{designFolder, shared::GameId::Romme}.Read<shell::CardAssetsCatalog>("Decks"));
  container.Single<shell::CardsSpritesService, interfaces::ICardSpritesService>();
  container.Single<shell::CardAssetLoadingStrategy, interfaces::ICardAssetLoadingStrategy>();
  container.Single<RommeFakeCardSetKeys, interfaces::IFakeCardSetKeys>();
  container.Single<RommeOnboardingStateChart, games::OnboardingStateChart>();
  InstallRommeTable(container);
  container.Single<meta::InboxDeepLinkService, interfaces::IInboxDeepLinkService>();
  container.Single<RommeRuleSetService, interfaces::IRuleSetService>();
  container.Single<RommeTableGroupProvider, interfaces::ITableGroupProvider>();
  container.Single<games::CountryMarketDetector, shared::IMarketDetector>(
      std::map<std::string, std::string>{{CountryCodes::DE, MarketIds::Germany},
                                         {CountryCodes::AT, MarketIds::Germany},
                                         {CountryCodes::CH, MarketIds::Germany},
                                         {CountryCodes::FR, MarketIds::France},
                                         {CountryCodes::IT, MarketIds::Italy}},
      std::vector<std::string>{MarketIds::International, MarketIds::Germany, MarketIds::France});
  games::InstallPlayers(container, {designFolder, shared::GameId::Romme},
                        {.Regions = shared::PlayerRegions::Countries()});
}

void AddRommeWidgets(engine::WidgetRegistry& registry) {
  AddRommeTableWidgets(registry);
  AddRommeScreenWidgets(registry);
}

games::Game RommeGame() {
  return {.Id = shared::GameId::Romme,
          .ViewFolder = "romme",
          .DefaultDeck = "ModernEnlarged",
          .Tips = {"Rummy_1",    "Rummy_2",    "Rummy_3",     "Rummy_4",     "Rummy_5",    "Rummy_6",
                   "Rummy_7",    "Rummy_8",    "Rummy_9",     "Rummy_10",    "Rummy_11",   "AllGames_1",
                   "AllGames_2", "AllGames_3", "AllGames_4",  "AllGames_5",  "AllGames_6", "AllGames_7",
                   "AllGames_8", "AllGames_9", "AllGames_10", "AllGames_11", "AllGames_12"},
          .Install =
              [](base::Container& container, const std::filesystem::path& designFolder) {
                InstallRomme(container, designFolder);
                match::InstallMatches(container, InstallRommeMatch);
              },
          .AddWidgets = AddRommeWidgets,
          .RefusesPerformanceTests = true};
}

}  // namespace romme
