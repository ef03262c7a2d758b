#pragma once

#include "backend/appengine/tracker.h"
#include "foundation/view_loader.h"
#include "meta_ui/album/album_header.h"
#include "meta_ui/stickers/sticker_widgets.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// One chapter of an album: how full it is, and how many of its stickers are new. A press opens it.
class CollectionsChapterOverviewItem final : public engine::Component {
 public:
  using Chapter = interfaces::CollectionsStickerOverviewScreenUiData;
  void Init(const shared::StickerCollectionAlbum& album, Chapter newChapter, int newStickerCount);

 private:
  void OnFirstFrame() override;

  Chapter chapter;
  engine::Child<engine::Button> Button;
  engine::Child<CollectionsIconImage> IconImage;
  engine::Child<shell::ProgressBarWidget> ProgressBar;
  engine::Child<engine::Text> ChapterTitleText;
  engine::Child<NotificationBadgeWidget> NotificationBadge;
  engine::Child<engine::Node> Tick;
  // Behind the chapter's picture, and in front of its bar.
  engine::Children<engine::LayerComposition> LayerComposition;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(CollectionsChapterOverviewItem, (), (), (),
                       (Button, IconImage, ProgressBar, ChapterTitleText, NotificationBadge, Tick, LayerComposition))
};

// An album with its chapters: the main screen of the sticker collection.
class CollectionsChapterOverviewScreenPresenter final
    : public foundation::UiPresenterWith<interfaces::CollectionsChapterOverviewScreenUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  // In the form that the next screen takes, but still without a chapter.
  using Album = interfaces::CollectionsStickerOverviewScreenUiData;

  void OnLoaded() override;
  void OnOpened() override;
  void OnSetUiData() override;
  void OnBeforeClose() override;

  void Refresh();
  // None outside of a season.
  std::optional<Album> FindAlbum() const;
  void ShowState(const Album& shown);
  void AddChapters(const shared::StickerCollectionAlbum& album, const Album& shown);
  void BackToHomeScreen();

  std::string currentAlbumName;
  engine::Child<meta_ui::AlbumHeader> AlbumHeader;
  engine::Child<CollectionsHeaderBarPresenter> HeaderBarNoSeasonActive;
  engine::Child<meta_ui::CollectionsBottomBarPresenter> CollectionsBottomBarPresenter;
  engine::Child<engine::Node> ListContainer;
  engine::Child<engine::LayerComposition> LayerComposition;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<interfaces::IStickerAssets> stickerAssets;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(CollectionsChapterOverviewScreenPresenter,
                       (foundation::UiPresenterWith<interfaces::CollectionsChapterOverviewScreenUiData>), (), (),
                       (AlbumHeader, HeaderBarNoSeasonActive, CollectionsBottomBarPresenter, ListContainer,
                        LayerComposition))
};

}  // namespace meta_ui
