#pragma once

#include "base/container.h"
#include "engine/stage.h"
#include "interfaces/sticker_collection.h"

namespace meta {

// Turns the names of the design into the pictures of the albums. The stage keeps pictures that are shown and lets go of
// those that aren't, so there is nothing to unload.
class StickerAssets final : public interfaces::IStickerAssets {
 public:
  base::Task<engine::Sprite*> LoadChapterIcon(std::string albumName, std::string chapterName) override;
  base::Task<engine::Sprite*> LoadStickerIcon(std::string albumName, std::string chapterName,
                                              std::string stickerName) override;
  void UnloadAlbum(const std::string&) override {}

 private:
  base::Task<engine::Sprite*> LoadIcon(const std::string& name) const;

  base::Inject<engine::Stage> stage;
};

}  // namespace meta
