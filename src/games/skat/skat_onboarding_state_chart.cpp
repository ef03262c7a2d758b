#include "games/skat/skat_onboarding_state_chart.h"

#include "games/skat/skat_popups.h"
#include "interfaces/input_block.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/player_statistics.h"

namespace skat {

using backend::FuteSteps;
using interfaces::UserPrefsKeys;
using shared::TableGroupCategoryIds;

std::vector<games::OnboardingQuestion> SkatOnboardingStateChart::GetQuestions() {
  return {
      {"getSkillLevel", uiCatalog->SkillSelectionPopup,
       [this] { return userPrefsService->Remote()->GetString(UserPrefsKeys::InitialSkill).has_value(); },
       [this](const Answered& onAnswered) { GetSkillLevel(onAnswered); }},
      {"getRuleFavorite", uiCatalog->FtueRuleSelectionPopup,
       [this] { return !ruleSetService->GetCurrentRuleSet(TableGroupCategoryIds::FixedEntry, "").empty(); },
       [this](Answered onAnswered) { GetRuleSetFavorite(std::move(onAnswered)); }},
      {"getCardStyle", skatUiCatalog->CardStyleSelectionPopup, [this] { return cardSpritesService->HasSavedFrontId(); },
       [this](Answered onAnswered) { GetCardStyle(std::move(onAnswered)); }}};
}

void SkatOnboardingStateChart::PrepareFirstGame(std::map<std::string, std::string>& ticketData) {
  ticketData[shared::TicketDataConstants::NumberOfPlayersKey] = "3";
}

// Doesn't ask: players who look for a Skat app have played Skat before.
void SkatOnboardingStateChart::GetSkillLevel(const Answered& onAnswered) {
  const std::string skillLevel = shared::InitialSkillLevel::PlayedBefore;
  Track(FuteSteps::GameExperienceStart);
  userPrefsService->Remote()->SetString(UserPrefsKeys::InitialSkill, skillLevel);
  Track(FuteSteps::GameExperienceResult, {.GameExperience = skillLevel});
  adjustService->TrackHasGameExperience();
  onAnswered();
}

void SkatOnboardingStateChart::GetRuleSetFavorite(Answered onAnswered) {
  Track(FuteSteps::PreferredVariantStart);
  meta_ui::RuleSetSelectionPopupUiData question;
  question.SelectedRuleSetAction = [this, onAnswered = std::move(onAnswered)](const std::string& ruleSet, const auto&,
                                                                              const auto&) {
    ruleSetService->SetRuleSet(TableGroupCategoryIds::FixedEntry, ruleSet);
    Track(FuteSteps::PreferredVariantResult, {.PreferredVariant = ruleSet});
    inputPause = BlockInputBriefly();
    onAnswered();
  };
  OpenPopup(uiCatalog->FtueRuleSelectionPopup, std::move(question));
}

base::Routine SkatOnboardingStateChart::BlockInputBriefly() {
  const interfaces::InputBlock block{*uiSystem, uiCatalog->InteractionBlockScreen};
  co_await base::RealSeconds(0.7);
}

void SkatOnboardingStateChart::GetCardStyle(Answered onAnswered) {
  Track(FuteSteps::SelectCardStyleStart);
  SkatCardStyleSelectionPopupUiData question;
  question.CardStyleSelectedAction = [this, onAnswered = std::move(onAnswered)](
                                         const std::string& frontId, interfaces::DeckColorType deckColorType) {
    cardSpritesService->SetCurrentValues(frontId, "", deckColorType);
    Track(FuteSteps::SelectCardStyleResult, {.PreferredCardStyle = frontId});
    onAnswered();
  };
  OpenPopup(skatUiCatalog->CardStyleSelectionPopup, std::move(question));
}

}  // namespace skat
