#pragma once

#include <map>

#include "base/record.h"
#include "base/time.h"
#include "shared/conditions/intercom.h"
#include "shared/design/item.h"
#include "shared/design/player_statistics.h"

namespace shared {

struct VipRankInfo {
  int VipRank = 1;
  // Within the rank.
  int VipPoints = 0;
  bool operator==(const VipRankInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(VipRankInfo, (), (VipRank, VipPoints))

struct ClubInfo {
  std::string ClubName;
  std::string ClubId;
  bool operator==(const ClubInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(ClubInfo, (), (ClubName, ClubId))

struct AlbumInfo {
  int AlbumId = 0;
  int Total = 0;
  int Collected = 0;
  bool operator==(const AlbumInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(AlbumInfo, (), (AlbumId, Total, Collected))

// The part of a profile that every player can read.
struct PublicProfile {
  std::string PlayerName;
  base::TimePoint PlayerNameLastChange;
  std::string Region;
  int Level = 1;
  // Within the level.
  int Xp = 0;
  shared::VipRankInfo VipRankInfo;
  base::TimePoint LastLogin;
  base::TimePoint JoinDate;
  std::string Avatar;
  base::TimePoint AvatarLastChange;
  std::string AvatarSource;
  int LoginCounter = 0;
  shared::ClubInfo ClubInfo;
  // By league.
  std::map<std::string, int> LeagueDivision;
  std::map<std::string, int> Statistics;
  std::vector<AlbumInfo> Albums;
  // Only in the app's memory.
  bool IsHuman = true;
  bool IsLocalPlayer = false;

  int GetStatistic(const std::string& name) const { return BasePlayerStatistics::GetStatistic(Statistics, name); }
  // 0 for a league that he hasn't played in.
  int GetDivision(const std::string& leagueId) const {
    const auto found = LeagueDivision.find(leagueId);
    return found == LeagueDivision.end() ? 0 : found->second;
  }
  bool operator==(const PublicProfile&) const = default;
};
BOOST_DESCRIBE_STRUCT(PublicProfile, (),
                      (PlayerName, PlayerNameLastChange, Region, Level, Xp, VipRankInfo, LastLogin, JoinDate, Avatar,
                       AvatarLastChange, AvatarSource, LoginCounter, ClubInfo, LeagueDivision, Statistics, Albums,
                       IsHuman, IsLocalPlayer))
constexpr auto FactsOf(const PublicProfile*) {
  return std::tuple{base::NotStored<&PublicProfile::IsHuman>{}, base::NotStored<&PublicProfile::IsLocalPlayer>{}};
}

// A store purchase that the service has not booked yet.
struct PendingPurchaseInfo {
  std::string PackageId;
  std::string TransactionId;
  std::string BuyTrigger;
  bool operator==(const PendingPurchaseInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(PendingPurchaseInfo, (), (PackageId, TransactionId, BuyTrigger))

struct VideoWatchInfo {
  std::string VideoId;
  base::TimePoint Timestamp;
  bool operator==(const VideoWatchInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(VideoWatchInfo, (), (VideoId, Timestamp))

// The part that only its owner can read.
struct PrivateProfile {
  std::vector<int> PendingLevelUpRewards;
  std::vector<PendingPurchaseInfo> PendingPurchases;
  // The tier in each group of the economy scaling.
  std::map<std::string, int> EcoScalingTiers;
  std::string PlatformUserId;
  std::string InstallTimeZoneId;
  std::string Market;
  std::vector<VideoWatchInfo> VideoWatchLog;
  int VideosWatched = 0;
  std::vector<int> TableValueHistory;
  std::map<std::string, IntercomMessageDeliveryInfo> Intercom;
  bool operator==(const PrivateProfile&) const = default;
};
BOOST_DESCRIBE_STRUCT(PrivateProfile, (),
                      (PendingLevelUpRewards, PendingPurchases, EcoScalingTiers, PlatformUserId, InstallTimeZoneId,
                       Market, VideoWatchLog, VideosWatched, TableValueHistory, Intercom))

struct PlayerProfileConstants {
  static constexpr const char* PublicProfileCollection = "PublicProfile";
  static constexpr const char* PrivateProfileCollection = "PrivateProfile";
  static constexpr const char* BackendProfileCollection = "BackendProfile";
  static constexpr const char* BookedPurchasesCollection = "BookedPurchases";
  static constexpr const char* ItemTransactionsCollection = "ItemTransactions";
  static constexpr const char* MatchRefundsCollection = "MatchRefunds";

  static std::string GetPublicProfileCollectionPath(const std::string& root) {
    return root + "/" + PublicProfileCollection;
  }
  static std::string GetPublicProfileDocumentPath(const std::string& root, const std::string& userId) {
    return GetPublicProfileCollectionPath(root) + "/" + userId;
  }
  static std::string GetPrivateProfileCollectionPath(const std::string& root) {
    return root + "/" + PrivateProfileCollection;
  }
  static std::string GetPrivateProfileDocumentPath(const std::string& root, const std::string& userId) {
    return GetPrivateProfileCollectionPath(root) + "/" + userId;
  }
  static std::string GetBackendProfileDocumentPath(const std::string& root, const std::string& userId) {
    return root + "/" + BackendProfileCollection + "/" + userId;
  }
  static std::string GetBookedPurchasesCollectionPath(const std::string& root, const std::string& userId) {
    return GetBackendProfileDocumentPath(root, userId) + "/" + BookedPurchasesCollection;
  }
  static std::string GetBookedPurchaseDocumentPath(const std::string& root, const std::string& userId,
                                                   const std::string& transactionId) {
    return GetBookedPurchasesCollectionPath(root, userId) + "/" + transactionId;
  }
  static std::string GetItemTransactionsCollectionPath(const std::string& root, const std::string& userId) {
    return GetBackendProfileDocumentPath(root, userId) + "/" + ItemTransactionsCollection;
  }
  static std::string GetMatchRefundsCollectionPath(const std::string& root, const std::string& userId) {
    return GetBackendProfileDocumentPath(root, userId) + "/" + MatchRefundsCollection;
  }
  static std::string GetMatchRefundDocumentPath(const std::string& root, const std::string& userId,
                                                const std::string& matchId) {
    return GetMatchRefundsCollectionPath(root, userId) + "/" + matchId;
  }
};

}  // namespace shared
