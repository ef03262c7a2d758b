#include "meta_ui/stickers/sticker_widgets.h"

#include <algorithm>
#include <array>

#include "engine/motion/node_tweens.h"
#include "engine/views/attributes.h"
#include "meta_ui/widgets/items.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using shell::LocaKeyHelper;

void CollectionsIconImage::Configure(engine::Attributes&) {
  image = GetNode().Get<engine::Image>();
  if (!image) image = &GetNode().Add<engine::Image>();
  image->SetKeepAspect(true);
  shownColor = image->GetColor();
}

void CollectionsIconImage::SetAlbumIcon(const std::string& albumName) {
  ShowCover(IconHelper::GetStickerAlbumIcon(albumName));
}

void CollectionsIconImage::SetShortAlbumIcon(int number) {
  ShowCover(IconHelper::GetShortAlbumIcon(number));
}

void CollectionsIconImage::ShowCover(const std::string& name) {
  Forget();
  const std::string icon = "icons/" + name;
  image->SetSprite(GetStage().GetSprites().Exists(icon) ? icon : "icons/unknown");
  image->SetColor(shownColor);
}

void CollectionsIconImage::SetChapterIcon(const std::string& albumName, const std::string& chapterName) {
  Load(stickerAssets->LoadChapterIcon(albumName, chapterName));
}

void CollectionsIconImage::SetStickerIcon(const std::string& albumName, const std::string& chapterName,
                                          const std::string& stickerName) {
  Load(stickerAssets->LoadStickerIcon(albumName, chapterName, stickerName));
}

void CollectionsIconImage::Load(base::Task<engine::Sprite*> picture) {
  Forget();
  image->SetAlpha(0);
  loading = Show(std::move(picture));
}

base::Routine CollectionsIconImage::Show(base::Task<engine::Sprite*> picture) {
  image->SetSprite(co_await picture);
  fade = engine::FadeTo(*image, static_cast<float>(shownColor.a) / 255, FadeTime);
}

void CollectionsIconImage::Forget() {
  loading.Stop();
  fade.Kill();
}

void RunningAlbumCover::OnEnabled() {
  const auto* season = stickerCollectionService->GetCurrentSeasonProgress();
  const auto album = season ? stickerCollectionService->GetStickerCollectionAlbum(season->AlbumId) : std::nullopt;
  if (album)
    GetNode().Get<engine::Image>()->SetSprite("icons/" +
                                              IconHelper::GetStickerAlbumIcon(album->StickerAlbumDefinition.AlbumName));
}

void StickerRarityLook::Configure(engine::Attributes& attributes) {
  frame = attributes.Text("frame");
}

void StickerRarityLook::Show(shared::StickerRarity rarity) {
  static constexpr std::array<engine::Color, 5> lights{
      {{0xEB, 0xD3, 0xAE}, {0x9F, 0xE0, 0x8A}, {0x8F, 0xD4, 0xFF}, {0xE8, 0x9A, 0xF0}, {0xFF, 0xC1, 0x3B}}};
  // The backend may have rarer stickers than this version of the app knows.
  const auto index = std::min(static_cast<std::size_t>(rarity), lights.size() - 1);
  const auto known = static_cast<shared::StickerRarity>(index);
  Frame->SetSprite(frame + "_" + std::to_string(index + 1));
  const std::string gem = "icons/StickerRarity_" + std::string{shared::StickerRarityExtension::ToCachedString(known)};
  for (engine::Image* image : Gem) image->SetSprite(gem);
  if (LightColor) LightColor->SetColor(lights.at(index));
}

void CollectionsStickerItemWidget::OnFirstFrame() {
  Button->Clicked.Subscribe(*this, [this] { ButtonClicked.Raise(); });
}

void CollectionsStickerItemWidget::Init(const std::string& albumName, const std::string& chapterName,
                                        const shared::StickerDefinition& definition, bool isCollected, bool isNew,
                                        bool isClickable, bool showsName, std::optional<int> points) {
  stickerDefinition = definition;
  duplicatePoints = points;
  for (engine::Text* text : StickerNameText) {
    l10n->SetText(text, LocaKeyHelper::GetStickerName(chapterName, definition.StickerName));
    text->GetNode().SetActive(showsName);
  }
  Button->SetInteractable(isClickable);
  NotificationBadge->SetActive(isNew);
  DuplicateSign->SetActive(points.has_value());
  if (points) DuplicatePointsText->SetText("+" + shell::GetFormattedNumber(*points));
  for (CollectionsIconImage* icon : IconImage) icon->SetStickerIcon(albumName, chapterName, definition.StickerName);
  StickerRarityLook->Show(definition.Rarity);
  Animator->SetInteger("Rarity", static_cast<int>(definition.Rarity));
  if (LayerComposition) LayerComposition->SetActiveLayer(isCollected ? "Unlocked" : "Locked");
}

}  // namespace meta_ui
