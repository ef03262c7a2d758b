#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/task.h"
#include "foundation/ui_data.h"
#include "shared/design/item.h"

namespace interfaces {

struct WelcomeGiftPopupUiData : foundation::IUiData {
  std::string PackageId;
  // Called once, when the player has the gift or can't get it now.
  std::function<void()> CompleteAction;
};

struct AppRatingPopupUiData : foundation::IUiData {
  // Called with whether the player wants to rate the app.
  std::function<void(bool)> CompleteAction;
};

// Shows a new player something for the first time: a table, the league, tournaments, the album, the rules.
struct UnlockOnboardingPopupUiData : foundation::IUiData {
  // Called when he goes on.
  std::function<void()> CompleteAction;
  // What that costs. A player who would rather not pay now can go back.
  std::optional<std::vector<shared::Item>> Price = {};
};

// Chooses what to show to a player who arrives in the lobby: a gift, a question, something new to see.
class ICrmService {
 public:
  virtual ~ICrmService() = default;
  // What the player had done before this run of the app.
  virtual void SetSessionStartStatistics(const std::map<std::string, int>& statistics) = 0;
  virtual void CountEnterHomeScreen() = 0;
  virtual void CountShopCloseWithoutPurchase() = 0;
  virtual void ResetShopCloseWithoutPurchaseCount() = 0;
  // Ends when the player is done with what he was shown.
  virtual base::Task<> TriggerEnterHomeScreen() = 0;
  // Call it when the player goes to a table: nothing more opens for him, even if an answer is still on its way.
  virtual void LeaveHomeScreen() = 0;
  virtual base::Task<> TriggerCloseShop() = 0;
  virtual int ShopCloseWithoutPurchase() const = 0;
  virtual int EnterHomeScreen() const = 0;
};

}  // namespace interfaces
