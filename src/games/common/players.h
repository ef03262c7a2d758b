#pragma once

#include <map>

#include "meta/player_avatar_service.h"
#include "shared/design/player_regions.h"

namespace games {

// The faces that all games offer. Who has not chosen one gets one of the default ones.
class PlayerAvatars final : public shared::IPlayerAvatars {
 public:
  enum class Default { Men, Women, All };
  explicit PlayerAvatars(Default usual) : usualAvatars(usual) {}

  // Men first.
  std::vector<std::string> GetAllAvatarIds() const override;
  std::vector<std::string> GetDefaultPlayerAvatarIds() const override;
  std::vector<std::string> GetAvatarIds(shared::AvatarGenderEnum gender) const override;
  shared::AvatarGenderEnum GetAvatarGender(const std::string& avatarId) const override;

 private:
  Default usualAvatars;
};

// Where the players of a market may come from, "none of these" included.
class PlayerRegionProvider final : public shared::IPlayerRegionProvider {
 public:
  using Regions = std::vector<std::string>;
  // `others` holds for markets that have no list of their own.
  explicit PlayerRegionProvider(Regions others, std::map<std::string, Regions> markets = {})
      : otherMarkets(std::move(others)), byMarket(std::move(markets)) {}
  Regions GetRegionsByMarket(const std::string& market) const override;

 private:
  Regions otherMarkets;
  std::map<std::string, Regions> byMarket;
};

}  // namespace games
