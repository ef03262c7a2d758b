#include "meta_ui/stickers/finished_albums.h"

#include "shell/texts/loca_keys.h"

namespace meta_ui {

void CollectionsFinishedAlbumTile::Init(const shared::AlbumInfo& info, const std::string& name) {
  ProgressBar->InitTextTemplate(info.Collected, info.Total, "{0}/{1}");
  l10n->SetText(AlbumTitleText.Get(), shell::LocaKeyHelper::GetStickerAlbumName(name));
  AlbumIcon->SetAlbumIcon(name);
}

void CollectionsFinishedAlbumsWidget::Init(const std::vector<shared::AlbumInfo>& albums) {
  engine::Node& list = ListContainer->GetContent();
  list.DestroyChildren();
  NoContentInfo->SetActive(true);
  for (const shared::AlbumInfo& info : albums) {
    const auto album = stickerCollectionService->GetStickerCollectionAlbum(info.AlbumId);
    // The design may no longer have an album that the player once had.
    if (!album) continue;
    auto* tile = viewLoader->Build("stickers/FinishedAlbum", list).Get<CollectionsFinishedAlbumTile>();
    tile->Init(info, album->StickerAlbumDefinition.AlbumName);
    NoContentInfo->SetActive(false);
  }
}

}  // namespace meta_ui
