#include "games/tarot/logic/install.h"

#include "games/tarot/logic/server_message_config.h"
#include "games/tarot/logic/tarot_gameplay_state_chart.h"
#include "games/tarot/table/tarot_card_view.h"
#include "games/tarot/table/tarot_piles.h"
#include "match/keyed_game.h"

namespace tarot {

void InstallTarotTable(base::Container& container) {
  container.Single<TarotUiCatalog>();
  container.Single<TarotAudioCatalog>();
  match::InstallKeyedTable<TarotClientModel, TarotCardViewFactory, TarotPilesManager,
                           TarotLatencyIndicationMessageKeyProvider>(container, TarotUiCatalog{}.CardViewPrefab);
}

void InstallTarotMatch(base::Container& container) {
  container.Single<TarotRoundCommands>();
  container.Single<TarotBiddingCommands>();
  container.Single<RoundReport>();
  container.Single<TarotPlayCommands>();
  match::InstallKeyedMatch<TarotServerMessageConfig, TarotGameplayStateChart>(container, TarotJson());
}

}  // namespace tarot
