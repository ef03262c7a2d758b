#include "shared/design/player_avatars.h"

#include <algorithm>

#include "base/collections.h"

namespace shared {
namespace {

using Ids = std::vector<std::string>;

Ids Numbered(const std::string& name, int count) {
  Ids ids;
  for (int number = 1; number <= count; ++number) ids.push_back(name + std::to_string(number));
  return ids;
}

}  // namespace

Ids PlayerAvatars::GetAvatarIds(AvatarGenderEnum gender) const {
  if (gender == AvatarGenderEnum::Male) return Numbered("Avatar_Male_", 16);
  return gender == AvatarGenderEnum::Female ? Numbered("Avatar_Female_", 17) : Ids{};
}

Ids PlayerAvatars::GetAllAvatarIds() const {
  Ids ids = GetAvatarIds(AvatarGenderEnum::Male);
  for (std::string& id : GetAvatarIds(AvatarGenderEnum::Female)) ids.push_back(std::move(id));
  return ids;
}

Ids PlayerAvatars::GetDefaultPlayerAvatarIds() const {
  if (game == GameId::Skat) return GetAvatarIds(AvatarGenderEnum::Male);
  return game == GameId::Romme ? GetAvatarIds(AvatarGenderEnum::Female) : GetAllAvatarIds();
}

AvatarGenderEnum PlayerAvatars::GetAvatarGender(const std::string& avatarId) const {
  for (const auto gender : {AvatarGenderEnum::Male, AvatarGenderEnum::Female}) {
    if (base::Contains(GetAvatarIds(gender), avatarId)) return gender;
  }
  return AvatarGenderEnum::None;
}

std::string FindFreeAvatar(const IPlayerAvatars& avatars, const std::string& avatarId, const Ids& taken) {
  Ids ids = avatars.GetAvatarIds(avatars.GetAvatarGender(avatarId));
  std::rotate(ids.begin(), std::find(ids.begin(), ids.end(), avatarId), ids.end());
  const auto free =
      std::find_if(ids.begin(), ids.end(), [&](const std::string& id) { return !base::Contains(taken, id); });
  return free == ids.end() ? avatarId : *free;
}

}  // namespace shared
