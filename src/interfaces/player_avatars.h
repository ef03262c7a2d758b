#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/drawing/sprites.h"
#include "interfaces/localization.h"
#include "shared/design/player_regions.h"

namespace interfaces {

// Turns avatar ids into pictures. An id that is a link is another player's own picture from the network.
class IPlayerAvatarService {
 public:
  virtual ~IPlayerAvatarService() = default;
  // By the id of the linked account that has the picture.
  virtual std::map<std::string, std::string> GetAvailableSocialAvatars() const = 0;
  using Answer = std::function<void(engine::Sprite* sprite, const std::string& avatarId)>;
  // Calls back at once or later, but never for a picture that can't be loaded.
  virtual void GetAvatarSprite(const std::string& avatarId, Answer callback) = 0;
  virtual bool IsAvatarExternal(const std::string& avatarId) const = 0;
};

// First names for made-up players, and how many of them are women or guests, in per cent.
class IFakePlayerNameProvider {
 public:
  virtual ~IFakePlayerNameProvider() = default;
  virtual const std::vector<std::string>& GetFakePlayerNames(std::optional<SystemLanguage> language,
                                                             shared::AvatarGenderEnum gender) = 0;
  virtual int GetFemaleRate() const = 0;
  virtual int GetGuestRate() const = 0;
};

}  // namespace interfaces
