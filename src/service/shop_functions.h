#pragma once

#include "service/ledger.h"
#include "shared/domains/cheats.h"
#include "shared/domains/meta_game_requests.h"

namespace service {

// Buying packs, and the offers that sell them.
class ShopFunctions {
 public:
  // The store that stands in for the phones' ones books whatever an app reports: only for people on this machine.
  ShopFunctions(Functions& functions, const Ledger& gameLedger, bool hasStandInStore);

 private:
  using Id = const std::string&;

  shared::MetaGameRequests::BuyPack::ResponsePayload BuyPack(
      Id userId, const shared::MetaGameRequests::BuyPack::RequestPayload& request);
  shared::MetaGameRequests::RefreshOffers::ResponsePayload RefreshOffers(Id userId, const shared::EmptyPayload&);
  shared::MetaGameRequests::ViewOfferInterstitial::ResponsePayload ViewOfferInterstitial(
      Id userId, const shared::MetaGameRequests::ViewOfferInterstitial::RequestPayload& request);
  // The store tells of a payment. It waits in the private profile until "BuyPack" has booked it.
  shared::EmptyPayload AddPurchase(Id userId, const shared::CheatsRequests::AddPurchase::RequestPayload& request);

  // Takes the price. Refused when the player can't pay it now.
  void Debit(Player& player, const shared::PackDefinition& pack, const std::string& transactionId, bool isOffered);
  void DebitVideo(Player& player, const shared::PackDefinition& pack);
  void Draw(const shared::PackDefinition& pack, float factor, const std::vector<shared::AffectedItem>& affected,
            shared::MetaGameRequests::BuyPack::ResponsePayload& reply) const;

  const Ledger& ledger;
};

}  // namespace service
