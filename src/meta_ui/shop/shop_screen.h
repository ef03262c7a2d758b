#pragma once

#include "backend/appengine/tracker.h"
#include "foundation/ui_system.h"
#include "interfaces/offers.h"
#include "interfaces/ui_offer_catalog.h"
#include "meta_ui/scaling/benefits.h"
#include "meta_ui/widgets/inventory_widgets.h"
#include "shell/widgets/header_bars.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// The packs of one offer, as tiles.
class ShopCategoryView final : public engine::Component {
 public:
  // Without a name there is no heading.
  void Init(const std::vector<shared::RunningOfferPack>& offerPacks, const std::string& nameKey,
            const std::string& buyTrigger);

 private:
  void SpawnOffer(const shared::RunningOfferPack& runningOfferPack, const std::string& buyTrigger);

  engine::Child<engine::Node> ListContainer, CategoryContainer;
  engine::Child<engine::Text> CategoryNameText;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  base::Inject<interfaces::UiOfferCatalog> uiOfferCatalog;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(ShopCategoryView, (), (), (), (ListContainer, CategoryContainer, CategoryNameText))
};

// All that the player can buy: special offers, chips, and below them everything else.
class ShopScreenPresenter final : public foundation::UiPresenterWith<interfaces::ShopScreenUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;
  base::Routine ShowItem(std::string item);
  void Refresh();
  void RefreshInPlace();
  void FillCategory(const shared::RunningOffer& runningOffer);
  bool TradesGold(const shared::RunningOfferPack& pack) const;

  engine::Child<shell::HeaderBarNavigationPresenter> HeaderBarNavigationPresenter;
  engine::Child<engine::Node> ListContainer;
  engine::Child<meta_ui::EcoScaleBenefitWidget> EcoScaleBenefitWidget;
  // Gold is shown only while a pack costs or contains it.
  engine::Child<CurrencyBoxWidget> SoftCurrencyInventoryItemWidget, HardCurrencyInventoryItemWidget;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(ShopScreenPresenter, (foundation::UiPresenterWith<interfaces::ShopScreenUiData>), (), (),
                       (HeaderBarNavigationPresenter, ListContainer, EcoScaleBenefitWidget,
                        SoftCurrencyInventoryItemWidget, HardCurrencyInventoryItemWidget))
};

}  // namespace meta_ui
