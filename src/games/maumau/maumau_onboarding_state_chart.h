#pragma once

#include "games/common/onboarding_state_chart.h"
#include "interfaces/card_sprites.h"
#include "interfaces/market_service.h"

namespace maumau {

// New players of Mau Mau choose rules and cards in one go.
class MauMauOnboardingStateChart final : public games::OnboardingStateChart {
  std::vector<games::OnboardingQuestion> GetQuestions() override;
  bool CurrentMarketNeedsRuleSelection() const;
  void GetRuleSetFavorite(std::function<void()> onAnswered);

  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
  base::Inject<interfaces::IMarketService> marketService;
};

}  // namespace maumau
