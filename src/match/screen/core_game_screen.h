#pragma once

#include "foundation/ui_system.h"
#include "interfaces/app_themes.h"
#include "interfaces/fade_transition_service.h"
#include "interfaces/tables.h"
#include "match/gameplay/match_messages.h"
#include "match/gameplay/match_views.h"
#include "match/screen/table_background.h"
#include "match/table_names.h"
#include "shell/widgets/buttons.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// The screen of a running match: the table with all that a game puts on it, and the menu button.
class CoreGameScreenPresenter : public foundation::UiPresenterWith<CoreGameScreenUiData> {
 public:
  bool BackButtonPressed() override;

 protected:
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;

  // Shows the table with empty seats and places: before a match is found, and after its end.
  virtual void ResetTable() = 0;
  // The more expensive the table, the darker its cloth. A season can have its own decoration in the middle.
  virtual TableLook GetTableLook(const shared::TicketData& ticketData) const;
  // The view with the rim of the table.
  virtual std::string GetWood(const shared::TicketData&) const { return "table/WoodPub"; }
  // The view with the sign in the middle of the cloth.
  virtual std::string GetDecoration(const shared::TicketData&) const { return "table/Decoration"; }

  const std::shared_ptr<match::MatchModel>& GetMatchModel() const { return matchModel; }
  // Shows or hides what is only there while cards are on the table.
  void ShowUiContainers(bool show);

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;

 private:
  static constexpr float FadeTime = 0.5f;

  base::Task<> OpenTable();
  void FadeContent(float from, float to);
  void OnOptionsMenuButton();

  engine::Child<match::TableBackground> BackgroundPresenter;
  engine::Child<engine::CanvasGroup> ContentContainer;
  engine::Children<engine::Node> UiContainer;
  engine::Child<shell::GenericButton> OptionsMenuButton;
  BOOST_DESCRIBE_CLASS(CoreGameScreenPresenter, (), (), (),
                       (BackgroundPresenter, ContentContainer, UiContainer, OptionsMenuButton))

  std::shared_ptr<match::MatchModel> matchModel;
  TableNames tableNames;
  base::Inject<interfaces::IFadeTransitionService> fadeTransitionService;
  base::Inject<interfaces::ITableGroupProvider> tableGroupProvider;
  base::Inject<interfaces::IAppThemeService> appThemeService;
};

}  // namespace match
