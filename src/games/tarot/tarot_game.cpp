#include "games/tarot/tarot_game.h"

#include "base/log.h"
#include "games/common/feature_flags.h"
#include "games/common/install_players.h"
#include "games/common/rule_set_service.h"
#include "games/common/table_groups.h"
#include "games/tarot/logic/install.h"
#include "games/tarot/popups/popup_widgets.h"
#include "games/tarot/table/tarot_piles_presenter.h"
#include "match/install.h"
#include "match/screen/piles_core_game_screen.h"
#include "meta/crm_service.h"
#include "meta/inbox_deep_link_service.h"
#include "shell/decks/cards_sprites_service.h"

namespace tarot {
namespace {

using Flags = backend::BaseFeatureFlags;

// Tarot has one set of rules and one deck.
class TarotRuleSetService final : public games::CountedRuleSetService {
 public:
  std::string GetDefaultRuleSetForTableGroupCategory(const std::string&) const override { return "tarot-classic"; }
  std::string GetDefaultDeckForRuleSetByMarket(const std::string&, const std::string&) const override {
    return TarotDeckNames::Classic;
  }
  std::vector<std::string> GetAvailableDecksForRulesByMarket(const std::string&, const std::string&) const override {
    return {TarotDeckNames::Classic};
  }
};

// The lobby of Tarot asks and advertises nothing, but a new player gets his gift.
class TarotCrmService final : public meta::CrmService {
  base::Task<> ShowHomeScreenPrompts() override { co_await CheckWelcomeGift(); }
};

}  // namespace

void InstallTarot(base::Container& container, const std::filesystem::path& designFolder) {
  base::LogInfo("Tarot Context Initialized");
  container.Single<backend::DefaultFeatureFlags>(games::DefaultFlags({{Flags::PlayerCountTableSelectionEnabled, true},
                                                                      {Flags::TournamentsEnabled, true},
                                                                      {Flags::StickerCollectionEnabled, true},
                                                                      {Flags::AppThemeEnabled, true},
                                                                      {Flags::MissionsEnabled, false}}));
  container.Single<TarotCrmService, interfaces::ICrmService>();
  container.Single<shell::CardAssetsCatalog>(
      shared::DesignFolder{designFolder, shared::GameId::Tarot}.Read<shell::CardAssetsCatalog>("Decks"));
  container.Single<shell::CardsSpritesService, interfaces::ICardSpritesService>();
  container.Single<shell::CardAssetLoadingStrategy, interfaces::ICardAssetLoadingStrategy>();
  InstallTarotTable(container);
  container.Single<meta::InboxDeepLinkService, interfaces::IInboxDeepLinkService>();
  container.Single<TarotRuleSetService, interfaces::IRuleSetService>();
  container.Single<games::CountedTableGroupProvider, interfaces::ITableGroupProvider>(
      &shared::SharedConfig::TarotTableGroups);
  container.Single<shared::DefaultMarketDetector, shared::IMarketDetector>();
  games::InstallPlayers(container, {designFolder, shared::GameId::Tarot}, {.Regions = shared::PlayerRegions::France()});
}

void AddTarotWidgets(engine::WidgetRegistry& registry) {
  registry.Add<match::PilesCoreGameScreenPresenter>("TarotCoreGameScreenPresenter");
  registry.Add<match::BaseCoreGamePlayerPresenter>("TarotCoreGamePlayerPresenter");
  registry.Add<TarotPilesPresenter>();
  registry.Add<TarotPileView>();
  registry.Add<TarotPileLayouterFan>();
  registry.Add<TarotCardView>();
  AddTarotPopupWidgets(registry);
}

games::Game TarotGame() {
  return {.Id = shared::GameId::Tarot,
          .ViewFolder = "tarot",
          .DefaultDeck = TarotDeckNames::Classic,
          .Tips = {"Tarot_1", "Tarot_2", "AllGames_1", "AllGames_2", "AllGames_4", "AllGames_5", "AllGames_6",
                   "AllGames_7", "AllGames_8", "AllGames_9", "AllGames_11"},
          .Install =
              [](base::Container& container, const std::filesystem::path& designFolder) {
                InstallTarot(container, designFolder);
                match::InstallMatches(container, InstallTarotMatch);
              },
          .AddWidgets = AddTarotWidgets};
}

}  // namespace tarot
