#include "games/romme/logic/install.h"

#include "games/romme/logic/romme_gameplay_state_chart.h"
#include "games/romme/logic/server_message_config.h"

namespace romme {

void InstallRommeTable(base::Container& container) {
  container.Single<RommeUiCatalog>();
  container.Single<RommeAudioCatalog>();
  container.Single<RommeClientModel, match::IClientModel>();
  container.Single<RommeInteractiveTutorial>();
  container.Single<match::PileLayouterSettings>();
  container.Single<RommeCardViewFactory, match::CardViewFactory>(RommeUiCatalog{}.CardViewPrefab);
  container.Single<RommePilesManager, match::PilesManager>();
  container.Single<RommeLatencyIndicationMessageKeyProvider, match::ILatencyIndicationMessageKeyProvider>();
}

void InstallRommeMatch(base::Container& container) {
  container.Single<base::JsonProfile>(RommeJson());
  container.Single<TableMarks>();
  container.Single<PileSnapshotService>();
  container.Single<RommeRoundCommands>();
  container.Single<RommeMoveCommands>();
  container.Single<TutorialCommands>();
  container.Single<RommeServerMessageConfig, match::IServerMessageConfig>();
  container.Single<match::MessageMapper>();
  container.Single<match::MessageHandler, match::IMessageHandler>();
  container.Single<match::StickerPackReveal>();
  container.Single<match::TableLeaving>();
  container.Single<RommeGameplayStateChart, match::IGameplayStateChart>();
  container.Single<RommeAutoChatService>();
}

}  // namespace romme
