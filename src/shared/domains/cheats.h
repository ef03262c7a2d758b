#pragma once

#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <vector>

#include "base/time.h"
#include "shared/design/item.h"
#include "shared/design/store.h"
#include "shared/wire/backend_response.h"

// Functions that put an account into a wanted state, for developers and testers.
namespace shared::CheatsRequests {

// None of them answers with data; some take none either.
struct Cheat {
  using RequestPayload = EmptyPayload;
  using ResponsePayload = EmptyPayload;
};

struct AddRewards : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_AddRewards";
  struct RequestPayload {
    std::vector<Item> ItemsToAdd;
  };
};
BOOST_DESCRIBE_STRUCT(AddRewards::RequestPayload, (), (ItemsToAdd))

struct SetLevel : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_SetLevel";
  struct RequestPayload {
    int LevelToSet = 0;
  };
};
BOOST_DESCRIBE_STRUCT(SetLevel::RequestPayload, (), (LevelToSet))

struct JumpToNextSeason : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_JumpToNextSeason";
  struct RequestPayload {
    std::string LeagueId;
  };
};
BOOST_DESCRIBE_STRUCT(JumpToNextSeason::RequestPayload, (), (LeagueId))

struct CheckLeagueStatus : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_CheckLeagueStatus";
};

struct SetInventoryFunction : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_SetInventory";
  struct RequestPayload {
    std::vector<Item> Items;
  };
};
BOOST_DESCRIBE_STRUCT(SetInventoryFunction::RequestPayload, (), (Items))

struct FinishTimers : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_FinishTimers";
  struct RequestPayload {
    std::vector<std::string> TimerToFinish;
  };
};
BOOST_DESCRIBE_STRUCT(FinishTimers::RequestPayload, (), (TimerToFinish))

struct SetEcoScalingGroup : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_SetEcoScalingGroup";
  struct RequestPayload {
    std::string GroupId;
    int Tier = 0;
  };
};
BOOST_DESCRIBE_STRUCT(SetEcoScalingGroup::RequestPayload, (), (GroupId, Tier))

struct SetLeagueDivision : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_SetLeagueDivision";
  struct RequestPayload {
    std::string LeagueId;
    int Division = 0;
  };
};
BOOST_DESCRIBE_STRUCT(SetLeagueDivision::RequestPayload, (), (LeagueId, Division))

struct AddPurchase : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_AddPurchase";
  struct RequestPayload {
    std::string PackageId;
    std::string TransactionId;
    shared::Store Store = shared::Store::Google;
    std::string BuyTrigger;
  };
};
BOOST_DESCRIBE_STRUCT(AddPurchase::RequestPayload, (), (PackageId, TransactionId, Store, BuyTrigger))

struct ResetAdViews : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_ResetAdViews";
};

struct ClearTableValueHistory : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_ClearTableValueHistory";
};

struct ClearOfferHistory : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_ClearOfferHistory";
};

struct ClearOfferInterstitialHistory : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_ClearOfferInterstitialHistory";
};

struct ScheduleTournament : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_ScheduleTournament";
  struct RequestPayload {
    std::string DefinitionId;
    std::string TrophyId;
    base::TimePoint StartTime = base::NoTime;
    base::TimePoint EndTime = base::NoTime;
    bool UseBufferTimes = false;
    std::optional<base::TimePoint> TeaseTime;
  };
};
BOOST_DESCRIBE_STRUCT(ScheduleTournament::RequestPayload, (),
                      (DefinitionId, TrophyId, StartTime, EndTime, UseBufferTimes, TeaseTime))

struct FinishTournamentEarly : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_FinishTournamentEarly";
  struct RequestPayload {
    std::string TournamentId;
  };
};
BOOST_DESCRIBE_STRUCT(FinishTournamentEarly::RequestPayload, (), (TournamentId))

struct ClearAllTournaments : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_ClearAllTournaments";
};

struct ClearTrophyCollection : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_ClearTrophyCollection";
};

struct CountToLeaderboard : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_CountToLeaderboard";
  struct RequestPayload {
    std::string LeaderboardId;
    std::string Uid;
    int Score = 0;
  };
};
BOOST_DESCRIBE_STRUCT(CountToLeaderboard::RequestPayload, (), (LeaderboardId, Uid, Score))

struct DebugCodePlaceholder : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_DebugCodePlaceholder";
};

struct ForceStartStickerSeason : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_ForceStartStickerSeason";
  struct RequestPayload {
    int AlbumId = 0;
    base::TimePoint StartTime = base::NoTime;
    base::TimePoint EndTime = base::NoTime;
    int ItemValueInterpolationStartHour = 0;
    int ItemValueInterpolationEndHour = 0;
  };
};
BOOST_DESCRIBE_STRUCT(ForceStartStickerSeason::RequestPayload, (),
                      (AlbumId, StartTime, EndTime, ItemValueInterpolationStartHour, ItemValueInterpolationEndHour))

struct ForceFinishCurrentStickerSeason : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_ForceFinishCurrentStickerSeason";
};

struct AddOldAlbum : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_AddOldAlbum";
  struct RequestPayload {
    int AlbumId = 0;
    bool PartiallyComplete = false;
  };
};
BOOST_DESCRIBE_STRUCT(AddOldAlbum::RequestPayload, (), (AlbumId, PartiallyComplete))

struct ClearStickerCollection : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_ClearStickerCollection";
};

struct FillChapterInCurrentAlbum : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_FillChapterInCurrentAlbum";
  struct RequestPayload {
    int ChapterId = 0;
  };
};
BOOST_DESCRIBE_STRUCT(FillChapterInCurrentAlbum::RequestPayload, (), (ChapterId))

struct MissionsSetTaskProgress : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_MissionsSetTaskProgress";
  struct RequestPayload {
    std::vector<int> TaskIndexList;
    // One for each index.
    std::vector<float> TaskProgressList;
  };
};
BOOST_DESCRIBE_STRUCT(MissionsSetTaskProgress::RequestPayload, (), (TaskIndexList, TaskProgressList))

struct MissionsNextDailyMissions : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_MissionsNextDailyMissions";
};

struct MissionsNextSeason : Cheat {
  static constexpr const char* RequestType = "CheatsRequests_MissionsNextSeason";
};

}  // namespace shared::CheatsRequests
