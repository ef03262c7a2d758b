#include "meta_ui/onboarding/lobby_popups.h"

#include "shared/design/player_statistics.h"
#include "shell/texts/loca_keys.h"

namespace meta_ui {

using shared::InitialSkillLevel;

void SkillSelectionPopupPresenter::OnLoaded() {
  PlayedBeforeButton->Clicked.Subscribe(*this, [this] { Choose(InitialSkillLevel::PlayedBefore); });
  NoExperienceButton->Clicked.Subscribe(*this, [this] { Choose(InitialSkillLevel::NoExperience); });
}

// Reports the answer before it closes, so that the next question can open at once.
void SkillSelectionPopupPresenter::Choose(const char* skillLevelId) {
  if (UiData && UiData->SelectedSkillAction) UiData->SelectedSkillAction(skillLevelId);
  Close();
}

void TableSelectionInfoPopupPresenter::OnSetUiData() {
  const std::string& group = UiData->TableGroupId;
  ShowText("TableInfoScreen.Header." + group, "TableInfoScreen.PageHowItWorksContent." + group);
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName + "_" + group, "");
}

void UnlockOnboardingPopupPresenter::OnLoaded() {
  ContinueButton->Clicked.Subscribe(*this, [this] {
    const auto action = UiData ? UiData->CompleteAction : nullptr;
    Close();
    if (action) action();
  });
}

void UnlockOnboardingPopupPresenter::OnSetUiData() {
  if (PriceText && UiData && UiData->Price) PriceText->SetText(GetPriceText(*UiData->Price, *l10n));
}

bool UnlockOnboardingPopupPresenter::BackButtonPressed() {
  if (!UiData || !UiData->Price) return false;
  Close();
  return true;
}

void AppRatingPopupPresenter::OnLoaded() {
  RateButton->Clicked.Subscribe(*this, [this] { Answer(true, "RateApp"); });
  LaterButton->Clicked.Subscribe(*this, [this] { Answer(false, "RateLater"); });
  CloseButton->Clicked.Subscribe(*this, [this] { Answer(false, "Close"); });
}

void AppRatingPopupPresenter::OnSetUiData() {
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

bool AppRatingPopupPresenter::BackButtonPressed() {
  Answer(false, "RateLater");
  return true;
}

void AppRatingPopupPresenter::Answer(bool rates, const char* trackingAction) {
  const auto action = UiData ? UiData->CompleteAction : nullptr;
  Close();
  tracker->ScreenAction(GetUiViewDefinition()->UiViewName, trackingAction);
  if (rates) appRatingService->ShowInAppRating();
  if (action) action(rates);
}

}  // namespace meta_ui
