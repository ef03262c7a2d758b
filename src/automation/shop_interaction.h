#pragma once

#include "automation/scenario.h"
#include "shared/config/markets.h"

namespace automation {

// Buys chips as a player does: looks around, changes his mind once, pays, and checks that he got what the tile said.
class ShopInteractionTest final : public ITestScenario {
 public:
  // The game, by the name of its scene. The flags switch its onboarding off, which would come before the shop.
  explicit ShopInteractionTest(std::string gameQuery,
                               std::map<std::string, bool> gameFlags = {{shared::DebugFeatureFlags::IsOnboardingEnabled,
                                                                         false}})
      : query(std::move(gameQuery)), flags(std::move(gameFlags)) {}

  base::Task<> Run(RunTimeTester& tester) override;

 private:
  struct Amounts {
    std::string Chips, VipPoints;
  };

  base::Task<> TestShopInteraction(RunTimeTester& tester);
  base::Task<> OpenShopInBothWays(RunTimeTester& tester);
  base::Task<> ReadExplanations(RunTimeTester& tester);
  base::Task<> ReadBonus(RunTimeTester& tester);
  base::Task<> ScrollToHighestOffer(RunTimeTester& tester);
  base::Task<Amounts> ReadHighestOffer(RunTimeTester& tester);
  // Starts the purchase, up to the store's question.
  base::Task<> TapHighestOffer(RunTimeTester& tester);
  base::Task<> CancelPurchase(RunTimeTester& tester);
  base::Task<Amounts> Buy(RunTimeTester& tester, Amounts expected);
  // The name of the new rank's icon; empty when the purchase brought none.
  base::Task<std::string> CelebrateRank(RunTimeTester& tester);
  base::Task<int> CountCoins(RunTimeTester& tester);
  base::Task<> CheckBonus(RunTimeTester& tester, std::string rankIcon);

  const std::string query;
  const std::map<std::string, bool> flags;
};

}  // namespace automation
