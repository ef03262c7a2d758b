#include "games/romme/table/romme_view_utils.h"

namespace romme::RommeViewUtils {

int CalculatePlayerHandScore(const std::vector<RommeCardView*>& cards) {
  int score = 0;
  for (const RommeCardView* card : cards) {
    if (!card->IsObfuscated()) score += RommeCoreGameSettings::RankScoreValues(card->GetCard().Rank);
  }
  return score;
}

float GetAnimationTimeMultiplierByPile(const RommePileView* source, const RommePileView* target) {
  return (source && source->IsOpponentsPile()) || (target && target->IsOpponentsPile()) ? 2 : 1;
}

}  // namespace romme::RommeViewUtils
