#pragma once

#include "engine/widgets/button.h"
#include "foundation/view_loader.h"
#include "interfaces/eco_scaling_service.h"
#include "interfaces/offers.h"
#include "interfaces/shop.h"
#include "meta_ui/shop/price_label.h"

namespace meta_ui {

// The part of a tile that shows what is in the pack.
class IShopPackageContentView {
 public:
  virtual ~IShopPackageContentView() = default;
  virtual void Init(const shared::PackDefinition& packDefinition) = 0;
};

// A tile that sells a pack, on any screen. It scales the pack for this player, and asks for its price.
class AShopPackageView : public engine::Component {
 public:
  // A pack that this app doesn't know hides the tile. The trigger tells the service where the purchase began.
  void Init(const shared::RunningOfferPack& offerPack, const std::string& newBuyTrigger);
  // `item` can be the beginning of an id.
  bool Sells(std::string_view item) const;
  const std::string& GetPackId() const { return ScaledPackDefinition.Id; }

 protected:
  virtual void InitInternal(const shared::RunningOfferPack&) {}
  void ShowContent();
  // Every tile calls this last: until the price is known, the pack can't be bought.
  void FillPrice();
  void OnBuyButton();
  void OnFirstFrame() override;

  shared::PackDefinition ScaledPackDefinition;
  engine::Child<meta_ui::PriceLabelWidget> PriceLabelWidget;
  engine::Child<engine::Node> LoadingIndicator;
  engine::Child<engine::Button> Button;
  base::Inject<shell::L10N> l10n;

 private:
  base::Routine AskForPrice();

  std::string buyTrigger;
  bool hasMetaData = false;
  base::Routine priceRequest;
  base::Inject<interfaces::IShopService> shopService;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  BOOST_DESCRIBE_CLASS(AShopPackageView, (), (), (PriceLabelWidget, LoadingIndicator, Button), ())
};

// A pack with its badge, bonus and stock, and the time that it is still on offer.
class ShopPackageView final : public AShopPackageView {
  void InitInternal(const shared::RunningOfferPack& offerPack) override;

  engine::OptionalChild<engine::Node> OfferTextContainer, DiscountTextContainer, InStockContainer, TimerContainer;
  engine::OptionalChild<engine::Text> OfferText, DiscountText, InStockText;
  engine::OptionalChild<shell::SimpleTimerTextWidget> TimerText;
  BOOST_DESCRIBE_CLASS(ShopPackageView, (AShopPackageView), (), (),
                       (OfferTextContainer, DiscountTextContainer, InStockContainer, TimerContainer, OfferText,
                        DiscountText, InStockText, TimerText))
};

// For packs without a tile of their own: a plain list of what is in them.
class GenericShopPackageView final : public AShopPackageView {
  void InitInternal(const shared::RunningOfferPack& offerPack) override;

  engine::Child<engine::Text> PackageNameText;
  engine::Child<engine::Node> ListContainer;
  base::Inject<foundation::IViewLoader> viewLoader;
  BOOST_DESCRIBE_CLASS(GenericShopPackageView, (AShopPackageView), (), (), (PackageNameText, ListContainer))
};

// The offer for a player who can't afford something. The whole tile is a button, too.
class NotEnoughCurrencyWithOfferPopupShopPackageView final : public AShopPackageView {
  void InitInternal(const shared::RunningOfferPack& offerPack) override;
  void OnFirstFrame() override;

  engine::Child<engine::Node> OfferTextContainer;
  engine::Child<engine::Text> OfferText;
  engine::OptionalChild<engine::Node> TimerContainer;
  engine::Child<shell::SimpleTimerTextWidget> TimerText;
  engine::Child<engine::Button> ButtonFull;
  BOOST_DESCRIBE_CLASS(NotEnoughCurrencyWithOfferPopupShopPackageView, (AShopPackageView), (), (),
                       (OfferTextContainer, OfferText, TimerContainer, TimerText, ButtonFull))
};

}  // namespace meta_ui
