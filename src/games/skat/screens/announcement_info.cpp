#include "games/skat/screens/announcement_info.h"

#include "engine/nodes/node.h"
#include "games/skat/skat_ids.h"

namespace skat {
namespace {

using GameType = SimSkatAnnounceGameTypeAction;
using Multiplier = SimSkatAnnounceMultiplierAction;

constexpr int LowestBid = 18;

const char* SignOf(GameType gameType) {
  switch (gameType) {
    case GameType::Grand:
      return "cards/suit/grand";
    case GameType::NullGame:
      return "cards/suit/null";
    case GameType::Ramsch:
      return "icons/skat_ramsch";
    default:
      return "";
  }
}

}  // namespace

void AnnouncementInfoGameTypeItem::Init(GameType gameType) {
  GetNode().SetActive(gameType != GameType::Unknown);
  const bool isSuit = gameType >= GameType::DiamondsTrump && gameType <= GameType::ClubsTrump;
  SuitIconWidget->SetSuit(isSuit ? static_cast<int>(gameType) - static_cast<int>(GameType::DiamondsTrump) : -1);
  SuitIconWidget->GetNode().SetActive(isSuit);
  Image->GetNode().SetActive(!isSuit);
  Image->SetSprite(SignOf(gameType));
}

void AnnouncementInfoMultiplierItem::Init(Multiplier multiplier) {
  GetNode().SetActive(multiplier != Multiplier::Basic && multiplier != Multiplier::Unknown);
  // There is no room for the word "announced", and only announced levels are shown here anyway.
  if (multiplier == Multiplier::SchneiderAnnounced) multiplier = Multiplier::Schneider;
  if (multiplier == Multiplier::SchwarzAnnounced) multiplier = Multiplier::Schwarz;
  if (GetNode().IsActive()) l10n->SetText(Text.Get(), SkatLocaKeyHelper::GetAnnounceMultiplierTerm(multiplier));
}

void AnnouncementInfoBiddingValueItem::Init(int biddingValue) {
  GetNode().SetActive(biddingValue >= LowestBid);
  Text->SetText(std::to_string(biddingValue));
}

void AnnouncementInfoListView::Show(const SkatLocalModel& model) {
  GetNode().SetActive(true);
  if (AnnouncementInfoGameTypeItem) AnnouncementInfoGameTypeItem->Init(model.AnnouncedGameType);
  if (AnnouncementInfoMultiplierItem) AnnouncementInfoMultiplierItem->Init(model.AnnouncedMultiplier);
  if (!AnnouncementInfoBiddingValueItem) return;
  const int soloPlayer = model.CurrentRound().SoloPlayerIndex;
  const bool hasBid = model.HasBiddingValues() && soloPlayer >= 0;
  AnnouncementInfoBiddingValueItem->Init(
      hasBid ? model.BiddingInfo.BiddingValues.at(static_cast<std::size_t>(soloPlayer)) : 0);
}

}  // namespace skat
