#include "games/romme/logic/install.h"

#include "games/romme/logic/romme_gameplay_state_chart.h"
#include "games/romme/logic/server_message_config.h"
#include "match/keyed_game.h"

namespace romme {

void InstallRommeTable(base::Container& container) {
  container.Single<RommeUiCatalog>();
  container.Single<RommeAudioCatalog>();
  container.Single<RommeInteractiveTutorial>();
  match::InstallKeyedTable<RommeClientModel, RommeCardViewFactory, RommePilesManager,
                           RommeLatencyIndicationMessageKeyProvider>(container, RommeUiCatalog{}.CardViewPrefab);
}

void InstallRommeMatch(base::Container& container) {
  container.Single<CardHints>();
  container.Single<PileSnapshotService>();
  container.Single<RommeRoundCommands>();
  container.Single<RommeMoveCommands>();
  container.Single<TutorialCommands>();
  match::InstallKeyedMatch<RommeServerMessageConfig, RommeGameplayStateChart>(container, RommeJson());
  container.Single<RommeAutoChatService>();
}

}  // namespace romme
