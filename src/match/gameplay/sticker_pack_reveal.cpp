#include "match/gameplay/sticker_pack_reveal.h"

#include <algorithm>

#include "base/random.h"
#include "interfaces/sticker_collection.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace match {
namespace {

constexpr int EarliestSecond = 20;

}  // namespace

void StickerPackReveal::StartTimer(int endSeconds) {
  isShown = false;
  base::Random random{static_cast<std::uint32_t>(std::hash<std::string>{}(matchModel->Match.Id))};
  delaySeconds = EarliestSecond + random.Next(endSeconds - EarliestSecond);
}

bool StickerPackReveal::TryShow() {
  if (isShown || delaySeconds >= matchModel->Match.GameDurationMs / 1000) return false;
  isShown = true;
  Show();
  return true;
}

void StickerPackReveal::Show() {
  const auto& rewards = matchModel->Ticket.PotentialTicketRewards;
  const auto winner = rewards.find("0");
  if (winner == rewards.end()) return;
  const auto pack = std::find_if(winner->second.begin(), winner->second.end(), [](const shared::Item& item) {
    return shared::ItemConstants::IsStickerPackId(item.Id);
  });
  if (pack == winner->second.end() || !viewFiles->Exists(uiCatalog->CollectionsPackGrantingPopup.AssetReference))
    return;
  uiSystem->Open(uiCatalog->CollectionsPackGrantingPopup, interfaces::UiCanvasList::Rewards,
                 interfaces::CollectionsPackGrantingPopupUiData{.StickerPackId = pack->Id});
}

}  // namespace match
