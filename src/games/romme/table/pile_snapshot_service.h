#pragma once

#include "games/romme/table/romme_piles_manager.h"
#include "shell/texts/localization.h"

namespace romme {

// Keeps the table as the service has it. With what it does, the service says what lies in the piles that it touched.
class PileSnapshotService {
 public:
  // Puts these piles right. When something lay elsewhere, one line tells the player; without a key, and while the match
  // so far is shown, none does. Nothing happens without a list.
  void HandlePileSnapshots(const std::optional<std::vector<PileSnapshot>>& snapshots, bool isLocalPlayer,
                           const std::string& notificationKey = {});

  // The order within a pile doesn't count.
  bool IsSnapshotDifferent(const std::vector<PileSnapshot>& snapshots) const;

 private:
  void ResetPilesBySnapshot(const std::vector<PileSnapshot>& snapshots, bool isLocalPlayer);
  void Fill(const RommePileVo& pile, const RommeCards& cards);
  // As this table numbers it.
  RommePileVo GetPile(const PileSnapshot& snapshot) const;

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<RommeClientModel> rommeClientModel;
  base::Inject<RommePilesManager> pilesManager;
  base::Inject<shell::L10N> l10n;
};

}  // namespace romme
