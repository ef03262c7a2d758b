#include "games/tarot/logic/bidding_commands.h"

#include "games/tarot/model/popup_data.h"
#include "interfaces/ui_canvas_list.h"
#include "match/gameplay/match_chat_model.h"
#include "match/gameplay/match_messages.h"

namespace tarot {

void TarotBiddingCommands::Execute(const BiddingTurnStartedMessageValue& turn) {
  // The player needs all of his cards to bid.
  messageBus->Publish(Messages::FinishDealing{});
  Ask(turn, tarotUiCatalog->BiddingPopup, BiddingPopupUiData{{}, turn.SelectableContracts, turn.TimeStampTimeOut});
}

void TarotBiddingCommands::Execute(const BiddingTurnContractSelectedMessageValue& bid) {
  clientModel->Round.SetContract(bid.HighestBidPlayerIndex, bid.HighestBidContract);
  Say(bid.PlayerIndex, "CoreGame.Contract." + base::NameOf(bid.SelectedContract));
  Play(bid.SelectedContract == TarotContractType::Pass ? tarotAudioCatalog->BiddingPass
                                                       : tarotAudioCatalog->BiddingAsk);
  EndTurn();
}

void TarotBiddingCommands::Execute(const CallKingTurnStartedMessageValue& turn) {
  Ask(turn, tarotUiCatalog->CallKingPopup, CallKingPopupUiData{{}, turn.ValidRank, turn.TimeStampTimeOut});
}

void TarotBiddingCommands::Execute(const CallKingTurnCardSelectedMessageValue& call) {
  clientModel->Round.CallCard(call.SelectedCard);
  Say(call.PlayerIndex, "CoreGame.SpeechBubble.KingCalled", {ToString(call.SelectedCard, false)});
  Play(tarotAudioCatalog->AnnounceGame);
  EndTurn();
}

void TarotBiddingCommands::Ask(const rules::IActivePlayerIndexProvider& turn, const foundation::UiViewDefinition& popup,
                               foundation::AnyUiData data) {
  StartTurn(turn);
  if (clientModel->IsLocalPlayerActive()) {
    // The popup would cover a part of the player's speech bubble.
    messageBus->Publish(match::RommeCoreGameBusMessages::RequestedSpeechBubbleClosing{.OnlyLocalPlayer = true});
    uiSystem->Open(popup, interfaces::UiCanvasList::GameplayPopups, std::move(data));
  } else if (!clientModel->IsLocalPlayer(turn.ActivePlayerIndex)) {
    Say(turn.ActivePlayerIndex, "CoreGame.SpeechBubble.Thinking");
  }
}

void TarotBiddingCommands::Say(int seat, std::string key, std::vector<std::string> parameters) {
  messageBus->Publish(match::MatchChatMessages::MatchChatMessageReceived{
      {}, seat, match::MatchChatContext::Text, std::move(key), std::move(parameters)});
}

void TarotBiddingCommands::Play(const TarotAudioCatalog::Clip& sound) {
  if (!clientModel->IsRejoining()) audioService->PlaySfx(sound);
}

}  // namespace tarot
