#include "meta_ui/stickers/duplicate_ladder.h"

namespace meta_ui {

const std::vector<shared::StickerDuplicateReward>& DuplicateLadder::Rewards() const {
  static const std::vector<shared::StickerDuplicateReward> none;
  const std::vector<shared::StickerDuplicatesDefinition>& ladders = *configService->Values().StickerDuplicates;
  return ladders.empty() ? none : ladders.front().Rewards;
}

shared::StickerDuplicateReward DuplicateLadder::RewardOf(int rank) const {
  const auto& rewards = Rewards();
  if (rewards.empty()) return {};
  return rewards[static_cast<std::size_t>(std::clamp(rank, 1, static_cast<int>(rewards.size())) - 1)];
}

void DuplicateLadder::ShowProgress(shell::ProgressBarWidget& bar, const shared::LevelRankInfo& rank,
                                   const std::string& textTemplate) const {
  if (IsAtTop(rank)) return bar.InitText(1, 1, "");
  bar.InitTextTemplate(rank.Points, RewardOf(rank.Rank).PointsRewardGoal, textTemplate);
}

}  // namespace meta_ui
