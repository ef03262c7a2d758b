#pragma once

#include <filesystem>

#include "backend/config/config_service.h"
#include "backend/functions/meta_game_functions.h"
#include "base/container.h"
#include "foundation/ui_system.h"
#include "interfaces/player_profile.h"
#include "platform/store/device_store.h"
#include "shell/texts/localization.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

// How the stand-in answers, so that each case can be tried in an app.
struct StandInStoreSettings {
  // Connections that fail before the first that succeeds.
  int failedConnections = 0;
  double secondsToConnect = 0;
  // Instead of asking the player.
  std::optional<interfaces::PurchaseFailureReason> refusal;
};

// A payment as the store keeps it until it is confirmed.
struct KeptPayment : platform::StorePayment {
  std::string PlayerId;
};
BOOST_DESCRIBE_STRUCT(KeptPayment, (platform::StorePayment), (PlayerId))

// Takes the place of a phone's store. It asks the player, but takes no money. Like a real one, it tells the service of
// each payment, and remembers payments until they are confirmed, even if the app ends in between.
class StandInStore final : public platform::IDeviceStore, public base::Owner {
 public:
  static constexpr const char* PaymentsFile = "payments.json";

  explicit StandInStore(const std::filesystem::path& playerFolder, StandInStoreSettings storeSettings = {})
      : file(playerFolder / PaymentsFile), settings(std::move(storeSettings)) {}
  void Initialize();

  void Connect(std::vector<std::string> productIds, platform::IStoreListener& storeListener) override;
  base::Task<> AddProducts(std::vector<std::string> productIds) override;
  std::optional<interfaces::ProductMetadata> FindProduct(const std::string& productId) const override;
  void Buy(platform::StoreOrder order) override;
  void Confirm(const std::string& transactionId) override;

 private:
  base::Task<> Answer();
  // Reports payments of earlier runs again, but only to the player who paid, and only when he is signed in.
  base::Task<> ReportOpenPayments();
  // Moves the payments of a lost account to the new one that the player has started.
  void InheritPayments() const;
  void AskPlayer(platform::StoreOrder order);
  base::Task<> Pay(platform::StoreOrder order);
  // Tries again while the service can't save the payment, as on a full disk. False when it refuses it for good.
  base::Task<bool> TellService(KeptPayment payment);
  bool IsLoggedIn() const { return playerProfileService->MyPrivateProfile() != nullptr; }
  std::vector<KeptPayment> Load() const;
  void Save(const std::vector<KeptPayment>& payments) const;

  std::filesystem::path file;
  StandInStoreSettings settings;
  platform::IStoreListener* listener = nullptr;
  bool isConnected = false;
  bool hasReported = false;
  std::set<std::string> products;
  // Payments that count as closed even while the disk is full and the file can't be changed.
  std::set<std::string> confirmed;

  base::Inject<backend::ConfigService> configService;
  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<platform::ISignInClient> signIn;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<shell::L10N> l10n;
};

}  // namespace meta
