#include "games/skat/logic/install.h"

#include "games/skat/logic/skat_auto_chat_service.h"
#include "games/skat/logic/skat_gameplay_state_chart.h"

namespace skat {

void InstallSkatMessages(base::Container& container) {
  container.Single<SkatCardMoves>();
  container.Single<SkatRoundCommands>();
  container.Single<SkatAnnouncingCommands>();
  container.Single<SkatPlayCommands>();
  container.Single<SkatServerMessageConfig, match::IServerMessageConfig>();
  container.Single<match::MessageMapper>();
  container.Single<SkatMessageHandler>();
}

void InstallSkatMatch(base::Container& container) {
  container.Single<SkatCoreGameModel>();
  InstallSkatMessages(container);
  container.Single<match::DelayedPopup>();
  container.Single<match::StickerPackReveal>();
  container.Single<match::TableLeaving>();
  container.Single<SkatResultPopups>();
  container.Single<SkatPlayerTurn>();
  container.Single<SkatGameplayStateChart, match::IGameplayStateChart>();
  container.Single<SkatAutoChatService>();
}

}  // namespace skat
