#include "games/skat/skat_players.h"

#include <algorithm>

namespace skat {
namespace {

using shared::AvatarGenderEnum;
using Ids = std::vector<std::string>;

Ids Numbered(const std::string& name, int count) {
  Ids ids;
  for (int number = 1; number <= count; ++number) ids.push_back(name + std::to_string(number));
  return ids;
}

bool Contains(const Ids& ids, const std::string& id) {
  return std::find(ids.begin(), ids.end(), id) != ids.end();
}

}  // namespace

Ids SkatPlayerAvatars::GetAvatarIds(AvatarGenderEnum gender) const {
  if (gender == AvatarGenderEnum::Male) return Numbered("Avatar_Male_", 16);
  return gender == AvatarGenderEnum::Female ? Numbered("Avatar_Female_", 17) : Ids{};
}

Ids SkatPlayerAvatars::GetAllAvatarIds() const {
  Ids ids = GetAvatarIds(AvatarGenderEnum::Male);
  for (std::string& id : GetAvatarIds(AvatarGenderEnum::Female)) ids.push_back(std::move(id));
  return ids;
}

Ids SkatPlayerAvatars::GetDefaultPlayerAvatarIds() const {
  return GetAvatarIds(AvatarGenderEnum::Male);
}

AvatarGenderEnum SkatPlayerAvatars::GetAvatarGender(const std::string& avatarId) const {
  for (const auto gender : {AvatarGenderEnum::Male, AvatarGenderEnum::Female}) {
    if (Contains(GetAvatarIds(gender), avatarId)) return gender;
  }
  return AvatarGenderEnum::None;
}

Ids SkatPlayerRegions::GetRegionsByMarket(const std::string&) const {
  Ids regions = shared::PlayerRegions::Common();
  const Ids& german = shared::PlayerRegions::Germany();
  regions.insert(regions.end(), german.begin(), german.end());
  return regions;
}

}  // namespace skat
