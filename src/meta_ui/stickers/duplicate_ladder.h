#pragma once

#include <algorithm>

#include "backend/config/config_service.h"
#include "shared/design/sticker_design.h"
#include "shell/widgets/progress.h"

namespace meta_ui {

// What a season gives for duplicates. The entry of a rank, which counts from 1, leads on to the next one.
class DuplicateLadder {
 public:
  // The entries in the order of their ranks.
  const std::vector<shared::StickerDuplicateReward>& Rewards() const;
  // The last entry holds for all ranks beyond; without any entry there is nothing to win.
  shared::StickerDuplicateReward RewardOf(int rank) const;
  // The last entry leads nowhere.
  bool IsAtTop(const shared::LevelRankInfo& rank) const { return rank.Rank >= static_cast<int>(Rewards().size()); }
  void ShowProgress(shell::ProgressBarWidget& bar, const shared::LevelRankInfo& rank,
                    const std::string& textTemplate) const;

 private:
  base::Inject<backend::ConfigService> configService;
};

}  // namespace meta_ui
