#pragma once

#include "backend/appengine/tracker.h"
#include "interfaces/crm.h"
#include "interfaces/eco_scaling_service.h"
#include "interfaces/shop.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/buttons.h"

namespace meta_ui {

// Hands a new player what he starts with. There is no way out but to take it.
class WelcomeGiftPopupPresenter final : public foundation::UiPresenterWith<interfaces::WelcomeGiftPopupUiData> {
 public:
  bool BackButtonPressed() override { return true; }

 private:
  static constexpr float SecondsForItem = 1;
  static constexpr float SecondsForLastFlight = 2;

  void OnLoaded() override;
  void OnSetUiData() override;
  void OnClosed() override { Complete(); }
  void LetCollect(bool canCollect);
  base::Task<> Collect();
  // One item after the other, then the popup closes.
  void LetItemsFly();
  // Only the first call after each opening counts.
  void Complete();

  engine::Child<engine::Button> CollectButton;
  engine::Child<meta_ui::ItemListWidget> ItemListWidget;
  engine::Child<engine::Node> TapToCloseHint;
  // Shown while the gift is on its way.
  engine::OptionalChild<engine::Node> Pulse;
  base::Inject<interfaces::IShopService> shopService;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(WelcomeGiftPopupPresenter, (foundation::UiPresenterWith<interfaces::WelcomeGiftPopupUiData>), (),
                       (), (CollectButton, ItemListWidget, TapToCloseHint, Pulse))
};

}  // namespace meta_ui
