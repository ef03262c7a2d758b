#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/task.h"
#include "foundation/message_bus.h"
#include "foundation/ui_data.h"
#include "foundation/ui_view_definition.h"
#include "shared/design/levels.h"
#include "shared/design/player_regions.h"
#include "shared/design/profile.h"

namespace interfaces {

struct PlayerProfileMessages {
  struct MyPublicProfileUpdated : foundation::IBusMessage {
    shared::PublicProfile MyPublicProfile;
  };
  struct MyPrivateProfileUpdated : foundation::IBusMessage {
    shared::PrivateProfile MyPrivateProfile;
  };
  struct PlayerLevelChanged : foundation::IBusMessage {
    int NewLevel = 0;
  };
};

struct VipRankMessages {
  // The player has reached a higher rank.
  struct VipRankUpdated : foundation::IBusMessage {};
};

struct EcoScalingMessages {
  // Prices and rewards may look different now.
  struct TiersUpdated : foundation::IBusMessage {};
};

struct PlayerProfilePopupUiData : foundation::IUiData {
  std::string Uid;
  bool OpenInViewMode = false;
};

struct LevelUpScreenUiData : foundation::IUiData {
  int NewLevel = 0;
  bool TransparentBackground = false;
};

struct VipRankUpScreenUiData : foundation::IUiData {
  int OldRank = 0;
  int NewRank = 0;
  bool TransparentBackground = false;
};

// The player's own profile, those of others, and made-up ones for seats that no human takes.
class IPlayerProfileService {
 public:
  virtual ~IPlayerProfileService() = default;
  // Ends when both own profiles are there.
  virtual base::Task<> MyProfilesStartListen() = 0;
  // Null until then.
  virtual const shared::PublicProfile* MyPublicProfile() const = 0;
  virtual const shared::PrivateProfile* MyPrivateProfile() const = 0;
  virtual base::Task<std::optional<shared::PublicProfile>> FetchPublicProfile(std::string userId) = 0;

  // The same user id looks the same to everybody; so do made-up players who share a name.
  virtual shared::PublicProfile CreateBotPublicProfile(const std::string& userId) const = 0;
  virtual shared::PublicProfile CreateFakePlayerBotPublicProfile(
      const std::string& userId, const std::vector<std::string>& blockedNames) const = 0;
  virtual shared::PublicProfile CreateFtuePlayerBotPublicProfile(const std::string& userId,
                                                                 shared::AvatarGenderEnum gender) const = 0;

  // Celebrate what the player has reached since the last time, one screen after the other, then call back. A call of
  // CheckPendingLevelUps() during its own celebration is ignored and never calls back. A level whose reward could not
  // be claimed only comes again in a call with `onComplete`, such as at the next visit to the lobby.
  virtual void CheckPendingLevelUps(std::function<void()> onComplete, bool transparentBackground,
                                    const foundation::UiCanvasLayerDefinition& layer) = 0;
  virtual void CheckPendingVipRankUps(std::function<void()> onComplete, bool transparentBackground,
                                      const foundation::UiCanvasLayerDefinition& layer) = 0;
  virtual void OpenMyPlayerInfoPopup() = 0;

  virtual shared::LevelDefinition GetLevelDefinition(int level) const = 0;
  virtual int GetXpToNextLevel() const = 0;
  virtual int GetXpToNextLevel(int level) const = 0;
  virtual bool IsMaxLevel(int level) const = 0;
  virtual base::Task<> ClaimLevelUpReward(int level) = 0;
  virtual bool IsMyFirstGame() const = 0;
};

}  // namespace interfaces
