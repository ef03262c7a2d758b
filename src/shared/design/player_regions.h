#pragma once

#include <string>
#include <vector>

namespace shared {

// Where players may say they come from.
struct PlayerRegions {
  // "NA": no region.
  static const std::vector<std::string>& Common();
  static const std::vector<std::string>& Germany();
  static const std::vector<std::string>& France();
  static const std::vector<std::string>& Usa();
  // Three-letter country codes.
  static const std::vector<std::string>& Countries();
  // All of these but the states of the USA.
  static const std::vector<std::string>& AllRegions();
};

// Which regions the players of a market may pick. Each game has its own.
class IPlayerRegionProvider {
 public:
  virtual ~IPlayerRegionProvider() = default;
  virtual std::vector<std::string> GetRegionsByMarket(const std::string& market) const = 0;
};

enum class AvatarGenderEnum { None, Male, Female };

// The avatars of a game.
class IPlayerAvatars {
 public:
  virtual ~IPlayerAvatars() = default;
  virtual std::vector<std::string> GetAllAvatarIds() const = 0;
  virtual std::vector<std::string> GetDefaultPlayerAvatarIds() const = 0;
  virtual std::vector<std::string> GetAvatarIds(AvatarGenderEnum gender) const = 0;
  virtual AvatarGenderEnum GetAvatarGender(const std::string& avatarId) const = 0;
};

}  // namespace shared
