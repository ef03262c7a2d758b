#pragma once

#include "games/romme/table/romme_piles_manager.h"
#include "shell/texts/localization.h"

namespace romme {

// Keeps the table as the service has it. The service's messages list the cards of the piles that they change.
class PileSnapshotService {
 public:
  // Corrects these piles. A notice tells the player if a card lay elsewhere, unless there is no `notificationKey` or he
  // is catching up with the match. Does nothing without snapshots.
  void HandlePileSnapshots(const std::optional<std::vector<PileSnapshot>>& snapshots, bool isLocalPlayer,
                           const std::string& notificationKey = {});

  // The order within a pile doesn't count.
  bool IsSnapshotDifferent(const std::vector<PileSnapshot>& snapshots) const;

 private:
  void ResetPilesBySnapshot(const std::vector<PileSnapshot>& snapshots, bool isLocalPlayer);
  void Fill(const RommePileVo& pile, const RommeCards& cards);
  // As this table numbers it.
  RommePileVo GetPile(const PileSnapshot& snapshot) const;
  // Null, with a warning in the log, when the table has no such pile.
  RommePileView* FindPileView(const PileSnapshot& snapshot) const;

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<RommeClientModel> rommeClientModel;
  base::Inject<RommePilesManager> pilesManager;
  base::Inject<shell::L10N> l10n;
};

}  // namespace romme
