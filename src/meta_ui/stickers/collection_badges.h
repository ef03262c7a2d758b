#pragma once

#include "interfaces/sticker_collection.h"
#include "meta_ui/widgets/notification_badge.h"

namespace meta_ui {

// A sign that something in the collection waits for the player; hidden while nothing does.
class CollectionsNotificationBadge : public foundation::UiChildPresenter {
 protected:
  // 0: nothing waits.
  virtual int Count(const shared::StickerSeasonProgress& season) const = 0;
  virtual bool CallsForAttention(const shared::StickerSeasonProgress&) const { return false; }

 private:
  void OnBeforeOpen() override;
  void Refresh();

  engine::Child<NotificationBadgeWidget> NotificationContainer;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(CollectionsNotificationBadge, (foundation::UiChildPresenter), (), (), (NotificationContainer))
};

// Packs that aren't open yet.
class CollectionPacksNotificationBadgeWidget final : public CollectionsNotificationBadge {
  int Count(const shared::StickerSeasonProgress& season) const override;
  BOOST_DESCRIBE_CLASS(CollectionPacksNotificationBadgeWidget, (CollectionsNotificationBadge), (), (), ())
};

// Rewards for duplicates that can be taken.
class CollectionsDuplicatesNotificationBadgeWidget final : public CollectionsNotificationBadge {
  int Count(const shared::StickerSeasonProgress& season) const override;
  BOOST_DESCRIBE_CLASS(CollectionsDuplicatesNotificationBadgeWidget, (CollectionsNotificationBadge), (), (), ())
};

// Counts both, or shows that the album is full and another one can begin.
class CollectionsFeatureNotificationBadgeWidget final : public CollectionsNotificationBadge {
  int Count(const shared::StickerSeasonProgress& season) const override;
  bool CallsForAttention(const shared::StickerSeasonProgress& season) const override;
  BOOST_DESCRIBE_CLASS(CollectionsFeatureNotificationBadgeWidget, (CollectionsNotificationBadge), (), (), ())
};

}  // namespace meta_ui
