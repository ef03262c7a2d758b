#pragma once

#include "meta/player_avatar_service.h"
#include "shared/design/player_regions.h"

namespace skat {

class SkatPlayerAvatars final : public shared::IPlayerAvatars {
 public:
  // Men first.
  std::vector<std::string> GetAllAvatarIds() const override;
  std::vector<std::string> GetDefaultPlayerAvatarIds() const override;
  std::vector<std::string> GetAvatarIds(shared::AvatarGenderEnum gender) const override;
  shared::AvatarGenderEnum GetAvatarGender(const std::string& avatarId) const override;
};

class SkatPlayerRegions final : public shared::IPlayerRegionProvider {
 public:
  std::vector<std::string> GetRegionsByMarket(const std::string& market) const override;
};

struct SkatMarketConfig {
  static std::vector<std::string> GetAvailableMarkets() { return {"international"}; }
};

// In per cent, among made-up players.
constexpr int FemaleRate = 15;
constexpr int GuestRate = 0;

}  // namespace skat
