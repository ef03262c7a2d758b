#include "meta_ui/album/album_overview.h"

#include "shell/texts/loca_keys.h"

namespace meta_ui {

using interfaces::PreferredAlbumViewState;
using shared::StickerCollectionExtensions;

void CollectionsAlbumOverviewItem::OnFirstFrame() {
  Button->Clicked.Subscribe(*this, [this] {
    stickerCollectionService->OpenStickerCollectionScreen(
        isOldAlbum ? PreferredAlbumViewState::OldAlbum : PreferredAlbumViewState::ActiveMainAlbum,
        isOldAlbum ? std::make_optional(albumId) : std::nullopt, "CollectionsAlbumOverviewScreen");
  });
}

void CollectionsAlbumOverviewItem::Init(const shared::StickerCollectionAlbum& album, bool isOld) {
  albumId = album.StickerAlbumDefinition.AlbumId;
  isOldAlbum = isOld;
  CurrentAlbumIndicator->SetActive(!isOld);
  const std::string& name = album.StickerAlbumDefinition.AlbumName;
  AlbumTitleText->SetKey(shell::LocaKeyHelper::GetStickerAlbumName(name));
  AlbumIcon->SetAlbumIcon(name);

  const auto* progress = stickerCollectionService->GetOldAlbumProgress(albumId);
  const auto* season = stickerCollectionService->GetCurrentSeasonProgress();
  // While a short album runs, the full one is among the old ones.
  if (!progress && season) progress = &season->CurrentAlbumProgress;
  const int collected = progress ? StickerCollectionExtensions::GetCollectedStickerCount(*progress) : 0;
  const int total = album.GetTotalStickerCount(albumId);
  ProgressBar->InitTextTemplate(collected, total, "{0}/{1}");
  CompleteSign->SetActive(collected == total);
}

void CollectionsAlbumOverviewTeaserItem::OnFirstFrame() {
  Button->Clicked.Subscribe(*this, [this] {
    messageBus->Publish(interfaces::BlimpMessages::Show{{}, l10n->GetText("Collections.AlbumOverview.Blimp.Teaser")});
  });
}

void CollectionsAlbumOverviewScreenPresenter::OnLoaded() {
  InfoHeaderBarPresenter->CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
}

void CollectionsAlbumOverviewScreenPresenter::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::StickerCollectionMessages::ProgressUpdated>(WhileOpen(),
                                                                                [this](const auto&) { Refresh(); });
  Refresh();
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

void CollectionsAlbumOverviewScreenPresenter::Refresh() {
  ListContainer->DestroyChildren();
  const auto* season = stickerCollectionService->GetCurrentSeasonProgress();
  if (season) AddAlbum(season->AlbumId, false);
  for (const shared::StickerAlbumProgress& old : stickerCollectionService->GetOldAlbumProgress()) {
    if (!season || old.SubAlbumId != season->AlbumId) AddAlbum(old.SubAlbumId, true);
  }
  viewLoader->Build("album/NextAlbum", *ListContainer);
}

void CollectionsAlbumOverviewScreenPresenter::AddAlbum(int albumId, bool isOld) {
  const auto album = stickerCollectionService->GetStickerCollectionAlbum(albumId);
  // The design may no longer have an album that the player once had.
  if (album) viewLoader->Build("album/Album", *ListContainer).Get<CollectionsAlbumOverviewItem>()->Init(*album, isOld);
}

bool CollectionsAlbumOverviewScreenPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace meta_ui
