#include "games/romme/screens/romme_seat.h"

#include "games/romme/table/romme_view_utils.h"

namespace romme {

void RommeCoreGamePlayerPresenter::Init(const match::PlayerInfoData& playerInfoData) {
  BaseCoreGamePlayerPresenter::Init(playerInfoData);
  if (!playerInfoData.IsLocalPlayer) return;
  messageBus->Subscribe<RommeCoreGameBusMessages::LocalPlayerHandPileViewUpdated>(
      WhileSeated(), [this](const auto& message) {
        ShowHandScore(std::to_string(RommeViewUtils::CalculatePlayerHandScore(message.Cards)));
      });
}

void RommeCoreGamePlayerPresenter::Reset(const shared::PublicProfile* publicProfile) {
  BaseCoreGamePlayerPresenter::Reset(publicProfile);
  ShowHandScore("");
}

void RommeCoreGamePlayerPresenter::ShowHandScore(const std::string& score) {
  if (HandScore) HandScore->SetText(score);
}

}  // namespace romme
