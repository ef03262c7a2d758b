#include "games/maumau/maumau_onboarding_state_chart.h"

#include "games/maumau/maumau_tables.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/onboarding/lobby_popups.h"

namespace maumau {

using backend::FuteSteps;
using shared::TableGroupCategoryIds;

std::vector<games::OnboardingQuestion> MauMauOnboardingStateChart::GetQuestions() {
  return {{"getRuleFavorite", uiCatalog->FtueRuleSelectionPopup,
           [this] {
             return !CurrentMarketNeedsRuleSelection() ||
                    !ruleSetService->GetCurrentRuleSet(TableGroupCategoryIds::FixedEntry, "").empty();
           },
           [this](std::function<void()> onAnswered) { GetRuleSetFavorite(std::move(onAnswered)); }}};
}

// The popup has no answers for unknown markets.
bool MauMauOnboardingStateChart::CurrentMarketNeedsRuleSelection() const {
  return IsKnownMarket(marketService->Market());
}

void MauMauOnboardingStateChart::GetRuleSetFavorite(std::function<void()> onAnswered) {
  Track(FuteSteps::PreferredVariantStart);
  meta_ui::RuleSetSelectionPopupUiData question;
  question.SelectedRuleSetAction = [this, onAnswered = std::move(onAnswered)](
                                       const std::string& ruleSet, const std::string& cardStyle,
                                       std::optional<interfaces::DeckColorType> deckColorType) {
    ruleSetService->SetRuleSet(TableGroupCategoryIds::FixedEntry, ruleSet);
    cardSpritesService->SetCurrentValues(cardStyle, "",
                                         deckColorType.value_or(cardSpritesService->CurrentDeckColorType()));
    Track(FuteSteps::PreferredVariantResult, {.PreferredVariant = ruleSet});
    Track(FuteSteps::SelectCardStyleResult, {.PreferredCardStyle = cardStyle});
    onAnswered();
  };
  OpenPopup(uiCatalog->FtueRuleSelectionPopup, std::move(question));
}

}  // namespace maumau
