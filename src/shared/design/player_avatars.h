#pragma once

#include "shared/config/identities.h"
#include "shared/design/player_regions.h"

namespace shared {

// The faces that all games offer. Who has not chosen one gets one of the game's default ones.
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

// This face, or the next one of its kind that nobody has yet.
std::string FindFreeAvatar(const IPlayerAvatars& avatars, const std::string& avatarId,
                           const std::vector<std::string>& taken);

}  // namespace shared
