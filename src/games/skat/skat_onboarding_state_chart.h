#pragma once

#include "backend/integrations/adjust_service.h"
#include "games/common/onboarding_state_chart.h"
#include "games/skat/skat_ids.h"
#include "interfaces/card_sprites.h"

namespace skat {

// New players of Skat choose their rules and their cards.
class SkatOnboardingStateChart final : public games::OnboardingStateChart {
  using Answered = std::function<void()>;

  std::vector<games::OnboardingQuestion> GetQuestions() override;
  void PrepareFirstGame(std::map<std::string, std::string>& ticketData) override;

  void GetSkillLevel(const Answered& onAnswered);
  void GetRuleSetFavorite(Answered onAnswered);
  // Blocks the input for a moment: a second tap on the rules must not choose the cards that appear there.
  base::Routine BlockInputBriefly();
  void GetCardStyle(Answered onAnswered);

  base::Routine inputPause;
  base::Inject<SkatUiCatalog> skatUiCatalog;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
  base::Inject<backend::IAdjustService> adjustService;
};

}  // namespace skat
