#pragma once

#include "backend/config/feature_flags_service.h"
#include "backend/firebase/firebase_service.h"
#include "foundation/view_sequence.h"
#include "interfaces/ads.h"
#include "interfaces/competitions.h"
#include "interfaces/crm.h"
#include "interfaces/game_config.h"
#include "interfaces/inventory.h"
#include "interfaces/leagues.h"
#include "interfaces/player_profile.h"
#include "interfaces/sticker_collection.h"
#include "interfaces/tables.h"
#include "interfaces/user_prefs.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

// What an app can show to a player who arrives in the lobby. A game derives from it to choose what, and in which order.
class CrmService : public interfaces::ICrmService, public base::Owner {
 public:
  void SetSessionStartStatistics(const std::map<std::string, int>& statistics) override;
  void CountEnterHomeScreen() override { ++enterHomeScreen; }
  void CountShopCloseWithoutPurchase() override { ++shopCloseWithoutPurchase; }
  void ResetShopCloseWithoutPurchaseCount() override { shopCloseWithoutPurchase = 0; }
  int ShopCloseWithoutPurchase() const override { return shopCloseWithoutPurchase; }
  int EnterHomeScreen() const override { return enterHomeScreen; }
  // An error ends the prompts, but never keeps the player out of the lobby.
  base::Task<> TriggerEnterHomeScreen() final;
  void LeaveHomeScreen() final;
  base::Task<> TriggerCloseShop() override { return base::Task<>::Done(); }

  // Each ends when the player is done with what it shows, and returns false if there was nothing to show.
  base::Task<bool> CheckRateMe();
  base::Task<bool> CheckPersonalizedAdConsent();
  base::Task<bool> CheckWelcomeGift();
  base::Task<bool> CheckForceEnterPlayerName();
  base::Task<bool> CheckFirstTableOnboarding(shared::TicketData ticketData);
  base::Task<bool> CheckLeagueOnboarding();
  base::Task<bool> CheckTournamentOnboarding();
  base::Task<bool> CheckCollectionsOnboarding();

 protected:
  static constexpr const char* UiReferrer = "Onboarding";
  // Players of a higher level already know the lobby.
  static constexpr int MaxOnboardingLevel = 10;

  virtual base::Task<> ShowHomeScreenPrompts() = 0;

  // False for a view that the app doesn't have.
  bool IsNew(const char* seenKey, const foundation::UiViewDefinition& popup) const;
  // Returns whether the player goes on to the new feature. If he does, he isn't told of it again.
  base::Task<bool> Introduce(const char* seenKey, const foundation::UiViewDefinition& popup,
                             std::optional<std::vector<shared::Item>> price = {});
  const shared::PublicProfile& Profile() const { return *playerProfileService->MyPublicProfile(); }

  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::ITableGroupProvider> tableGroupProvider;
  base::Inject<interfaces::IRuleSetService> ruleSetService;

 private:
  int GetSessionStartStatistic(const std::string& name) const;
  int CountSinceStart(const char* statistic) const;
  bool MayAskForRating() const;
  // Whether the player has finished a match at a table that costs something.
  base::Task<bool> HasPlayedForStake() const;
  // Ends when the view has closed and its callback has run.
  base::Task<> WaitUntilClosed(const foundation::UiViewDefinition& view);

  std::map<std::string, int> sessionStartStatistics;
  int shopCloseWithoutPurchase = 0;
  int enterHomeScreen = 0;
  // Not saved, so the next start asks again.
  bool wantsFirstTableLater = false;

  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<interfaces::IUserPrefsService> userPrefsService;
  base::Inject<interfaces::AdMobIntegrationSettings> adSettings;
  base::Inject<interfaces::IAdMobIntegrationService> adMobIntegrationService;
  base::Inject<interfaces::IInventoryService> inventoryService;
  base::Inject<interfaces::ITablesService> tablesService;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<engine::ViewLoader> views;
};

}  // namespace meta
