#include "meta_ui/stickers/duplicates_tiles.h"

#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {
namespace {

using interfaces::BlimpMessages;
using shared::ItemConstants;

void ShowTimeline(shell::ProgressBarWidget& bar, TimelineProgress progress) {
  bar.InitPercent(static_cast<int>(progress), static_cast<int>(TimelineProgress::Full));
}

}  // namespace

void CollectionsDuplicatesScreenInitialItem::Init(int rank, TimelineProgress progress) {
  RankText->SetText(shell::GetFormattedNumber(rank));
  ShowTimeline(*ProgressBarWidget, progress);
}

void CollectionsDuplicatesScreenRewardItem::OnFirstFrame() {
  Button->Clicked.Subscribe(*this, [this] { Press(); });
}

void CollectionsDuplicatesScreenRewardItem::Init(int rankIndex, const std::vector<shared::Item>& rewardItems,
                                                 State newState, TimelineProgress progress) {
  rank = rankIndex;
  for (engine::Text* text : RankText) text->SetText(shell::GetFormattedNumber(rank + 1));
  for (ItemBoxWidget* box : RewardItemBox) {
    box->GetNode().SetActive(!rewardItems.empty());
    if (!rewardItems.empty()) box->SetItem(rewardItems.front(), GetLabel(rewardItems.front()), true);
  }
  ShowTimeline(*ProgressBarWidget, progress);
  SetState(newState);
}

std::string CollectionsDuplicatesScreenRewardItem::GetLabel(const shared::Item& item) const {
  if (ItemConstants::IsStickerPackId(item.Id)) return l10n->GetText(shell::LocaKeyHelper::GetItemNameKey(item));
  if (ItemConstants::IsTableTicketId(item.Id)) return l10n->GetText("TableTickets.Title");
  return shell::LocaKeyHelper::GetItemIconAmountText(item);
}

void CollectionsDuplicatesScreenRewardItem::SetState(State newState) {
  state = newState;
  LayerComposition->SetActiveLayer(base::NameOf(state));
}

void CollectionsDuplicatesScreenRewardItem::Press() {
  if (state == State::RewardUnlocked) return OnCollectReward.Raise();
  if (state == State::None) return;
  const bool isCollected = state == State::RewardCollected;
  if (!isCollected) Clips->Play("Shake");
  messageBus->Publish(BlimpMessages::Show{{},
                                          l10n->GetText(isCollected ? "Collections.Duplicates.Blimp.AlreadyCollected"
                                                                    : "Collections.Duplicates.Blimp.CollectMore")});
}

void CollectionsDuplicatesScreenHiddenRewardItem::OnFirstFrame() {
  Button->Clicked.Subscribe(*this, [this] {
    messageBus->Publish(BlimpMessages::Show{{}, l10n->GetText("Collections.Duplicates.Blimp.LockedReward")});
  });
}

}  // namespace meta_ui
