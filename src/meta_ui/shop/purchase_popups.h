#pragma once

#include "backend/appengine/tracker.h"
#include "engine/motion/animator.h"
#include "foundation/ui_system.h"
#include "interfaces/audio.h"
#include "interfaces/offers.h"
#include "interfaces/player_profile.h"
#include "meta_ui/shop/package_views.h"
#include "meta_ui/vip/vip_widgets.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/header_bars.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// Tells what the player lacks, and leads him to the shop.
template <class Data>
class ANotEnoughCurrencyPopupPresenter : public foundation::UiPresenterWith<Data> {
 public:
  bool BackButtonPressed() override;

 protected:
  void OnLoaded() override;
  void OnSetUiData() override;

  engine::Child<engine::Text> HeaderText, MessageText;
  engine::Child<engine::Button> GoToShopButton, CloseButton;

 private:
  void GoToShop();

  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<shell::L10N> l10n;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(ANotEnoughCurrencyPopupPresenter, (foundation::UiPresenterWith<Data>), (),
                       (HeaderText, MessageText, GoToShopButton, CloseButton), ())
};

class NotEnoughCurrencyPopupPresenter final
    : public ANotEnoughCurrencyPopupPresenter<interfaces::NotEnoughCurrencyPopupUiData> {
  BOOST_DESCRIBE_CLASS(NotEnoughCurrencyPopupPresenter,
                       (ANotEnoughCurrencyPopupPresenter<interfaces::NotEnoughCurrencyPopupUiData>), (), (), ())
};

// The same with a pack that brings what is missing. It closes when that pack is bought, or its offer is over.
class NotEnoughCurrencyWithOfferPopupPresenter final
    : public ANotEnoughCurrencyPopupPresenter<interfaces::NotEnoughCurrencyWithOfferPopupUiData> {
  void OnBeforeOpen() override;
  void OnSetUiData() override;

  engine::Child<NotEnoughCurrencyWithOfferPopupShopPackageView> ShopPackageView;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<base::ServerClock> serverClock;
  BOOST_DESCRIBE_CLASS(NotEnoughCurrencyWithOfferPopupPresenter,
                       (ANotEnoughCurrencyPopupPresenter<interfaces::NotEnoughCurrencyWithOfferPopupUiData>), (), (),
                       (ShopPackageView))
};

// Thanks for a purchase. A tap lets everything fly to where the player keeps it.
class PurchaseSuccessPopupPresenter final : public foundation::UiPresenterWith<interfaces::PurchaseSuccessPopupUiData> {
 public:
  // Only a tap collects; then the popup closes by itself.
  bool BackButtonPressed() override { return true; }

 private:
  void OnLoaded() override;
  void OnSetUiData() override;
  void OnClosed() override;
  void InitVipProgress();
  void Collect();
  void LetFly(const ItemBoxWidget& box);

  // How long the VIP points take to fill their bar.
  float vipWidgetTime = 0;
  bool isCollecting = false;

  engine::Child<engine::Button> CloseButton;
  engine::Child<engine::Node> TapToCloseInfo;
  engine::Child<engine::Text> HeaderText;
  engine::Child<meta_ui::ItemListWidget> ItemListWidget;
  engine::Child<meta_ui::VipRankProgressWidgetPassive> VipRankProgressWidgetPassive;
  engine::OptionalChild<engine::Animator> Celebration;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IVipRankService> vipRankService;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(PurchaseSuccessPopupPresenter,
                       (foundation::UiPresenterWith<interfaces::PurchaseSuccessPopupUiData>), (), (),
                       (CloseButton, TapToCloseInfo, HeaderText, ItemListWidget, VipRankProgressWidgetPassive,
                        Celebration))
};

}  // namespace meta_ui
