#pragma once

#include <set>
#include <string>

#include "service/ledger.h"
#include "shared/domains/cheats.h"
#include "shared/domains/meta_game_requests.h"

namespace service {

// Buying packs, and the offers that sell them.
class ShopFunctions {
 public:
  // The stand-in for the phones' stores books whatever an app reports: only for players on this machine.
  ShopFunctions(Functions& functions, const Ledger& gameLedger, bool hasStandInStore,
                std::set<std::string> shownVideos = {});

 private:
  Reply<shared::MetaGameRequests::BuyPack> BuyPack(UserId userId, Request<shared::MetaGameRequests::BuyPack> request);
  Reply<shared::MetaGameRequests::RefreshOffers> RefreshOffers(UserId userId, const shared::EmptyPayload&);
  Reply<shared::MetaGameRequests::ViewOfferInterstitial> ViewOfferInterstitial(
      UserId userId, Request<shared::MetaGameRequests::ViewOfferInterstitial> request);
  // The store reports a payment. It waits in the private profile until "BuyPack" has booked it.
  shared::EmptyPayload AddPurchase(UserId userId, Request<shared::CheatsRequests::AddPurchase> request);

  // Takes the price. Refused when the player can't pay it now.
  void Debit(Player& player, const shared::PackDefinition& pack, const std::string& transactionId, bool isOffered);
  void DebitVideo(Player& player, const shared::PackDefinition& pack);
  void Draw(const shared::PackDefinition& pack, float factor, const std::vector<shared::AffectedItem>& affected,
            Reply<shared::MetaGameRequests::BuyPack>& reply) const;

  const Ledger& ledger;
  // See ServiceOptions.
  const std::set<std::string> videos;
};

}  // namespace service
