#pragma once

#include "backend/appengine/tracker.h"
#include "foundation/view_loader.h"
#include "meta_ui/album/album_header.h"
#include "meta_ui/stickers/sticker_widgets.h"
#include "shell/widgets/header_bars.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// The stickers of a chapter, in an open book. Those that are new count as seen when the player turns to another chapter
// or leaves.
class CollectionsStickerOverviewScreenPresenter final
    : public foundation::UiPresenterWith<interfaces::CollectionsStickerOverviewScreenUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnSetUiData() override;
  // Not in OnClosed(): the album opens before that, and shows how many stickers are new.
  void OnBeforeClose() override { MarkStickersAsSeen(); }

  void OpenChapterOverview();
  void TurnTo(std::optional<int> chapterId);
  void RefreshChapter(int chapterId);
  // The chapters before and after the current one, as far as they belong to the player's album.
  void FindNeighbours(const shared::StickerAlbumDefinition& album);
  void ShowReward(const shared::StickerChapterProgress* progress);
  void AddStickers(const shared::StickerCollectionAlbum& album, const std::string& chapterName,
                   const shared::StickerChapterProgress* progress);
  void MarkStickersAsSeen();

  int currentChapterId = 0;
  std::optional<int> chapterIdLeft, chapterIdRight;
  engine::Child<meta_ui::AlbumHeader> AlbumHeader;
  engine::Child<meta_ui::CollectionsBottomBarPresenter> CollectionsBottomBarPresenter;
  engine::Child<engine::Button> NextChapterLeftButton, NextChapterRightButton;
  engine::Child<engine::Node> ListContainer;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(CollectionsStickerOverviewScreenPresenter,
                       (foundation::UiPresenterWith<interfaces::CollectionsStickerOverviewScreenUiData>), (), (),
                       (AlbumHeader, CollectionsBottomBarPresenter, NextChapterLeftButton, NextChapterRightButton,
                        ListContainer))
};

// One sticker, as large as the screen allows.
class CollectionsStickerZoomScreenPresenter final
    : public foundation::UiPresenterWith<interfaces::CollectionsStickerZoomScreenUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;

  engine::Child<shell::InfoHeaderBarPresenter> InfoHeaderBarPresenter;
  engine::Child<engine::Node> ListContainer;
  engine::Child<engine::Text> StickerNameText;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(CollectionsStickerZoomScreenPresenter,
                       (foundation::UiPresenterWith<interfaces::CollectionsStickerZoomScreenUiData>), (), (),
                       (InfoHeaderBarPresenter, ListContainer, StickerNameText))
};

}  // namespace meta_ui
