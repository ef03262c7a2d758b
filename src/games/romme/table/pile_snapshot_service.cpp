#include "games/romme/table/pile_snapshot_service.h"

#include <algorithm>

#include "base/log.h"
#include "interfaces/blimp_messages.h"

namespace romme {

using Messages = RommeCoreGameBusMessages;

RommePileVo PileSnapshotService::GetPile(const PileSnapshot& snapshot) const {
  RommePileVo pile = snapshot.Pile;
  if (pile.Type == RommePileType::PlayerHand) {
    pile.Index = rommeClientModel->ConvertToLocalPlayerBasedIndex(pile.Index);
  }
  return pile;
}

RommePileView* PileSnapshotService::FindPileView(const PileSnapshot& snapshot) const {
  const RommePileVo pile = GetPile(snapshot);
  RommePileView* view = pilesManager->GetPileView(pile);
  if (!view) {
    base::LogWarning("[RommePilesManagerExtension.TryGetPileView] couldn't find pileView {} with index {} ({})",
                     base::NameOf(pile.Type), pile.Index, snapshot.Pile.Index);
  }
  return view;
}

bool PileSnapshotService::IsSnapshotDifferent(const std::vector<PileSnapshot>& snapshots) const {
  const auto melds = std::count_if(snapshots.begin(), snapshots.end(), [](const PileSnapshot& snapshot) {
    return snapshot.Pile.Type == RommePileType::Meld;
  });
  if (melds != pilesManager->GetNextEmptyMeldIndex()) return true;
  return std::any_of(snapshots.begin(), snapshots.end(), [this](const PileSnapshot& snapshot) {
    const RommePileView* view = FindPileView(snapshot);
    return !view || view->AmountCards() != static_cast<int>(snapshot.Cards.size()) ||
           std::any_of(snapshot.Cards.begin(), snapshot.Cards.end(),
                       [view](const RommeCardVo& card) { return !view->HasCardView(card.Id); });
  });
}

void PileSnapshotService::HandlePileSnapshots(const std::optional<std::vector<PileSnapshot>>& snapshots,
                                              bool isLocalPlayer, const std::string& notificationKey) {
  if (!snapshots) return;
  if (!notificationKey.empty() && !rommeClientModel->IsRejoining() && IsSnapshotDifferent(*snapshots)) {
    messageBus->Publish(interfaces::BlimpMessages::Show{.Text = l10n->GetText(notificationKey)});
  }
  ResetPilesBySnapshot(*snapshots, isLocalPlayer);
}

void PileSnapshotService::ResetPilesBySnapshot(const std::vector<PileSnapshot>& snapshots, bool isLocalPlayer) {
  messageBus->Publish(Messages::AbortCardInteraction{});
  for (const PileSnapshot& snapshot : snapshots) Fill(GetPile(snapshot), snapshot.Cards);
  messageBus->Publish(Messages::CleanEmptyMelds{});
  messageBus->Publish(Messages::BoardRevoked{.IsLocalPlayer = isLocalPlayer});
}

void PileSnapshotService::Fill(const RommePileVo& pile, const RommeCards& cards) {
  if (pile.Type == RommePileType::Meld && !pilesManager->GetPileView(pile)) {
    messageBus->Publish(Messages::MeldCreated{.MeldIndex = pile.Index, .Cards = cards});
  }
  RommePileView* view = pilesManager->GetPileView(pile);
  if (!view) {
    base::LogError("The table has no pile {}", ToString(pile));
    return;
  }
  for (const RommeCardVo& card : cards) {
    if (!view->HasCardView(card.Id)) pilesManager->MoveCardToPile(card.Id, pile);
  }
  // The player has sorted his hand himself.
  if (pile.Type != RommePileType::PlayerHand) {
    for (std::size_t place = 0; place < cards.size(); ++place) {
      match::PileCardView* card = view->GetCardView(cards[place].Id);
      if (card) view->MoveCardViewToIndex(*card, {.Position = static_cast<int>(place), .UpdateLayout = false});
    }
  }
  view->CompressLayout(1);
}

}  // namespace romme
