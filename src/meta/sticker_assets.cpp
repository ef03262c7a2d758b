#include "meta/sticker_assets.h"

namespace meta {

base::Task<engine::Sprite*> StickerAssets::LoadChapterIcon(std::string albumName, std::string chapterName) {
  return LoadIcon("meta/Chapter_" + albumName + "_" + chapterName);
}

base::Task<engine::Sprite*> StickerAssets::LoadStickerIcon(std::string, std::string chapterName,
                                                           std::string stickerName) {
  return LoadIcon("meta/Sticker_" + chapterName + "_" + stickerName);
}

base::Task<engine::Sprite*> StickerAssets::LoadIcon(const std::string& name) const {
  engine::Sprites& sprites = stage->GetSprites();
  return base::Task<engine::Sprite*>::FromResult(sprites.Exists(name) ? sprites.Find(name) : nullptr);
}

}  // namespace meta
