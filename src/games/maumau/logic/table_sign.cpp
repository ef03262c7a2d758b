#include "games/maumau/logic/table_sign.h"

namespace maumau {

using Messages = MauMauCoreGameMessages;

void MauMauTableSign::Show(MauMauGameAction action, double delay) {
  showing.Stop();
  const auto show = [this, action] { messageBus->Publish(Messages::UpdateTableGameActionIndicator{{}, action}); };
  if (delay <= 0) return show();
  showing = base::CallAfter(*this, delay, show);
}

void MauMauTableSign::Check(const MauMauCoreGameRoundInfo& round) {
  const bool isWished = round.NominatedSuitInfo.LastNominatedSuit != SimMauMauSuitValue::Unknown;
  if (isWished || round.Draw2CardsInfo.NumberOfStackedDraw2Cards > 0) return;
  showing.Stop();
  messageBus->Publish(Messages::ResetTableGameActionIndicator{});
}

}  // namespace maumau
