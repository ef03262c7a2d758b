#pragma once

#include "engine/widgets/button.h"
#include "foundation/ui_system.h"
#include "interfaces/offers.h"
#include "interfaces/player_profile.h"
#include "interfaces/timers.h"
#include "meta_ui/widgets/notification_badge.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// The ways to the wheels in the lobby: the daily one while it is free, else the golden one.
class DailyGoldenSpinSwitchWidget final : public foundation::UiChildPresenter {
  void OnBeforeOpen() override;
  void Refresh(const shared::PublicProfile* profile);
  bool IsWaiting(const char* spot) const;

  engine::Child<engine::Node> DailySpinButton, GoldenSpinButton;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<interfaces::ITimerService> timerService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(DailyGoldenSpinSwitchWidget, (foundation::UiChildPresenter), (), (),
                       (DailySpinButton, GoldenSpinButton))
};

class DailySpinButtonWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;

  engine::Child<engine::Button> SpinButton;
  engine::Child<engine::Text> SpinText;
  engine::Child<engine::Node> NotificationBadge;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(DailySpinButtonWidget, (foundation::UiChildPresenter), (), (),
                       (SpinButton, SpinText, NotificationBadge))
};

class GoldenSpinButtonWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;

  engine::Child<engine::Button> SpinButton;
  engine::Child<engine::Text> SpinText;
  engine::Child<NotificationBadgeWidget> NotificationBadge;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IOffersService> offersService;
  BOOST_DESCRIBE_CLASS(GoldenSpinButtonWidget, (foundation::UiChildPresenter), (), (),
                       (SpinButton, SpinText, NotificationBadge))
};

}  // namespace meta_ui
