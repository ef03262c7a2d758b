#pragma once

#include "engine/widgets/button.h"
#include "engine/widgets/text.h"
#include "foundation/ui_system.h"
#include "interfaces/notification_badges.h"
#include "interfaces/tables.h"
#include "interfaces/timers.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/open_view.h"
#include "meta_ui/widgets/items.h"

namespace meta_ui {

// A red sign on a button: something new is behind it, or a count-down has ended.
class NotificationBadgeWidget final : public foundation::UiChildPresenter {
 public:
  static constexpr const char* ExclamationMark = "!";

  void InitWithNotificationId(const std::string& id);
  void InitWithTimerId(const std::string& id, bool showWhileRunning);
  void InitWithAmount(int amount);
  void InitWithExclamationMark();

 private:
  void OnBeforeOpen() override;
  void Refresh();

  std::string notificationId;
  std::string timerId;
  bool showWhenRunning = false;
  engine::Child<engine::Text> Text;
  base::Inject<interfaces::INotificationBadgeService> notificationBadgeService;
  base::Inject<interfaces::ITimerService> timerService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(NotificationBadgeWidget, (foundation::UiChildPresenter), (), (), (Text))
};

// Each press switches to the next language.
class ChangeLanguageWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override { Refresh(); }
  void Refresh();
  base::Task<> SwitchToNextLanguage();

  engine::Child<engine::Button> Button;
  engine::Child<engine::Text> LanguageText;
  engine::Child<meta_ui::ItemIconImage> ItemIconImage;
  base::Inject<interfaces::ILocalizationService> localizationService;
  BOOST_DESCRIBE_CLASS(ChangeLanguageWidget, (foundation::UiChildPresenter), (), (),
                       (Button, LanguageText, ItemIconImage))
};

// Shows by which rules the tables are played and lets the player choose others.
class RuleSetSelectionButtonWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override { Refresh(); }
  void Refresh();

  engine::Child<engine::Button> RuleSelectionButton;
  engine::Child<engine::Text> RuleSelectionButtonText;
  OpenView openView;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IRuleSetService> ruleSetService;
  BOOST_DESCRIBE_CLASS(RuleSetSelectionButtonWidget, (foundation::UiChildPresenter), (), (),
                       (RuleSelectionButton, RuleSelectionButtonText))
};

}  // namespace meta_ui
