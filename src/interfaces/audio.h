#pragma once

#include <memory>
#include <string>
#include <vector>

namespace interfaces {

// A sound by the name of its clip, with the volume it is played at. With several clips, each play takes one of them.
struct AudioClipDefinition {
  AudioClipDefinition(std::string name, float volume = 1)
      : AudioClipName(name), Volume(volume), Clips{std::move(name)} {}
  AudioClipDefinition(std::string name, std::vector<std::string> clips, float volume = 1)
      : AudioClipName(std::move(name)), Volume(volume), Clips(std::move(clips)) {}

  std::string AudioClipName;
  float Volume;
  std::vector<std::string> Clips;
};

struct AudioChannelNames {
  static constexpr const char* Master = "Master";
  static constexpr const char* Sfx = "Sfx";
  static constexpr const char* Music = "Music";
};

// The sounds that all games have; a game's own catalog adds to them.
struct AudioCatalog {
  virtual ~AudioCatalog() = default;
  AudioClipDefinition HomeScreenMusic{"HomeScreenMusic"}, InGameMusic{"InGameMusic"}, ButtonClick{"ButtonClick"},
      LevelUp{"LevelUp"}, VipRankUp{"VipRankUp"}, Promotion{"Promotion"},
      BonusWheelSpin{"BonusWheelSpin", {"BonusWheelSpin1", "BonusWheelSpin2", "BonusWheelSpin3"}},
      BonusWheelCoins{"BonusWheelCoins"}, BonusWheelReward{"BonusWheelReward"}, RoundWon{"RoundWon"},
      RoundLost{"RoundLost"}, GameWon{"GameWon"}, GameLost{"GameLost"}, Countdown{"Countdown"}, TimeOut{"TimeOut"},
      FlyingRewardStart{"FlyingRewardStart"}, FlyingRewardFly{"FlyingRewardFly"},
      FlyingRewardArrive{"FlyingRewardArrive"}, PurchaseSuccessful{"PurchaseSuccessful"}, MatchFound{"MatchFound"},
      TurnStarted{"TurnStarted"}, CollectionItemAppears{"CollectionItemAppears"},
      CollectionPackOpen{"CollectionPackOpen"}, CollectionFindPack{"CollectionFindPack"},
      CollectionItemFly{"CollectionItemFly"};
};

// Music and effects. A clip that can't be loaded is only logged.
class IAudioService {
 public:
  virtual ~IAudioService() = default;
  // From here on the channels follow what the player has muted.
  virtual void InitWithUserPrefs() = 0;
  virtual void ReleasedLoadedAssets() = 0;
  virtual void PreloadSfx(const AudioClipDefinition& clip) = 0;
  virtual void PlaySfx(const AudioClipDefinition& clip) = 0;
  // Does nothing when it loops already.
  virtual void PlaySfxLoop(const AudioClipDefinition& clip) = 0;
  virtual void StopSfxLoop(const AudioClipDefinition& clip) = 0;
  virtual void StopAllSfxLoops() = 0;
  // Fades from what plays to the new music.
  virtual void PlayMusic(const AudioClipDefinition& clip, float blendSeconds) = 0;
  virtual void StopMusic(float fadeSeconds) = 0;
  // Used while a video plays; not saved.
  virtual void SetMuteMaster(bool isMuted) = 0;
  // Kept in the player's preferences.
  virtual void SetMuteChannel(const std::string& channelName, bool isMuted) = 0;
  virtual bool IsChannelMuted(const std::string& channelName) const = 0;
};

}  // namespace interfaces
