#pragma once

#include "shared/config/identities.h"
#include "shared/design/player_regions.h"

namespace shared {

// The avatars that all games offer. A player who hasn't chosen one gets one of the game's defaults.
class PlayerAvatars final : public IPlayerAvatars {
 public:
  explicit PlayerAvatars(GameId avatarGame) : game(avatarGame) {}

  // Men first.
  std::vector<std::string> GetAllAvatarIds() const override;
  std::vector<std::string> GetDefaultPlayerAvatarIds() const override;
  std::vector<std::string> GetAvatarIds(AvatarGenderEnum gender) const override;
  AvatarGenderEnum GetAvatarGender(const std::string& avatarId) const override;

 private:
  GameId game;
};

// This avatar, or the next free one of its gender. Also this one when none is free.
std::string FindFreeAvatar(const IPlayerAvatars& avatars, const std::string& avatarId,
                           const std::vector<std::string>& taken);

}  // namespace shared
