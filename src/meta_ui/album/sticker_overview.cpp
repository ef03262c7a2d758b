#include "meta_ui/album/sticker_overview.h"

#include <algorithm>

#include "base/collections.h"
#include "base/log.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/texts/loca_keys.h"

namespace meta_ui {

using interfaces::AlbumViewState;
using interfaces::UiCanvasList;
using shared::StickerCollectionExtensions;
using shell::LocaKeyHelper;

void CollectionsStickerOverviewScreenPresenter::OnLoaded() {
  CollectionsHeaderBarPresenter& header = *AlbumHeader->HeaderBar;
  header.BackButton->Clicked.Subscribe(*this, [this] { OpenChapterOverview(); });
  header.HomeButton->Clicked.Subscribe(
      *this, [this] { uiSystem->OpenMultipleCloseAllOthers({&uiCatalog->HomeScreen}, UiCanvasList::Screens); });
  header.InfoButton->Clicked.Subscribe(
      *this, [this] { uiSystem->Open(uiCatalog->CollectionsInfoScreen, UiCanvasList::Screens); });
  NextChapterLeftButton->Clicked.Subscribe(*this, [this] { TurnTo(chapterIdLeft); });
  NextChapterRightButton->Clicked.Subscribe(*this, [this] { TurnTo(chapterIdRight); });
}

void CollectionsStickerOverviewScreenPresenter::OpenChapterOverview() {
  uiSystem->OpenMultipleCloseAllOthers({&uiCatalog->CollectionsChapterOverviewScreen}, UiCanvasList::Screens);
}

bool CollectionsStickerOverviewScreenPresenter::BackButtonPressed() {
  OpenChapterOverview();
  return true;
}

void CollectionsStickerOverviewScreenPresenter::OnSetUiData() {
  if (!UiData) return;
  AlbumHeader->Clear();
  const auto* season = stickerCollectionService->GetCurrentSeasonProgress();
  if (season && UiData->AlbumViewState != AlbumViewState::OldAlbum)
    AlbumHeader->ShowSeason(season->EndDate, UiData->AlbumId != UiData->SubAlbumId);
  RefreshChapter(UiData->ChapterId);
}

void CollectionsStickerOverviewScreenPresenter::TurnTo(std::optional<int> chapterId) {
  if (!chapterId) return;
  MarkStickersAsSeen();
  RefreshChapter(*chapterId);
}

void CollectionsStickerOverviewScreenPresenter::RefreshChapter(int chapterId) {
  currentChapterId = chapterId;
  ListContainer->DestroyChildren();
  const auto album = stickerCollectionService->GetStickerCollectionAlbum(UiData->AlbumId);
  if (!album) return base::LogError("The design has no album {}", UiData->AlbumId);
  FindNeighbours(album->StickerAlbumDefinition);
  NextChapterLeftButton->GetNode().SetActive(chapterIdLeft.has_value());
  NextChapterRightButton->GetNode().SetActive(chapterIdRight.has_value());

  const std::string& name =
      StickerCollectionExtensions::GetChapterDefinition(album->StickerAlbumDefinition, chapterId)->ChapterName;
  AlbumHeader->HeaderBar->HeaderText->SetKey(LocaKeyHelper::GetStickerChapterName(name));
  const auto* progress = UiData->AlbumProgress
                             ? StickerCollectionExtensions::GetChapterProgress(*UiData->AlbumProgress, chapterId)
                             : nullptr;
  ShowReward(progress);
  AddStickers(*album, name, progress);
}

void CollectionsStickerOverviewScreenPresenter::FindNeighbours(const shared::StickerAlbumDefinition& album) {
  chapterIdLeft = chapterIdRight = {};
  const auto* own = StickerCollectionExtensions::GetSubAlbumDefinition(album, UiData->SubAlbumId);
  if (!own) return;
  bool isBehind = false;
  for (const auto& definition : album.Chapters) {
    const int chapterId = definition.ChapterId;
    const bool isOwn = std::any_of(own->Chapters.begin(), own->Chapters.end(),
                                   [&](const auto& chapter) { return chapter.ChapterId == chapterId; });
    if (!isOwn) continue;
    if (chapterId == currentChapterId) {
      isBehind = true;
    } else if (isBehind) {
      chapterIdRight = chapterId;
      return;
    } else {
      chapterIdLeft = chapterId;
    }
  }
  // A chapter of another album has no neighbours here.
  if (!isBehind) chapterIdLeft = {};
}

void CollectionsStickerOverviewScreenPresenter::ShowReward(const shared::StickerChapterProgress* progress) {
  using State = meta_ui::CollectionsBottomBarPresenter::State;
  const bool isRunning = UiData->AlbumViewState == AlbumViewState::RunningAlbum;
  CollectionsBottomBarPresenter->SetState(isRunning ? State::ChapterOverviewRunningAlbum
                                                    : State::ChapterOverviewOldAlbum);
  if (!isRunning) return;
  AlbumHeader->ShowReward(
      stickerCollectionService->GetChapterCompletionReward(UiData->AlbumId, UiData->SubAlbumId, currentChapterId),
      progress && progress->RewardCollected);
}

void CollectionsStickerOverviewScreenPresenter::AddStickers(const shared::StickerCollectionAlbum& album,
                                                            const std::string& chapterName,
                                                            const shared::StickerChapterProgress* progress) {
  constexpr std::size_t StickersPerPage = 6;
  const std::string& albumName = album.StickerAlbumDefinition.AlbumName;
  const std::set<int> unseen = stickerCollectionService->GetUnseenSticker(UiData->AlbumId);
  engine::Node* page = nullptr;
  std::size_t count = 0;
  for (const shared::StickerDefinition& sticker : album.GetStickerForChapter(currentChapterId)) {
    if (count++ % StickersPerPage == 0) page = &viewLoader->Build("album/Page", *ListContainer);
    const bool isCollected = progress && base::Contains(progress->StickerIds, sticker.StickerId);
    auto* tile = viewLoader->Build("stickers/AlbumSticker", *page).Get<CollectionsStickerItemWidget>();
    tile->Init(albumName, chapterName, sticker, isCollected, unseen.contains(sticker.StickerId), true, true, {});
    tile->ButtonClicked.Subscribe(
        *this, [this, zoom = interfaces::CollectionsStickerZoomScreenUiData{
                          {}, UiData->AlbumId, albumName, chapterName, sticker, isCollected, false}] {
          uiSystem->Open(uiCatalog->CollectionsStickerZoomScreen, UiCanvasList::Screens, zoom);
        });
  }
}

void CollectionsStickerOverviewScreenPresenter::MarkStickersAsSeen() {
  if (!UiData) return;
  const auto album = stickerCollectionService->GetStickerCollectionAlbum(UiData->AlbumId);
  if (!album) return;
  for (const shared::StickerDefinition& sticker : album->GetStickerForChapter(currentChapterId))
    stickerCollectionService->ViewUnseenSticker(UiData->AlbumId, sticker.StickerId);
}

void CollectionsStickerZoomScreenPresenter::OnLoaded() {
  InfoHeaderBarPresenter->CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
}

void CollectionsStickerZoomScreenPresenter::OnBeforeOpen() {
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

void CollectionsStickerZoomScreenPresenter::OnSetUiData() {
  if (!UiData) return;
  const shared::StickerDefinition& sticker = UiData->StickerDefinition;
  ListContainer->DestroyChildren();
  viewLoader->Build("album/LargeSticker", *ListContainer)
      .Get<CollectionsStickerItemWidget>()
      ->Init(UiData->AlbumName, UiData->ChapterName, sticker, UiData->IsCollected, UiData->IsNewSticker, false, false,
             {});
  StickerNameText->SetKey(LocaKeyHelper::GetStickerName(UiData->ChapterName, sticker.StickerName));
  InfoHeaderBarPresenter->HeaderText->SetKey(LocaKeyHelper::GetStickerChapterName(UiData->ChapterName));
}

bool CollectionsStickerZoomScreenPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace meta_ui
