#pragma once

#include <functional>
#include <optional>
#include <string>

#include "backend/appengine/tracker.h"
#include "engine/views/parts.h"
#include "engine/widgets/button.h"
#include "foundation/ui_presenter.h"
#include "interfaces/card_sprites.h"
#include "interfaces/crm.h"
#include "interfaces/sharing.h"
#include "interfaces/support.h"
#include "meta_ui/widgets/inventory_widgets.h"
#include "shell/widgets/info_text.h"

namespace meta_ui {

struct SkillSelectionPopupUiData : foundation::IUiData {
  std::function<void(const std::string& skillLevelId)> SelectedSkillAction;
};

struct TableSelectionInfoPopupUiData : foundation::IUiData {
  std::string TableGroupId;
};

// Each game has its own popup for the choice of rules.
struct RuleSetSelectionPopupUiData : foundation::IUiData {
  using SelectedRuleSetActions = std::function<void(const std::string& ruleSetId, const std::string& cardStyle,
                                                    std::optional<interfaces::DeckColorType> deckColorType)>;
  SelectedRuleSetActions SelectedRuleSetAction;
};

// Asks new players whether they know the game.
class SkillSelectionPopupPresenter final : public foundation::UiPresenterWith<SkillSelectionPopupUiData> {
  void OnLoaded() override;
  void Choose(const char* skillLevelId);

  engine::Child<engine::Button> PlayedBeforeButton, NoExperienceButton;
  BOOST_DESCRIBE_CLASS(SkillSelectionPopupPresenter, (), (), (), (PlayedBeforeButton, NoExperienceButton))
};

// A longer text under its heading, to be read and closed.
template <class Data>
class TextPopupPresenter : public foundation::UiPresenterWith<Data> {
 protected:
  void ShowText(const std::string& headerKey, const std::string& textKey) {
    l10n->SetText(HeaderText.Get(), headerKey);
    InfoText->SetKey(textKey);
  }

 private:
  void OnLoaded() override {
    CloseButton->Clicked.Subscribe(*this, [this] { this->Close(); });
  }
  bool BackButtonPressed() override {
    this->Close();
    return true;
  }

  engine::Child<engine::Button> CloseButton;
  engine::Child<engine::Text> HeaderText;
  engine::Child<shell::InfoTextWidget> InfoText;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(TextPopupPresenter, (foundation::UiPresenterWith<Data>), (), (),
                       (CloseButton, HeaderText, InfoText))
};

// How the tables of a group work.
class TableSelectionInfoPopupPresenter final : public TextPopupPresenter<TableSelectionInfoPopupUiData> {
  void OnSetUiData() override;

  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(TableSelectionInfoPopupPresenter, (TextPopupPresenter<TableSelectionInfoPopupUiData>), (), (),
                       ())
};

// Rules, common questions, terms.
class HelpPagePopupPresenter final : public TextPopupPresenter<interfaces::HelpPagePopupUiData> {
  void OnSetUiData() override { ShowText(UiData->HeaderKey, UiData->TextKey); }

  BOOST_DESCRIBE_CLASS(HelpPagePopupPresenter, (TextPopupPresenter<interfaces::HelpPagePopupUiData>), (), (), ())
};

// Shows a new player a feature that he has unlocked; the view says which.
class UnlockOnboardingPopupPresenter final
    : public foundation::UiPresenterWith<interfaces::UnlockOnboardingPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;

  engine::Child<engine::Button> ContinueButton;
  engine::OptionalChild<engine::Text> PriceText;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(UnlockOnboardingPopupPresenter, (), (), (), (ContinueButton, PriceText))
};

// Asks a player who enjoys the game to rate it.
class AppRatingPopupPresenter final : public foundation::UiPresenterWith<interfaces::AppRatingPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;
  void Answer(bool rates, const char* trackingAction);

  engine::Child<engine::Button> RateButton, LaterButton, CloseButton;
  base::Inject<interfaces::IAppRatingService> appRatingService;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(AppRatingPopupPresenter, (), (), (), (RateButton, LaterButton, CloseButton))
};

}  // namespace meta_ui
