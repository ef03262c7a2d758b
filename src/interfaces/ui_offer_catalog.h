#pragma once

#include <string>
#include <vector>

#include "base/collections.h"
#include "interfaces/ui_catalog_view.h"

namespace interfaces {

// Which tile shows a pack, and which popup advertises an offer: the game design names both.
struct UiOfferCatalog {
  struct OfferContainerEntry {
    // The pack's PrefabName.
    std::string Id;
    // A file of the view folder.
    std::string Tile;
    // The same pack in a popup, where tiles are tall.
    std::string PopupTile;
  };
  struct OfferInterstitialEntry {
    std::string Id;
    const UiCatalogView* InterstitialUiViewDefinition;
  };

  UiOfferCatalog() = default;
  UiOfferCatalog(const UiOfferCatalog&) = delete;
  UiOfferCatalog& operator=(const UiOfferCatalog&) = delete;

  const OfferContainerEntry& GetOfferContainer(const std::string& id) const {
    const auto* entry = base::FindBy(OfferContainers, &OfferContainerEntry::Id, id);
    return entry ? *entry : FallbackOfferContainer;
  }
  const foundation::UiViewDefinition* GetInterstitialUiViewDefinition(const std::string& id) const {
    const auto* entry = base::FindBy(Interstitials, &OfferInterstitialEntry::Id, id);
    return entry ? entry->InterstitialUiViewDefinition : FallbackInterstitial;
  }

  UiCatalogView SingleOfferPopup{"SingleOfferPopup"};
  UiCatalogView MultiOfferPopup{"MultiOfferPopup"};
  UiCatalogView FixedOfferPopup{"FixedOfferPopup"};
  UiCatalogView AlbumOfferPopup{"AlbumOfferPopup"};
  UiCatalogView ShopLinkPopup{"ShopLinkPopup"};

  std::vector<OfferContainerEntry> OfferContainers{
      {"ShopTile_SingleChips", "shop/ShopTile_SingleChips", "shop/TallChipsTile"},
      {"ShopTile_SingleItem", "shop/ItemTile", "shop/TallItemTile"},
      {"ShopTile_SpecialOffer", "shop/OfferTile", "shop/TallChipsTile"},
      {"ShopTile_SpecialItems", "shop/ItemsOfferTile", "shop/TallItemTile"}};
  OfferContainerEntry FallbackOfferContainer{"", "shop/GenericTile", "shop/GenericTile"};
  std::vector<OfferInterstitialEntry> Interstitials{{"SingleOffer", &SingleOfferPopup},
                                                    {"MultiOffer", &MultiOfferPopup},
                                                    {"MultiWithCharOffer", &MultiOfferPopup},
                                                    {"MultiOfferWithChar", &MultiOfferPopup},
                                                    {"Anniversary", &FixedOfferPopup},
                                                    {"Collections", &AlbumOfferPopup},
                                                    {"ShopLink", &ShopLinkPopup}};
  const UiCatalogView* FallbackInterstitial = &SingleOfferPopup;
};

}  // namespace interfaces
