#include "games/tarot/popups/call_king_popup.h"

#include "games/tarot/model/tarot_core_game_messages.h"
#include "match/gameplay/match_messages.h"

namespace tarot {

void CallKingPopupPresenter::OnLoaded() {
  for (std::size_t suit = 0; suit < CallKingButton.size(); ++suit) {
    CallKingButton[suit].Clicked.Subscribe(*this, [this, suit] { Call(static_cast<TarotSuit>(suit)); });
  }
}

void CallKingPopupPresenter::OnSetUiData() {
  TimeOutTextWidget->SetTimeOutTimeStamp(UiData->TimeOutTimeStamp);
  const int rank = static_cast<int>(UiData->SelectableRank);
  for (std::size_t suit = 0; suit < CallKingCard.size(); ++suit) {
    CallKingCard[suit].SetCard(cardViewFactory->GetSpriteIndexByCardValues(static_cast<int>(suit), rank));
  }
  messageBus->Subscribe<match::CoreGameMessages::LocalPlayerTimedOut>(WhileOpen(), [this](const auto&) { Close(); });
}

void CallKingPopupPresenter::Call(TarotSuit suit) {
  messageBus->Publish(TarotCoreGameBusMessages::UserInteractionCallKingSelected{{}, {0, UiData->SelectableRank, suit}});
  Close();
}

}  // namespace tarot
