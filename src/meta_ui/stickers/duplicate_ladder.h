#pragma once

#include <algorithm>

#include "backend/config/config_service.h"
#include "shared/design/sticker_design.h"
#include "shell/widgets/progress.h"

namespace meta_ui {

// The rewards of a season for duplicates. Ranks count from 1; a rank's entry is the reward for reaching the next one.
class DuplicateLadder {
 public:
  // The entries in the order of their ranks.
  const std::vector<shared::StickerDuplicateReward>& Rewards() const;
  // The last entry also counts for all higher ranks; without any entry there is nothing to win.
  shared::StickerDuplicateReward RewardOf(int rank) const;
  // The rank of the last entry is the top: there is no next one to reach.
  bool IsAtTop(const shared::LevelRankInfo& rank) const { return rank.Rank >= static_cast<int>(Rewards().size()); }
  void ShowProgress(shell::ProgressBarWidget& bar, const shared::LevelRankInfo& rank,
                    const std::string& textTemplate) const;

 private:
  base::Inject<backend::ConfigService> configService;
};

}  // namespace meta_ui
