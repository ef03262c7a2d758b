#pragma once

#include "backend/appengine/tracker.h"
#include "engine/widgets/button.h"
#include "foundation/ui_system.h"
#include "interfaces/eco_scaling_service.h"
#include "interfaces/offers.h"
#include "interfaces/ui_offer_catalog.h"
#include "meta_ui/shop/package_views.h"
#include "meta_ui/stickers/sticker_widgets.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

class OfferInterstitialPopupPresenter;

// What a popup shows of an offer. The base shows nothing.
class OfferInterstitialStyleContainer : public engine::Component {
 public:
  virtual void Show(const shared::OfferInterstitial&, const shared::RunningOffer&, OfferInterstitialPopupPresenter&) {}

 private:
  BOOST_DESCRIBE_CLASS(OfferInterstitialStyleContainer, (), (), (), ())
};

// Shows packs as tiles, by priority, and closes the popup when the first of them ends.
class OfferTilesStyleContainer : public OfferInterstitialStyleContainer {
 protected:
  void ShowPacks(std::size_t mostPacks, const shared::OfferInterstitial& interstitial,
                 const shared::RunningOffer& offer, OfferInterstitialPopupPresenter& parentPresenter);

  engine::Child<engine::Node> OfferContainer;

 private:
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  base::Inject<interfaces::UiOfferCatalog> uiOfferCatalog;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<base::ServerClock> serverClock;
  BOOST_DESCRIBE_CLASS(OfferTilesStyleContainer, (OfferInterstitialStyleContainer), (), (OfferContainer), ())
};

class SingleOfferInterstitialStyleContainer final : public OfferTilesStyleContainer {
  void Show(const shared::OfferInterstitial& interstitial, const shared::RunningOffer& offer,
            OfferInterstitialPopupPresenter& parentPresenter) override;
  BOOST_DESCRIBE_CLASS(SingleOfferInterstitialStyleContainer, (OfferTilesStyleContainer), (), (), ())
};

class MultiOfferInterstitialStyleContainer final : public OfferTilesStyleContainer {
  void Show(const shared::OfferInterstitial& interstitial, const shared::RunningOffer& offer,
            OfferInterstitialPopupPresenter& parentPresenter) override;
  BOOST_DESCRIBE_CLASS(MultiOfferInterstitialStyleContainer, (OfferTilesStyleContainer), (), (), ())
};

// One pack beside the album that it helps to fill. Outside of a season the pack is shown alone.
class CollectionsOfferInterstitialStyleContainer final : public OfferTilesStyleContainer {
  void Show(const shared::OfferInterstitial& interstitial, const shared::RunningOffer& offer,
            OfferInterstitialPopupPresenter& parentPresenter) override;

  engine::Child<engine::Node> AlbumContainer;
  engine::Child<engine::Text> AlbumTitleText;
  engine::Child<CollectionsIconImage> AlbumIcon;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  BOOST_DESCRIBE_CLASS(CollectionsOfferInterstitialStyleContainer, (OfferTilesStyleContainer), (), (),
                       (AlbumContainer, AlbumTitleText, AlbumIcon))
};

// The popup itself is the tile.
class FixedSingleOfferInterstitialStyleContainer final : public OfferInterstitialStyleContainer {
  void Show(const shared::OfferInterstitial& interstitial, const shared::RunningOffer& offer,
            OfferInterstitialPopupPresenter& parentPresenter) override;

  engine::Child<ShopPackageView> shopPackageView;
  base::Inject<base::ServerClock> serverClock;
  BOOST_DESCRIBE_CLASS(FixedSingleOfferInterstitialStyleContainer, (OfferInterstitialStyleContainer), (), (),
                       (shopPackageView))
};

// No pack, but the way to the shop.
class ShopLinkOfferInterstitialStyleContainer final : public OfferInterstitialStyleContainer {
  void Show(const shared::OfferInterstitial& interstitial, const shared::RunningOffer& offer,
            OfferInterstitialPopupPresenter& parentPresenter) override;

  engine::Child<engine::Button> ToTheShopButton;
  BOOST_DESCRIBE_CLASS(ShopLinkOfferInterstitialStyleContainer, (OfferInterstitialStyleContainer), (), (),
                       (ToTheShopButton))
};

// Advertises an offer, for a while or until the player closes it.
class OfferInterstitialPopupPresenter final
    : public foundation::UiPresenterWith<interfaces::OfferInterstitialPopupUiData> {
 public:
  void OpenShop();
  // Closes the popup after this time, when a pack that it shows ends.
  void SetPackCloseDelay(float totalSeconds);
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;
  void OnClosed() override;
  void ShowTexts();
  void ShowCloseTime();
  void CloseWith(const char* action);
  std::string ScreenTrackingName() const;

  OfferInterstitialStyleContainer* styleContainer = nullptr;
  base::Routine packCloseDelayedCall;

  engine::Child<engine::Button> CloseButton;
  engine::OptionalChild<engine::Node> InterstitialTimerContainer;
  engine::OptionalChild<shell::SimpleTimerTextWidget> InterstitialTimerWidget;
  engine::OptionalChild<engine::Text> HeaderText, DescriptionText;
  base::Inject<backend::ITracker> tracker;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<base::ServerClock> serverClock;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(OfferInterstitialPopupPresenter,
                       (foundation::UiPresenterWith<interfaces::OfferInterstitialPopupUiData>), (), (),
                       (CloseButton, InterstitialTimerContainer, InterstitialTimerWidget, HeaderText, DescriptionText))
};

}  // namespace meta_ui
