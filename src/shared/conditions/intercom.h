#pragma once

#include <array>
#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <tuple>

#include "base/record.h"
#include "base/time.h"

namespace shared {

struct IntercomCondition {
  // The values that conditions of messages can name. Stored messages contain these texts, so they must never change.
  struct Key {
    static constexpr const char* Level = "Level";
    static constexpr const char* LoginCounter = "Login counter";
    static constexpr const char* LastLoginDate = "Last login (date)";
    static constexpr const char* LastLoginDays = "Last login (days)";
    static constexpr const char* VipRank = "VIP rank";
    static constexpr const char* JoinedDate = "Joined (date)";
    static constexpr const char* JoinedDays = "Joined (days)";
    static constexpr const char* VideosWatched = "Videos watched";
    static constexpr const char* NumberOfPayments = "Number of payments";
    static constexpr const char* RealMoneyPack = "Real money pack";
    static constexpr const char* SpentVirtual = "Spent (virtual)";
    static constexpr const char* SpentEur = "Spent (EUR)";
    static constexpr const char* PayingSinceDate = "Paying since (date)";
    static constexpr const char* PayingSinceDays = "Paying since (days)";
    static constexpr const char* Version = "Version";
    static constexpr const char* Region = "Region";
    static constexpr const char* Market = "Market";
    static constexpr const char* Platform = "Platform";
    static constexpr const char* DeviceModel = "Device model";
    static constexpr const char* TournamentJustUnlocked = "Tournament just unlocked";
    static constexpr const char* LeagueJustUnlocked = "League just unlocked";
    static constexpr const char* StickerCollectionJustUnlocked = "Sticker colection just unlocked";
    static constexpr const char* CentSkatJustUnlocked = "Cent Skat just unlocked";
    static constexpr const char* CreditedVipPoints = "Credited VIP points";
    static constexpr const char* GamesFinished = "Games finished";
    static constexpr const char* FeatureFlagTournaments = "Feature flag: Tournaments";
    static constexpr const char* FeatureFlagVipSystem = "Feature flag: VIP system";
    static constexpr const char* FeatureFlagStickerCollection = "Feature flag: Sticker collection";
    static constexpr const char* FeatureFlagClubs = "Feature flag: Clubs";
  };

  // The app evaluates these itself; the backend checks the others before it sends a message.
  static constexpr std::array<const char*, 4> ClientSideKeys{Key::FeatureFlagTournaments, Key::FeatureFlagVipSystem,
                                                             Key::FeatureFlagStickerCollection, Key::FeatureFlagClubs};
};

// The texts of a message in one language.
struct IntercomMessageDescriptor {
  std::string Title;
  std::string Message;
  // The label of the link, and where it leads.
  std::string DeepLink;
  std::string DeeplinkId;
  // None: for everyone whose language has no version of its own.
  std::optional<std::string> Language;

  bool operator==(const IntercomMessageDescriptor&) const = default;
};
BOOST_DESCRIBE_STRUCT(IntercomMessageDescriptor, (), (Title, Message, DeepLink, DeeplinkId, Language))

// How often and when a player got a message.
struct IntercomMessageDeliveryInfo {
  int DeliveryCount = 0;
  base::TimePoint LastDelivery = base::NoTime;

  bool operator==(const IntercomMessageDeliveryInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(IntercomMessageDeliveryInfo, (), (DeliveryCount, LastDelivery))
constexpr auto FactsOf(const IntercomMessageDeliveryInfo*) {
  return std::tuple{base::StoredAs<&IntercomMessageDeliveryInfo::DeliveryCount>{"C"},
                    base::StoredAs<&IntercomMessageDeliveryInfo::LastDelivery>{"L"}};
}

}  // namespace shared
