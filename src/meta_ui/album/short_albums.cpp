#include "meta_ui/album/short_albums.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using interfaces::UiCanvasList;
using shell::LocaKeyHelper;

void CollectionsShortAlbumTeaserPopupPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  OkButton->Clicked.Subscribe(*this, [this] {
    Close();
    uiSystem->Open(uiCatalog->CollectionsShortAlbumSelectionScreen, UiCanvasList::Screens);
  });
}

// Closes when the next season begins, which starts with an empty album.
void CollectionsShortAlbumTeaserPopupPresenter::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::StickerCollectionMessages::ProgressUpdated>(WhileOpen(), [this](const auto&) {
    const auto* season = stickerCollectionService->GetCurrentSeasonProgress();
    if (!season || !season->CurrentAlbumProgress.RewardCollected) Close();
  });
}

bool CollectionsShortAlbumTeaserPopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

void CollectionsShortAlbumSelectionScreenItemView::OnFirstFrame() {
  Button->Clicked.Subscribe(*this, [this] { OnSelectSubAlbum.Raise(subAlbumId); });
}

void CollectionsShortAlbumSelectionScreenItemView::Init(const shared::StickerAlbumDefinition& album,
                                                        const shared::StickerSubAlbumDefinition& shortAlbum,
                                                        int place) {
  subAlbumId = shortAlbum.SubAlbumId;
  CollectionsIconImage->SetShortAlbumIcon(place);
  AlbumNameText->SetKey(LocaKeyHelper::GetStickerAlbumName(album.AlbumName));
  l10n->SetText(ChapterAmountText.Get(), "Collections.ShortAlbumSelection.ChapterAmount",
                {shell::GetFormattedNumber(static_cast<int>(shortAlbum.Chapters.size()))});
  const auto rewards = stickerCollectionService->GetTotalRewards(album.AlbumId, subAlbumId);
  RewardText->GetNode().SetActive(!rewards.empty());
  if (!rewards.empty()) {
    l10n->SetText(RewardText.Get(), "Collections.ShortAlbumSelection.Win",
                  {LocaKeyHelper::GetItemIconAmountText(rewards.front())});
  }
}

void CollectionsShortAlbumSelectionScreenPresenter::OnLoaded() {
  InfoHeaderBarPresenter->CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
}

void CollectionsShortAlbumSelectionScreenPresenter::OnSetUiData() {
  const auto* season = stickerCollectionService->GetCurrentSeasonProgress();
  if (!season) return Close();
  const double secondsLeft = std::chrono::duration<double>(season->EndDate - serverClock->UtcServer()).count();
  base::CallAfter(WhileOpen(), secondsLeft, [this] { Close(); }).Forget();
  TimerText->SetEndTime(season->EndDate, "Generic.EndsIn");
  ListContainer->DestroyChildren();
  const auto album = stickerCollectionService->GetStickerCollectionAlbum(season->AlbumId);
  if (!album) return;
  int place = 0;
  for (const shared::StickerSubAlbumDefinition& shortAlbum : album->GetShortAlbums()) {
    auto* item =
        viewLoader->Build("album/ShortAlbum", *ListContainer).Get<CollectionsShortAlbumSelectionScreenItemView>();
    item->Init(album->StickerAlbumDefinition, shortAlbum, ++place);
    item->OnSelectSubAlbum.Subscribe(*this, [this](int subAlbumId) { StartAlbum(subAlbumId).Forget(); });
  }
}

base::Task<> CollectionsShortAlbumSelectionScreenPresenter::StartAlbum(int subAlbumId) {
  co_await stickerCollectionService->StartShortAlbum(subAlbumId);
  Close();
}

bool CollectionsShortAlbumSelectionScreenPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace meta_ui
