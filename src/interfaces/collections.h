#pragma once

#include <optional>
#include <string>

#include "base/task.h"
#include "foundation/ui_data.h"

namespace interfaces {

// Which album the collection opens with.
enum class PreferredAlbumViewState { ActiveMainAlbum, ActiveSubAlbum, OldAlbum };

struct CollectionsPackGrantingPopupUiData : foundation::IUiData {
  std::string StickerPackId;
};

// The albums that a player fills with stickers from packs.
class IStickerCollectionService {
 public:
  virtual ~IStickerCollectionService() = default;
  virtual base::Task<> StartService() = 0;
  virtual void OpenStickerCollectionScreen(PreferredAlbumViewState preferredAlbumViewState,
                                           std::optional<int> oldAlbumId, const std::string& uiReferrer) = 0;
  // The player level from which on there are stickers.
  virtual int GetFeatureUnlockLevel() const = 0;
};

// The cups on the player's shelf.
class ITrophyCollectionService {
 public:
  virtual ~ITrophyCollectionService() = default;
  virtual base::Task<> StartService() = 0;
};

}  // namespace interfaces
