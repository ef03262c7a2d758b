#include "games/romme/romme_game.h"

#include "games/common/feature_flags.h"
#include "games/common/home_screen_crm_service.h"
#include "games/common/install_players.h"
#include "games/common/local_notification_service.h"
#include "games/common/markets.h"
#include "games/romme/romme_tables.h"
#include "meta/inbox_deep_link_service.h"

namespace romme {
namespace {

using Flags = backend::BaseFeatureFlags;
using RommeFlags = backend::RommeFeatureFlags;
using shared::CountryCodes;
using shared::MarketIds;

void Install(base::Container& container, const std::filesystem::path& designFolder) {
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
  container.Single<games::HomeScreenCrmService, interfaces::ICrmService>();
  container.Single<games::LocalNotificationService>();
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

}  // namespace

games::Game RommeGame() {
  return {.Id = shared::GameId::Romme, .Title = "Rommé", .ViewFolder = "romme", .Install = Install};
}

}  // namespace romme
