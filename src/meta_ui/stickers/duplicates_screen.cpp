#include "meta_ui/stickers/duplicates_screen.h"

#include <algorithm>

#include "base/collections.h"
#include "engine/motion/node_tweens.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/texts/text_format.h"
#include "shell/widgets/scroll_helpers.h"

namespace meta_ui {

using interfaces::FlyingRewardsMessages;
using interfaces::UiCanvasList;

namespace {

// How much of the way from a tile to the next one is done. Tiles are numbered by rank; the first one counts as 0.
TimelineProgress ProgressBehind(int tile, const shared::LevelRankInfo& rank) {
  if (tile < rank.Rank - 1) return TimelineProgress::Full;
  return tile == rank.Rank - 1 && rank.Points > 0 ? TimelineProgress::Half : TimelineProgress::Empty;
}

}  // namespace

void CollectionsDuplicatesScreenPresenter::OnLoaded() {
  InfoHeaderBarPresenter->CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  InfoButton->Clicked.Subscribe(
      *this, [this] { uiSystem->Open(uiCatalog->CollectionsDuplicatesInfoScreen, UiCanvasList::Screens); });
}

bool CollectionsDuplicatesScreenPresenter::BackButtonPressed() {
  Close();
  return true;
}

void CollectionsDuplicatesScreenPresenter::OnBeforeOpen() {
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
  ContentCanvasGroup->Alpha = 0;
}

void CollectionsDuplicatesScreenPresenter::OnOpened() {
  messageBus->Subscribe<interfaces::StickerCollectionMessages::ProgressUpdated>(WhileOpen(),
                                                                                [this](const auto&) { Refresh(); });
  if (const auto* season = stickerCollectionService->GetCurrentSeasonProgress()) {
    startRankOnOpen = FindStartRank(*season);
  }
  Refresh();
  ShowTimeline().Forget();
}

int CollectionsDuplicatesScreenPresenter::FindStartRank(const shared::StickerSeasonProgress& season) const {
  const int start = std::max(1, season.DuplicateRank.Rank - RanksBehind);
  const auto& pending = season.PendingDuplicateRewards;
  const auto first = std::min_element(pending.begin(), pending.end());
  return first == pending.end() ? start : std::max(1, std::min(start, *first - 1));
}

int CollectionsDuplicatesScreenPresenter::FindEndRank(const shared::LevelRankInfo& rank) const {
  const int count = static_cast<int>(ladder.Rewards().size());
  return ladder.IsAtTop(rank) ? count : std::min(rank.Rank + RanksAhead, count - 1);
}

void CollectionsDuplicatesScreenPresenter::Refresh() {
  ListContainer->DestroyChildren();
  rewardItems.clear();
  const auto* season = stickerCollectionService->GetCurrentSeasonProgress();
  if (!season) return Close();
  const shared::LevelRankInfo& rank = season->DuplicateRank;
  CurrentRankText->SetText(shell::GetFormattedNumber(rank.Rank));
  NextRankText->SetText(shell::GetFormattedNumber(rank.Rank + 1));
  const bool isAtTop = ladder.IsAtTop(rank);
  NextRank->SetActive(!isAtTop);
  HintText->SetActive(!isAtTop);
  ExplanationText->SetKey(isAtTop ? "Duplicates.AllReached" : "Duplicates.Explanation");
  ladder.ShowProgress(*DuplicateProgressBar, rank, "{0}/{1}");

  viewLoader->Build("stickers/DuplicatesStart", *ListContainer)
      .Get<CollectionsDuplicatesScreenInitialItem>()
      ->Init(startRankOnOpen, ProgressBehind(0, rank));
  const int end = FindEndRank(rank);
  for (int tile = startRankOnOpen; tile < end; ++tile) AddRank(tile, *season);
  AddHiddenRewards(static_cast<int>(ladder.Rewards().size()) - end);
}

// At most `MostHidden` of them.
void CollectionsDuplicatesScreenPresenter::AddHiddenRewards(int count) {
  if (count <= 0 && !rewardItems.empty()) rewardItems.back()->EndTimeline();
  for (int left = std::min(count, MostHidden); left > 0; --left) {
    viewLoader->Build("stickers/DuplicatesHidden", *ListContainer)
        .Get<CollectionsDuplicatesScreenHiddenRewardItem>()
        ->Init(left > 1);
  }
}

void CollectionsDuplicatesScreenPresenter::AddRank(int rank, const shared::StickerSeasonProgress& season) {
  using enum RewardItem::State;
  const auto& pending = season.PendingDuplicateRewards;
  const bool isPending = base::Contains(pending, rank + 1);
  auto* item = viewLoader->Build("stickers/DuplicatesReward", *ListContainer).Get<RewardItem>();
  item->Init(rank, ladder.RewardOf(rank).RewardItems,
             rank >= season.DuplicateRank.Rank ? RewardLocked
             : isPending                       ? RewardUnlocked
                                               : RewardCollected,
             ProgressBehind(rank, season.DuplicateRank));
  item->OnCollectReward.Subscribe(*this, [this, rank] { CollectReward(rank).Forget(); });
  rewardItems.push_back(item);
}

engine::Node* CollectionsDuplicatesScreenPresenter::FindRewardToShow() const {
  for (const auto state : {RewardItem::State::RewardUnlocked, RewardItem::State::RewardLocked}) {
    const auto found = std::find_if(rewardItems.begin(), rewardItems.end(),
                                    [state](const RewardItem* item) { return item->GetState() == state; });
    if (found != rewardItems.end()) return &(*found)->GetNode();
  }
  return nullptr;
}

base::Routine CollectionsDuplicatesScreenPresenter::ShowTimeline() {
  co_await base::EndOfFrame();
  if (const engine::Node* reward = FindRewardToShow()) {
    shell::ScrollRectExtensions::ScrollToCenter(*ContentScrollRect, *reward, 0, shell::ScrollRectAxis::Horizontal);
  }
  engine::FadeTo(*ContentCanvasGroup, 1, FadeTime);
}

base::Task<> CollectionsDuplicatesScreenPresenter::CollectReward(int rank) {
  messageBus->Publish(FlyingRewardsMessages::ClearTargets{});
  const auto reply = co_await stickerCollectionFunctions->GetDuplicateReward({.Rank = rank});
  if (!reply || reply->ErrorCode != shared::RequestErrorCode::Success) co_return;
  // The update may have arrived first, and replaced the tiles.
  const auto tile = std::find_if(rewardItems.begin(), rewardItems.end(),
                                 [rank](const RewardItem* item) { return item->GetRankIndex() == rank; });
  if (tile == rewardItems.end()) co_return;
  (*tile)->MarkCollected();
  const auto items = ladder.RewardOf(rank).RewardItems;
  if (items.empty()) co_return;
  messageBus->Publish(FlyingRewardsMessages::ShowDefaultOnTargets{
      {}, items.front(), &(*tile)->GetNode(), interfaces::FlyingRewardsStyleHelper::GetStyleForItem(items.front())});
}

}  // namespace meta_ui
