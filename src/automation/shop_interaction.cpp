#include "automation/shop_interaction.h"

#include "automation/hierarchy.h"
#include "automation/readers.h"
#include "automation/shared_steps.h"
#include "automation/views.h"
#include "engine/widgets/scroll_view.h"
#include "meta_ui/home/home_screen.h"
#include "meta_ui/shop/purchase_popups.h"
#include "meta_ui/shop/shop_screen.h"
#include "meta_ui/vip/vip_screens.h"

namespace automation {

using namespace std::chrono_literals;
using meta_ui::EcoScaleBenefitWidget;
using meta_ui::ShopPackageView;

namespace {

// The chips are sorted by price.
bool IsHighestOffer(const ShopPackageView& tile) {
  return IsRegularShopItem(tile) && IsLastSibling(tile);
}

}  // namespace

base::Task<> ShopInteractionTest::Run(RunTimeTester& tester) {
  tester.SetMockFeatureFlags(flags);
  const auto budget = tester.Timeout(5min);
  co_await WaitLoadingToFinish(tester, query);
  co_await CompleteLogin(tester, query);
  // The gift comes with the lobby, however long that takes to load.
  co_await WaitForView(tester, query, "HomeScreen");
  co_await ClickOptionalPopupButton(tester, query, "WelcomeGiftPopup");
  co_await TestShopInteraction(tester);
}

base::Task<> ShopInteractionTest::TestShopInteraction(RunTimeTester& tester) {
  co_await OpenShopInBothWays(tester);
  tester.Log("Store the current amount of coin in possession for later comparison");
  const int initialCoins = co_await CountCoins(tester);
  co_await ReadExplanations(tester);
  tester.Log("Remove possible interstitial offers");
  co_await ClickOptionalPopupButton(tester, query, "OfferInterstitialPopup");

  co_await ScrollToHighestOffer(tester);
  const Amounts expected = co_await ReadHighestOffer(tester);
  co_await CancelPurchase(tester);
  const Amounts gained = co_await Buy(tester, expected);
  const std::string newRank = co_await CelebrateRank(tester);

  tester.Log("Check if shop screen is active");
  co_await WaitForView(tester, query, "ShopScreen");
  tester.Log("Get number of current coins");
  const int currentCoins = co_await CountCoins(tester);
  tester.Log("Check that the number of current coins is the same as was in the offer");
  Assert(currentCoins, initialCoins + ExtractValueFromString(gained.Chips));
  co_await CheckBonus(tester, newRank);
}

base::Task<> ShopInteractionTest::OpenShopInBothWays(RunTimeTester& tester) {
  tester.Log("Wait for the main screen");
  co_await WaitForView(tester, query, "HomeScreen");
  tester.Log(
      "Get shop button and click (there is a regular button and an offer button. check which one is active "
      "depending on if there are offers)");
  const auto shopButton = co_await tester.GetComponentAsync<meta_ui::MainShopButtonWidget>(query);
  const bool offerActive = FindButton(*shopButton, "OfferButton") != nullptr;
  tester.Log(offerActive ? "Offers active, clicking offer button" : "Offers inactive, clicking normal button");
  co_await ClickButton(tester, FindButton(*shopButton, offerActive ? "OfferButton" : "NormalButton"));
  tester.Log("Check if shop screen is active");
  co_await WaitForView(tester, query, "ShopScreen");
  tester.Log("Go back from shop via the home button");
  co_await ClickInView(tester, query, "ShopScreen", "HeaderBarNavigationPresenter/HomeButton");
  tester.Log("Open the shop via the plus at the amount of coins");
  co_await ClickButton<meta_ui::CurrencyBoxWidget>(tester, query, "Button");
  tester.Log("Check if shop screen is active");
  co_await WaitForView(tester, query, "ShopScreen");
}

base::Task<int> ShopInteractionTest::CountCoins(RunTimeTester& tester) {
  const auto shop = co_await tester.GetComponentAsync<meta_ui::ShopScreenPresenter>(query);
  co_return ExtractValueFromString(co_await GetCoinsValue(tester, query, shop.Get()));
}

base::Task<> ShopInteractionTest::ReadExplanations(RunTimeTester& tester) {
  tester.Log("Tap at the i next to the title and check if an info windows opens");
  co_await ClickInView(tester, query, "ShopScreen", "HeaderBarNavigationPresenter/InfoButton", 1s);
  tester.Log("Check if shop info screen is active");
  co_await WaitForView(tester, query, "ShopInfoPopup");
  tester.Log("close info window");
  co_await ClickInView(tester, query, "ShopInfoPopup", "CloseButton", 1s);
  tester.Log("Tap at the VIP icon (Eco Scale) ");
  co_await ClickButton<EcoScaleBenefitWidget>(tester, query, "Button");
  tester.Log("Check if the vip explanation windows opens");
  co_await WaitForView(tester, query, "VipInfoScreen");
  tester.Log("Close it again");
  co_await ClickInView(tester, query, "VipInfoScreen", "CloseButton", 1s);
  tester.Log("Get your current VIP bonus (should be 0)");
  co_await ReadBonus(tester);
}

base::Task<> ShopInteractionTest::ReadBonus(RunTimeTester& tester) {
  const auto bonus = co_await tester.GetComponentAsync<EcoScaleBenefitWidget>(query);
  tester.Log(engine::FindSeen(bonus->GetNode(), "BonusText")->Get<engine::Text>()->GetText());
}

base::Task<> ShopInteractionTest::ScrollToHighestOffer(RunTimeTester& tester) {
  tester.Log(
      "Scroll to the right end (highest offer) (There could be seasonal offers that are not always the same "
      "at the left side, therefore it makes sense to check with the highest offer)");
  const auto isShopList = [](const auto& list) { return IsNamed(list.GetNode(), "ShopScreen_ScrollList"); };
  const engine::Vec2 offer = co_await GetPos<ShopPackageView>(tester, query, IsHighestOffer);
  const engine::Vec2 middle = co_await GetPos<engine::ScrollView>(tester, query, isShopList);
  if (offer.y >= middle.y) co_return;
  const engine::Vec2 target{middle.x, middle.y + (middle.y - offer.y)};
  co_await TriggerDragEvent<engine::ScrollView>(tester, query, isShopList, target);
}

base::Task<ShopInteractionTest::Amounts> ShopInteractionTest::ReadHighestOffer(RunTimeTester& tester) {
  tester.Log("Get the amount of coins and VIP points that you shall get with this offer");
  const auto tile = co_await tester.GetComponentAsync<ShopPackageView>(query, IsHighestOffer);
  const Amounts expected{co_await GetCoinsValue(tester, query, tile.Get()), GetVipPoints(tile.Get())};
  tester.Log("Expected vip and coins values " + expected.VipPoints + " / " + expected.Chips);
  co_return expected;
}

base::Task<> ShopInteractionTest::TapHighestOffer(RunTimeTester& tester) {
  co_await ClickButton<ShopPackageView>(tester, query, "Button", IsHighestOffer, 1s);
  tester.Log("Check confirm Popup");
  co_await WaitForView(tester, query, "ConfirmPopup");
}

base::Task<> ShopInteractionTest::CancelPurchase(RunTimeTester& tester) {
  tester.Log("Start a purchase by tapping at this tile");
  co_await TapHighestOffer(tester);
  tester.Log("Stop it by tapping at no");
  co_await ClickInView(tester, query, "ConfirmPopup", "CancelButton", 1s);
  tester.Log("See a purchase stopped popup");
  co_await WaitForView(tester, query, "AlertPopup");
  tester.Log("close this popup");
  co_await ClickInView(tester, query, "AlertPopup", "OkButton", 1s);
}

base::Task<ShopInteractionTest::Amounts> ShopInteractionTest::Buy(RunTimeTester& tester, Amounts expected) {
  tester.Log("Tap again at the tile");
  co_await TapHighestOffer(tester);
  tester.Log("Confirm the purchase");
  co_await ClickInView(tester, query, "ConfirmPopup", "ConfirmButton", 1s);
  tester.Log("Should see a purchase confirmation window");
  const auto thanks = co_await tester.GetComponentAsync<meta_ui::PurchaseSuccessPopupPresenter>(query);
  tester.Log("Get the amount of coins and VIP points " + thanks->GetNode().GetName());
  const Amounts gained{co_await GetCoinsValue(tester, query, thanks.Get()), GetVipPoints(thanks.Get())};
  tester.Log("Gained VIP points and coins: " + gained.VipPoints + " / " + gained.Chips);
  tester.Log("Should be the same as at the offer tile");
  Assert(gained.Chips, expected.Chips);
  Assert(gained.VipPoints, expected.VipPoints);
  tester.Log("Confirm the page by tapping at the confirmation");
  co_await ClickInView(tester, query, "PurchaseSuccessPopup", "CloseButton", 3s);
  co_return gained;
}

base::Task<std::string> ShopInteractionTest::CelebrateRank(RunTimeTester& tester) {
  tester.Log("If the VIP Rank is up, close the VIP popup");
  // The purchase popup first fills the bar, which takes a second for each rank.
  co_await WaitUntilViewIsGone(tester, query, "PurchaseSuccessPopup");
  const auto celebration =
      co_await tester.GetComponentAsync<meta_ui::VipRankUpScreenPresenter>(query, {}, OptionalWait);
  if (!celebration) {
    LogNotClicked(tester, OptionalWait);
    co_return "";
  }
  const auto* icon = engine::FindSeen(celebration->GetNode(), "NewRankIcon")->Get<engine::Image>();
  const std::string newRank = icon->GetSprite()->GetName();
  co_await ClickInView(tester, query, "VipRankUpScreen", "CloseButton", 1s);
  co_return newRank.substr(newRank.rfind('/') + 1);
}

base::Task<> ShopInteractionTest::CheckBonus(RunTimeTester& tester, std::string rankIcon) {
  tester.Log("Get your current VIP bonus (should be >0%)");
  co_await ReadBonus(tester);
  if (rankIcon.empty()) co_return;
  tester.Log("Current VIP bonus should be same as in confirmation window");
  co_await tester.GetComponentAsync<EcoScaleBenefitWidget>(
      query, [rankIcon](const auto& bonus) { return HasAnyImageNamed(bonus.GetNode(), rankIcon); });
}

}  // namespace automation
