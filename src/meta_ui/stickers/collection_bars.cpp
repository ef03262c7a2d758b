#include "meta_ui/stickers/collection_bars.h"

#include "base/log.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace meta_ui {

using interfaces::UiCanvasList;

void CollectionsBottomBarPresenter::OnLoaded() {
  AlbumsButton->Clicked.Subscribe(
      *this, [this] { uiSystem->Open(uiCatalog->CollectionsAlbumOverviewScreen, UiCanvasList::Screens); });
  PacksButton->Clicked.Subscribe(*this, [this] { stickerCollectionService->OpenPackOpeningScreen(""); });
  DuplicatesButton->Clicked.Subscribe(
      *this, [this] { uiSystem->Open(uiCatalog->CollectionsDuplicatesScreen, UiCanvasList::Screens); });
  GetPacksButton->Clicked.Subscribe(*this, [this] {
    uiSystem->Open(uiCatalog->ShopScreen, UiCanvasList::Screens,
                   interfaces::ShopScreenUiData{{}, "CollectionsBottomBar", shared::ItemConstants::StickerPackPrefix});
  });
  StartShortAlbumButton->Clicked.Subscribe(*this, [this] { StartShortAlbum().Forget(); });
}

void CollectionsBottomBarPresenter::SetState(State state) {
  using enum State;
  const bool isRunning = state == ChapterOverviewRunningAlbum || state == StickerOverviewRunningAlbum;
  const bool isForJokers = state == ChapterOverviewUseJokers || state == StickerOverviewUseJokers;
  AlbumsButton->GetNode().SetActive(!isForJokers);
  PacksButton->GetNode().SetActive(isRunning);
  DuplicatesButton->GetNode().SetActive(isRunning);
  GetPacksButton->GetNode().SetActive(
      isRunning && !offersService->GetRunningOffersBySpot(shared::OfferSpotNames::GetSticker).empty());
  ShortAlbumPlace->SetActive(state == ChapterOverviewRunningAlbumComplete);
  if (JokersButton) JokersButton->GetNode().SetActive(false);
}

base::Task<> CollectionsBottomBarPresenter::StartShortAlbum() {
  StartShortAlbumButton->SetInteractable(false);
  try {
    co_await stickerCollectionService->CheckForCompletion();
    stickerCollectionService->CheckShortAlbumStartFlow();
  } catch (const base::Error& error) {
    base::LogWarning("No short album can begin yet: {}", error.what());
  }
  StartShortAlbumButton->SetInteractable(true);
}

void CollectionsDuplicateButtonWidget::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::StickerCollectionMessages::ProgressUpdated>(WhileOpen(),
                                                                                [this](const auto&) { Refresh(); });
  Refresh();
}

void CollectionsDuplicateButtonWidget::Refresh() {
  const auto* season = stickerCollectionService->GetCurrentSeasonProgress();
  if (!season) return DuplicateProgressBar->InitPercent(0, 1);
  ladder.ShowProgress(*DuplicateProgressBar, season->DuplicateRank, "");
}

}  // namespace meta_ui
