#include "meta/shop/offers_interstitial_service.h"

#include "base/log.h"
#include "interfaces/ui_canvas_list.h"

namespace meta {

using shared::InterstitialHistoryEntry;
using shared::OfferInterstitial;
using shared::RunningOffer;

namespace {

std::string KeyOf(const RunningOffer& offer, const OfferInterstitial& interstitial) {
  return offer.Id + '_' + interstitial.Name;
}

}  // namespace

base::Task<bool> OffersInterstitialService::CheckInterstitialsByTriggerPoint(std::string triggerPoint,
                                                                             int maxInterstitials) {
  int shown = 0;
  for (const RunningOffer& offer : offersService->GetAllRunningOffers()) {
    const OfferInterstitial* interstitial = Choose(offer, triggerPoint);
    if (!interstitial) continue;
    LogInterstitial(KeyOf(offer, *interstitial)).Forget();
    co_await ShowInterstitial(*interstitial, offer);
    if (++shown >= maxInterstitials) break;
  }
  co_return shown > 0;
}

const OfferInterstitial* OffersInterstitialService::Choose(const RunningOffer& offer,
                                                           const std::string& triggerPoint) const {
  for (const OfferInterstitial& interstitial : offer.Interstitials) {
    if (interstitial.Trigger != triggerPoint) continue;
    const auto history = interstitialHistory.find(KeyOf(offer, interstitial));
    if (MayShow(interstitial, history == interstitialHistory.end() ? InterstitialHistoryEntry{} : history->second))
      return &interstitial;
  }
  return nullptr;
}

bool OffersInterstitialService::MayShow(const OfferInterstitial& interstitial,
                                        const InterstitialHistoryEntry& history) const {
  const auto* profile = playerProfileService->MyPublicProfile();
  if (interstitial.MinLevel && (!profile || profile->Level < *interstitial.MinLevel)) return false;
  const auto rest = std::chrono::seconds{interstitial.CooldownTime.value_or(0)};
  if (interstitial.CooldownTime && history.LastShown && *history.LastShown + rest > serverClock->UtcServer())
    return false;
  return !interstitial.MaxPerSession || history.SessionShowCount < *interstitial.MaxPerSession;
}

base::Task<> OffersInterstitialService::LogInterstitial(std::string key) {
  InterstitialHistoryEntry& entry = interstitialHistory[key];
  entry.Id = key;
  ++entry.TotalShowCount;
  ++entry.SessionShowCount;
  entry.LastShown = serverClock->UtcServer();
  const auto reply = co_await metaGameFunctions->ViewOfferInterstitial({.InterstitialId = key});
  if (reply && reply->ErrorCode == shared::RequestErrorCode::Success && reply->Payload)
    RefreshInterstitialHistory(reply->Payload->InterstitialHistoryEntries);
}

// Only the app counts what it has shown since its start.
void OffersInterstitialService::RefreshInterstitialHistory(History entries) {
  for (auto& [key, entry] : entries) {
    const auto known = interstitialHistory.find(key);
    if (known != interstitialHistory.end()) entry.SessionShowCount = known->second.SessionShowCount;
  }
  interstitialHistory = std::move(entries);
}

base::Task<> OffersInterstitialService::ShowInterstitial(OfferInterstitial interstitial, RunningOffer offer) {
  const auto* view = uiOfferCatalog->GetInterstitialUiViewDefinition(interstitial.Name);
  if (!view) {
    base::LogWarning("No UiViewDefinition found for OfferInterstitialName: {}", interstitial.Name);
    co_return;
  }
  const auto closed = std::make_shared<base::TaskSource<>>();
  uiSystem->Open(*view, interfaces::UiCanvasList::Popups,
                 interfaces::OfferInterstitialPopupUiData{
                     {}, std::move(interstitial), std::move(offer), [closed](bool) { closed->TrySetResult(); }});
  co_await closed->GetTask();
}

}  // namespace meta
