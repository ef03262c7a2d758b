#include "games/tarot/popups/round_end_strip.h"

#include "games/tarot/model/tarot_core_game_messages.h"
#include "match/gameplay/match_messages.h"

namespace tarot {

using Messages = TarotCoreGameBusMessages;

void RoundEndStripPresenter::OnLoaded() {
  LobbyButton->Clicked.Subscribe(*this,
                                 [this] { messageBus->Publish(match::CoreGameMessages::LeaveTable{.IsSure = true}); });
}

void RoundEndStripPresenter::OnBeforeOpen() {
  GetNode().SetActive(false);
  messageBus->Subscribe<Messages::TablePlaysByItself>(WhileOpen(), [this](const auto& message) {
    StatusText->SetText(message.Text);
    GetNode().SetActive(true);
  });
  messageBus->Subscribe<Messages::DealCards>(WhileOpen(), [this](const auto&) { GetNode().SetActive(false); });
}

}  // namespace tarot
