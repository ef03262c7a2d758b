#pragma once

#include <map>
#include <string>
#include <vector>

#include "service/ledger.h"
#include "shared/domains/meta_game_requests.h"

namespace service {

// All that a player has paid within an hour, so that the list stays short however often he pays.
struct Payment {
  base::TimePoint Time;
  // The virtual prices of the packs.
  int Price = 0;
};
BOOST_DESCRIBE_STRUCT(Payment, (), (Time, Price))

// What the service remembers of a player's offers.
struct OfferState {
  // Those without packs have nothing to sell now.
  std::vector<shared::RunningOffer> Running;
  std::vector<shared::OfferHistoryEntry> History;
  std::map<std::string, shared::InterstitialHistoryEntry> Interstitials;
  // What he has paid so far, in the virtual prices of the packs.
  int Spent = 0;
  // May lack the oldest, since their dates weren't always kept.
  std::vector<Payment> Payments;
  // How often he has bought each pack that has a limit.
  std::map<std::string, int> Bought;
  // By offer: how often he has bought from it before its present run.
  std::map<std::string, int> BoughtEarlier;
  // By offer: which of its packs is next when a place is free.
  std::map<std::string, int> NextPacks;
};
BOOST_DESCRIBE_STRUCT(OfferState, (),
                      (Running, History, Interstitials, Spent, Payments, Bought, BoughtEarlier, NextPacks))

std::string OffersPath(const std::string& root, const std::string& userId);
OfferState LoadOffers(const Player& player);
void SaveOffers(Player& player, const OfferState& state);

// Ends what has been over for `grace`, and starts what this player may see now.
void RefreshRunningOffers(OfferState& state, const Player& player, const GameDesign& design, base::TimePoint now,
                          base::Duration grace = {});

// False for packs of stickers while there is no album for them.
bool HasUse(const std::string& packId, const GameDesign& design, base::TimePoint now);

// Whether the player has bought the pack as often as allowed.
bool IsUsedUp(const OfferState& state, const shared::PackDefinition& pack);

// Counts a purchase, also in the running offers that sell the pack. False when there are none.
bool CountPurchase(OfferState& state, const shared::PackDefinition& pack);
// Counts what he has paid with real money.
void CountPayment(OfferState& state, int price, base::TimePoint now);

}  // namespace service
