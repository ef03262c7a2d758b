#pragma once

#include "backend/appengine/tracker.h"
#include "foundation/ui_presenter.h"
#include "shared/design/packs.h"
#include "shell/widgets/buttons.h"

namespace meta_ui {

struct RewardChancePopupUiData : foundation::IUiData {
  std::vector<shared::DropTableEntry> DropTableEntries;
};

class RewardChancePopupItemView final : public engine::Component {
 public:
  void Show(const shared::DropTableEntry& entry);

 private:
  engine::Child<engine::Text> PrizeText, ChanceText;
  BOOST_DESCRIBE_CLASS(RewardChancePopupItemView, (), (), (), (PrizeText, ChanceText))
};

// How likely each prize of a wheel is, the likeliest first.
class RewardChancePopupPresenter final : public foundation::UiPresenterWith<RewardChancePopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;

  engine::Children<RewardChancePopupItemView> Items;
  engine::Child<engine::Button> ConfirmButton, CloseButton;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(RewardChancePopupPresenter, (foundation::UiPresenterWith<RewardChancePopupUiData>), (), (),
                       (Items, ConfirmButton, CloseButton))
};

}  // namespace meta_ui
