#pragma once

#include "backend/appengine/tracker.h"
#include "backend/functions/meta_game_functions.h"
#include "engine/widgets/scroll_view.h"
#include "foundation/view_loader.h"
#include "interfaces/market_service.h"
#include "meta_ui/widgets/player_widgets.h"
#include "shell/widgets/buttons.h"

namespace meta_ui {

// A region to choose.
class EditRegionPopupListItem final : public engine::Component {
 public:
  base::Event<const std::string&> OnSelectRegion;

  void Init(const std::string& playerRegion);
  const std::string& GetPlayerRegion() const { return PlayerRegion; }
  void SetSelected(bool isSelected);

 private:
  std::string PlayerRegion;
  engine::Child<engine::Node> Background, BackgroundSelected;
  engine::Child<engine::Text> DescriptionText;
  engine::Child<meta_ui::RegionIndicatorWidget> RegionIndicatorWidget;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(EditRegionPopupListItem, (), (), (),
                       (Background, BackgroundSelected, DescriptionText, RegionIndicatorWidget))
};

// Lets the player say where he comes from.
class EditRegionPopupPresenter final : public foundation::UiPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  bool BackButtonPressed() override;

  void FillList();
  void SelectRegion(const std::string& region);
  base::Task<> ScrollToSelected();
  base::Task<> Save();

  std::string selectedRegion;
  std::vector<EditRegionPopupListItem*> items;

  engine::Child<shell::GenericButton> SaveButton, CloseButton;
  engine::Child<engine::ScrollView> RegionList;
  engine::Child<engine::Text> SelectedRegionText;
  engine::Child<meta_ui::RegionIndicatorWidget> RegionIndicatorWidget;

  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IMarketService> marketService;
  base::Inject<shared::IPlayerRegionProvider> playerRegionProvider;
  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<backend::ITracker> tracker;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(EditRegionPopupPresenter, (foundation::UiPresenter), (), (),
                       (SaveButton, CloseButton, RegionList, SelectedRegionText, RegionIndicatorWidget))
};

}  // namespace meta_ui
