#include "meta_ui/stickers/collection_badges.h"

namespace meta_ui {

using shared::StickerCollectionExtensions;

void CollectionsNotificationBadge::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::StickerCollectionMessages::ProgressUpdated>(WhileOpen(),
                                                                                [this](const auto&) { Refresh(); });
  Refresh();
}

void CollectionsNotificationBadge::Refresh() {
  const auto* season = stickerCollectionService->GetCurrentSeasonProgress();
  const bool callsForAttention = season && CallsForAttention(*season);
  const int count = season ? Count(*season) : 0;
  NotificationContainer->GetNode().SetActive(callsForAttention || count > 0);
  if (callsForAttention) return NotificationContainer->InitWithExclamationMark();
  NotificationContainer->InitWithAmount(count);
}

int CollectionPacksNotificationBadgeWidget::Count(const shared::StickerSeasonProgress& season) const {
  return StickerCollectionExtensions::GetTotalStickerPackCount(season);
}

int CollectionsDuplicatesNotificationBadgeWidget::Count(const shared::StickerSeasonProgress& season) const {
  return static_cast<int>(season.PendingDuplicateRewards.size());
}

int CollectionsFeatureNotificationBadgeWidget::Count(const shared::StickerSeasonProgress& season) const {
  return StickerCollectionExtensions::GetTotalStickerPackCount(season) +
         static_cast<int>(season.PendingDuplicateRewards.size());
}

bool CollectionsFeatureNotificationBadgeWidget::CallsForAttention(const shared::StickerSeasonProgress& season) const {
  return StickerCollectionExtensions::AllChapterCompleted(season.CurrentAlbumProgress);
}

}  // namespace meta_ui
