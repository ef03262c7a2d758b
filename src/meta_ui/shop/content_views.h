#pragma once

#include "meta_ui/shop/package_views.h"
#include "meta_ui/widgets/items.h"

namespace meta_ui {

// One of several items in a pack.
class ShopItemContainer final : public engine::Component {
 public:
  // The first item is shown with the picture of the pack, if it has one.
  void InitItem(const shared::Item& item, const shared::PackDefinition& packDefinition);

 private:
  engine::Child<ItemIconImage> Icon;
  engine::Child<engine::Text> AmountText;
  BOOST_DESCRIBE_CLASS(ShopItemContainer, (), (), (), (Icon, AmountText))
};

// Chips, with the picture of their pack.
class SingleChipsShopContentView final : public engine::Component, public IShopPackageContentView {
 public:
  void Init(const shared::PackDefinition& packDefinition) override;

  engine::Child<ItemIconImage> PackageIcon;
  engine::Child<engine::Text> ChipsValueText;
  engine::OptionalChild<engine::Text> VipPointsValueText;

 private:
  engine::OptionalChild<ItemBoxWidget> ShopItemBoxWidget;
  BOOST_DESCRIBE_CLASS(SingleChipsShopContentView, (), (PackageIcon, ChipsValueText, VipPointsValueText), (),
                       (ShopItemBoxWidget))
};

// One kind of item, with its name.
class SingleItemShopContentView final : public engine::Component, public IShopPackageContentView {
 public:
  void Init(const shared::PackDefinition& packDefinition) override;

 private:
  engine::Child<meta_ui::ShopItemContainer> ShopItemContainer;
  engine::Child<engine::Text> PackName;
  engine::OptionalChild<engine::Text> VipPointsValueText;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(SingleItemShopContentView, (), (), (), (ShopItemContainer, PackName, VipPointsValueText))
};

// The texts that all special offers have.
class SpecialOfferTileView : public engine::Component, public IShopPackageContentView {
 protected:
  void ShowTexts(const shared::PackDefinition& packDefinition);

  engine::OptionalChild<engine::Text> OfferTitle, OfferDescription;
  engine::Child<engine::Text> VipPointsValueText;

 private:
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(SpecialOfferTileView, (), (), (OfferTitle, OfferDescription, VipPointsValueText), ())
};

// A special offer of chips.
class SpecialOfferTileLayout1View final : public SpecialOfferTileView {
 public:
  void Init(const shared::PackDefinition& packDefinition) override;

 private:
  engine::OptionalChild<ItemIconImage> PackageIcon;
  engine::Child<engine::Text> ChipsValueText;
  BOOST_DESCRIBE_CLASS(SpecialOfferTileLayout1View, (SpecialOfferTileView), (), (), (PackageIcon, ChipsValueText))
};

// A special offer of several items, each in its place.
class SpecialOfferTileLayout2View final : public SpecialOfferTileView {
 public:
  void Init(const shared::PackDefinition& packDefinition) override;

 private:
  // The boxes are for views without containers.
  engine::Children<ShopItemContainer> ShopItemContainers;
  engine::Children<ItemBoxWidget> ShopItemBoxWidgets;
  BOOST_DESCRIBE_CLASS(SpecialOfferTileLayout2View, (SpecialOfferTileView), (), (),
                       (ShopItemContainers, ShopItemBoxWidgets))
};

}  // namespace meta_ui
