#pragma once

#include <map>
#include <optional>

#include "base/json.h"
#include "shared/design/packs.h"
#include "shared/design/profile.h"
#include "shared/wire/backend_response.h"

// The functions around a player's account, profile and purchases.
namespace shared::MetaGameRequests {

struct Login {
  static constexpr const char* RequestType = "Login";
  struct RequestPayload {
    std::optional<bool> TestPlayer;
    std::string DeviceModel;
    bool operator==(const RequestPayload&) const = default;
  };
  // Check in this order: deleted for good, banned, deleted, logged in.
  struct ResponsePayload {
    std::optional<base::TimePoint> UserDeletedDate;
    std::optional<bool> Banned;
    std::optional<bool> UserDeletedLongerThanRestoreTimeout;
    // Feature flags by their id.
    std::map<std::string, base::FreeValue> Config;
    std::vector<int> GroupIds;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(Login::RequestPayload, (), (TestPlayer, DeviceModel))
BOOST_DESCRIBE_STRUCT(Login::ResponsePayload, (),
                      (UserDeletedDate, Banned, UserDeletedLongerThanRestoreTimeout, Config, GroupIds))

struct DeleteAccount {
  static constexpr const char* RequestType = "DeleteAccount";
  using RequestPayload = EmptyPayload;
  using ResponsePayload = EmptyPayload;
};

struct RestoreDeletedAccount {
  static constexpr const char* RequestType = "RestoreDeletedAccount";
  using RequestPayload = EmptyPayload;
  using ResponsePayload = EmptyPayload;
};

struct GetGuestToken {
  static constexpr const char* RequestType = "GetGuestToken";
  struct RequestPayload {
    std::string DeviceId;
    std::string Checksum;
    bool operator==(const RequestPayload&) const = default;
  };
  struct ResponsePayload {
    std::string GuestToken;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(GetGuestToken::RequestPayload, (), (DeviceId, Checksum))
BOOST_DESCRIBE_STRUCT(GetGuestToken::ResponsePayload, (), (GuestToken))

struct RefreshIdToken {
  static constexpr const char* RequestType = "RefreshIdToken";
  struct RequestPayload {
    std::string RefreshToken;
    bool operator==(const RequestPayload&) const = default;
  };
  struct ResponsePayload {
    std::string RefreshToken;
    std::string IdToken;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(RefreshIdToken::RequestPayload, (), (RefreshToken))
BOOST_DESCRIBE_STRUCT(RefreshIdToken::ResponsePayload, (), (RefreshToken, IdToken))

struct GetRefreshableIdToken {
  static constexpr const char* RequestType = "GetRefreshableIdToken";
  struct RequestPayload {
    std::string IdToken;
    bool operator==(const RequestPayload&) const = default;
  };
  struct ResponsePayload {
    std::string RefreshToken;
    std::string IdToken;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(GetRefreshableIdToken::RequestPayload, (), (IdToken))
BOOST_DESCRIBE_STRUCT(GetRefreshableIdToken::ResponsePayload, (), (RefreshToken, IdToken))

struct ClaimLevelUpReward {
  static constexpr const char* RequestType = "ClaimLevelUpReward";
  struct RequestPayload {
    int Level = 0;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(ClaimLevelUpReward::RequestPayload, (), (Level))

struct FinishTimer {
  static constexpr const char* RequestType = "FinishTimer";
  struct RequestPayload {
    std::string TimerId;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(FinishTimer::RequestPayload, (), (TimerId))

struct BuyPack {
  static constexpr const char* RequestType = "BuyPack";
  struct RequestPayload {
    std::string PackId;
    // The store's; none for packs that cost no money.
    std::optional<std::string> TransactionId;
    std::vector<std::string> IgnoreScalingGroups;
    std::optional<std::string> BuyTrigger;
    bool operator==(const RequestPayload&) const = default;
  };
  struct ResponsePayload {
    int DropTableIndexResult = 0;
    std::vector<Item> DropTablePayout;
    std::vector<Item> CreditedItems;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(BuyPack::RequestPayload, (), (PackId, TransactionId, IgnoreScalingGroups, BuyTrigger))
BOOST_DESCRIBE_STRUCT(BuyPack::ResponsePayload, (), (DropTableIndexResult, DropTablePayout, CreditedItems))

struct SetPlayerName {
  static constexpr const char* RequestType = "SetPlayerName";
  struct RequestPayload {
    std::string PlayerName;
    std::string Trigger;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(SetPlayerName::RequestPayload, (), (PlayerName, Trigger))

struct SetAvatar {
  static constexpr const char* RequestType = "SetAvatar";
  struct RequestPayload {
    std::string Avatar;
    std::string AvatarSource;
    std::string Trigger;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(SetAvatar::RequestPayload, (), (Avatar, AvatarSource, Trigger))

struct SetPlayerRegion {
  static constexpr const char* RequestType = "SetPlayerRegion";
  struct RequestPayload {
    std::string PlayerRegion;
    std::string Trigger;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(SetPlayerRegion::RequestPayload, (), (PlayerRegion, Trigger))

struct RefreshOffers {
  static constexpr const char* RequestType = "RefreshOffers";
  using RequestPayload = EmptyPayload;
  struct ResponsePayload {
    std::vector<RunningOffer> RunningOffers;
    std::map<std::string, InterstitialHistoryEntry> InterstitialHistoryEntries;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(RefreshOffers::ResponsePayload, (), (RunningOffers, InterstitialHistoryEntries))

struct ViewOfferInterstitial {
  static constexpr const char* RequestType = "ViewOfferInterstitial";
  struct RequestPayload {
    std::string InterstitialId;
    bool operator==(const RequestPayload&) const = default;
  };
  struct ResponsePayload {
    std::map<std::string, InterstitialHistoryEntry> InterstitialHistoryEntries;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(ViewOfferInterstitial::RequestPayload, (), (InterstitialId))
BOOST_DESCRIBE_STRUCT(ViewOfferInterstitial::ResponsePayload, (), (InterstitialHistoryEntries))

struct GetLinkedAccountInfo {
  static constexpr const char* RequestType = "GetLinkedAccountInfo";
  struct RequestPayload {
    std::string AccessToken;
    bool operator==(const RequestPayload&) const = default;
  };
  struct ResponsePayload {
    shared::PublicProfile PublicProfile;
    std::vector<Item> Inventory;
    bool Banned = false;
    bool Deleted = false;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(GetLinkedAccountInfo::RequestPayload, (), (AccessToken))
BOOST_DESCRIBE_STRUCT(GetLinkedAccountInfo::ResponsePayload, (), (PublicProfile, Inventory, Banned, Deleted))

struct LinkAccount {
  static constexpr const char* RequestType = "LinkAccount";
  struct RequestPayload {
    std::string ProviderId;
    std::string Trigger;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(LinkAccount::RequestPayload, (), (ProviderId, Trigger))

struct UnlinkAccount {
  static constexpr const char* RequestType = "UnlinkAccount";
  struct RequestPayload {
    std::string AccessToken;
    std::string ProviderId;
    std::string Trigger;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(UnlinkAccount::RequestPayload, (), (AccessToken, ProviderId, Trigger))

}  // namespace shared::MetaGameRequests
