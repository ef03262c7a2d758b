#include "meta_ui/stickers/finished_albums.h"

#include "shell/texts/loca_keys.h"

namespace meta_ui {

void CollectionsFinishedAlbumTile::Init(const shared::AlbumInfo& info) {
  ProgressBar->InitTextTemplate(info.Collected, info.Total, "{0}/{1}");
  const auto album = stickerCollectionService->GetStickerCollectionAlbum(info.AlbumId);
  if (!album) return;
  const std::string& name = album->StickerAlbumDefinition.AlbumName;
  l10n->SetText(AlbumTitleText.Get(), shell::LocaKeyHelper::GetStickerAlbumName(name));
  AlbumIcon->SetAlbumIcon(name);
}

void CollectionsFinishedAlbumsWidget::Init(std::vector<shared::AlbumInfo> albums) {
  // The design may have lost some since the player had them.
  std::erase_if(albums, [this](const shared::AlbumInfo& album) {
    return !stickerCollectionService->GetStickerCollectionAlbum(album.AlbumId);
  });
  engine::Node& list = ListContainer->GetContent();
  list.DestroyChildren();
  NoContentInfo->SetActive(albums.empty());
  for (const shared::AlbumInfo& album : albums) {
    viewLoader->Build("stickers/FinishedAlbum", list).Get<CollectionsFinishedAlbumTile>()->Init(album);
  }
}

}  // namespace meta_ui
