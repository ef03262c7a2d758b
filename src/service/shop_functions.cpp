#include "service/shop_functions.h"

#include <algorithm>
#include <numeric>
#include <random>

#include "service/offers.h"
#include "shared/design/eco_scaling_helper.h"
#include "shared/domains/video_ads.h"

namespace service {
namespace {

using namespace shared::MetaGameRequests;

// Apps look once a second which offers are over: until then, their players can still buy.
constexpr base::Duration LastMoment = std::chrono::seconds{2};

// The first group that knows a pack scales it, as in the app.
const std::vector<std::string> ScalingGroups{shared::EcoScalingIds::LeagueScalingGroupId,
                                             shared::EcoScalingIds::VipScalingGroupId};

// Where the answer to a booked payment is kept, by the id that the store gave it.
std::string BookingPath(const std::string& userId, const std::string& transactionId) {
  CheckName(transactionId, "a transaction id");
  return shared::PlayerProfileConstants::GetBookedPurchaseDocumentPath(std::string(Root), userId, transactionId);
}

// Gifts, and what costs chips or gold, can be had only from an offer. Packs with another price, such as a voucher, need
// none.
bool NeedsOffer(const shared::PackDefinition& pack) {
  return pack.DebitItems.empty() || std::ranges::any_of(pack.DebitItems, [](const shared::Item& price) {
           return price.Id == shared::ItemConstants::SC || price.Id == shared::ItemConstants::HC;
         });
}

}  // namespace

ShopFunctions::ShopFunctions(Functions& functions, const Ledger& gameLedger, bool hasStandInStore,
                             std::set<std::string> shownVideos)
    : ledger(gameLedger), videos(std::move(shownVideos)) {
  functions.Add<shared::MetaGameRequests::BuyPack>(*this, &ShopFunctions::BuyPack);
  functions.Add<shared::MetaGameRequests::RefreshOffers>(*this, &ShopFunctions::RefreshOffers);
  functions.Add<shared::MetaGameRequests::ViewOfferInterstitial>(*this, &ShopFunctions::ViewOfferInterstitial);
  if (hasStandInStore) functions.Add<shared::CheatsRequests::AddPurchase>(*this, &ShopFunctions::AddPurchase);
}

Reply<BuyPack> ShopFunctions::BuyPack(UserId userId, Request<shared::MetaGameRequests::BuyPack> request) {
  Player player = ledger.Open(userId);
  // The app asks again if it never got the answer, and when it finds the payment among the pending ones.
  const std::string transactionId = request.TransactionId.value_or("");
  const std::string bookingPath = transactionId.empty() ? "" : BookingPath(userId, transactionId);
  if (!bookingPath.empty()) {
    if (const auto booked = ledger.store.Read(bookingPath))
      return shared::FromDocument<Reply<shared::MetaGameRequests::BuyPack>>(*booked);
  }

  const shared::PackDefinition* pack = ledger.design.FindPack(request.PackId);
  if (!pack || !pack->IsPrimaryPack) RefuseData("There is no pack " + request.PackId.substr(0, 100) + " to buy");
  const auto tiers = player.Private().EcoScalingTiers;
  const auto scaled = shared::EcoScalingHelperShared::GetScaledPackDefinition(
      ledger.design.EcoScalingGroups, ledger.design.Packs, ScalingGroups, tiers, pack->Id, request.IgnoreScalingGroups);
  const auto rule = shared::EcoScalingHelperShared::GetEcoScalingPack(ledger.design.EcoScalingGroups, ScalingGroups,
                                                                      tiers, *pack, request.IgnoreScalingGroups)
                        .value_or(shared::EcoScalingHelperShared::Rule{});
  if (!scaled) throw base::Error("The pack " + pack->Id + " is replaced by one that does not exist");

  OfferState offers = LoadOffers(player);
  RefreshRunningOffers(offers, player, ledger.design, ledger.Now(), LastMoment);
  // A pack paid with real money is booked even if it is used up.
  if (pack->DebitRealMoneyPack.empty() && IsUsedUp(offers, *pack)) RefuseData("The pack is used up");
  Debit(player, *pack, transactionId, CountPurchase(offers, *pack));
  if (!transactionId.empty()) CountPayment(offers, pack->VirtualPrice, ledger.Now());
  SaveOffers(player, offers);

  Reply<shared::MetaGameRequests::BuyPack> reply{.DropTableIndexResult = -1};
  reply.CreditedItems = scaled->CreditItems;
  Draw(*scaled, rule.Pack.ScaleFactor.value_or(1), rule.AffectedItems, reply);
  player.Credit(reply.CreditedItems);
  player.Credit(reply.DropTablePayout);
  const bool isGift = pack->DebitRealMoneyPack.empty() && pack->DebitItems.empty();
  if (!isGift)
    player.Count({{shared::MissionTypes::buy_pack, 1, {{shared::MissionTypeParameters::package_id, pack->Id}}}});
  for (const shared::Item& timer : scaled->CreditTimer) player.StartTimer(pack->Id, timer);
  if (!bookingPath.empty()) Save(ledger.store, bookingPath, reply);
  return reply;
}

void ShopFunctions::Debit(Player& player, const shared::PackDefinition& pack, const std::string& transactionId,
                          bool isOffered) {
  if (!pack.DebitRealMoneyPack.empty()) {
    return player.UpdatePrivate([&](shared::PrivateProfile& own) {
      const auto isPaid = [&](const shared::PendingPurchaseInfo& purchase) {
        return purchase.TransactionId == transactionId && purchase.PackageId == pack.Id;
      };
      if (std::erase_if(own.PendingPurchases, isPaid) == 0) RefuseData("The store knows of no such payment");
    });
  }
  if (NeedsOffer(pack) ? !isOffered : !HasUse(pack.Id, ledger.design, ledger.Now()))
    RefuseData("The pack is not on offer");
  if (pack.DebitTimer) {
    // Packs of a category share one waiting time: the plain and the doubled wheel, or the free chips of apps with and
    // without videos.
    for (const shared::PackDefinition& other : ledger.design.Packs)
      if (other.DebitTimer && other.Category == pack.Category && player.IsTimerRunning(other.Id))
        RefuseData("The pack is not available yet");
    player.StartTimer(pack.Id, *pack.DebitTimer);
  }
  if (!pack.DebitVideoId.empty()) DebitVideo(player, pack);
  player.Pay(pack.DebitItems);
}

void ShopFunctions::DebitVideo(Player& player, const shared::PackDefinition& pack) {
  if (!videos.contains(std::string(shared::ShortIdOf(ledger.design.Game)) + '/' + pack.DebitVideoId))
    RefuseData("No app shows this video");
  player.UpdatePrivate([&](shared::PrivateProfile& own) {
    const base::TimePoint now = ledger.Now();
    own.VideoWatchLog = shared::VideoAdsHelper::RemoveOlderThanEntries(own.VideoWatchLog, now, std::chrono::hours{24});
    if (own.VideoWatchLog.size() >= shared::VideoAdsHelper::MaxAdsViewsTotalPer24H) RefuseData("No more videos today");
    own.VideoWatchLog.push_back({pack.DebitVideoId, now});
    ++own.VideosWatched;
  });
}

void ShopFunctions::Draw(const shared::PackDefinition& pack, float factor,
                         const std::vector<shared::AffectedItem>& affected,
                         Reply<shared::MetaGameRequests::BuyPack>& reply) const {
  const auto table = ledger.design.DropTables.find(pack.CreditDropTable);
  if (table == ledger.design.DropTables.end() || table->second.empty()) return;
  std::vector<int> weights;
  for (const shared::DropTableEntry& entry : table->second) weights.push_back(entry.Chance);
  std::random_device random;
  reply.DropTableIndexResult = std::discrete_distribution(weights.begin(), weights.end())(random);
  const shared::Item& won = table->second[static_cast<std::size_t>(reply.DropTableIndexResult)].Item;
  reply.DropTablePayout = {shared::EcoScalingHelperShared::GetScaledItem(won, factor, affected)};
}

Reply<RefreshOffers> ShopFunctions::RefreshOffers(UserId userId, const shared::EmptyPayload&) {
  Player player = ledger.Open(userId);
  OfferState offers = LoadOffers(player);
  RefreshRunningOffers(offers, player, ledger.design, ledger.Now());
  SaveOffers(player, offers);
  std::erase_if(offers.Running, [](const shared::RunningOffer& offer) { return offer.Packs.empty(); });
  return {std::move(offers.Running), std::move(offers.Interstitials)};
}

Reply<ViewOfferInterstitial> ShopFunctions::ViewOfferInterstitial(
    UserId userId, Request<shared::MetaGameRequests::ViewOfferInterstitial> request) {
  Player player = ledger.Open(userId);
  OfferState offers = LoadOffers(player);
  const bool isKnown = std::any_of(offers.Running.begin(), offers.Running.end(), [&](const auto& offer) {
    return std::any_of(offer.Interstitials.begin(), offer.Interstitials.end(), [&](const auto& interstitial) {
      return request.InterstitialId == offer.Id + '_' + interstitial.Name;
    });
  });
  if (!isKnown) RefuseData("No running offer has this popup");
  auto& entry = offers.Interstitials[request.InterstitialId];
  entry.Id = request.InterstitialId;
  ++entry.TotalShowCount;
  entry.LastShown = ledger.Now();
  SaveOffers(player, offers);
  return {std::move(offers.Interstitials)};
}

shared::EmptyPayload ShopFunctions::AddPurchase(UserId userId, Request<shared::CheatsRequests::AddPurchase> request) {
  if (ledger.store.Read(BookingPath(userId, request.TransactionId))) return Done;
  const shared::PackDefinition* pack = ledger.design.FindPack(request.PackageId);
  if (!pack || !pack->IsPrimaryPack || pack->DebitRealMoneyPack.empty()) RefuseData("The store sells no such pack");
  CheckText(request.BuyTrigger.empty() ? "none" : request.BuyTrigger, "a trigger");
  ledger.Open(userId).UpdatePrivate([&](shared::PrivateProfile& own) {
    const bool isKnown =
        std::any_of(own.PendingPurchases.begin(), own.PendingPurchases.end(),
                    [&](const shared::PendingPurchaseInfo& one) { return one.TransactionId == request.TransactionId; });
    if (!isKnown) own.PendingPurchases.push_back({request.PackageId, request.TransactionId, request.BuyTrigger});
  });
  return Done;
}

}  // namespace service
