#include "games/tarot/logic/install.h"

#include "games/tarot/logic/server_message_config.h"
#include "games/tarot/logic/tarot_gameplay_state_chart.h"
#include "games/tarot/table/tarot_card_view.h"
#include "games/tarot/table/tarot_piles.h"

namespace tarot {

void InstallTarotTable(base::Container& container) {
  container.Single<TarotUiCatalog>();
  container.Single<TarotAudioCatalog>();
  container.Single<TarotClientModel, match::IClientModel>();
  container.Single<match::PileLayouterSettings>();
  container.Single<TarotCardViewFactory, match::CardViewFactory>(TarotUiCatalog{}.CardViewPrefab);
  container.Single<TarotPilesManager, match::PilesManager>();
  container.Single<TarotLatencyIndicationMessageKeyProvider, match::ILatencyIndicationMessageKeyProvider>();
}

void InstallTarotMatch(base::Container& container) {
  container.Single<base::JsonProfile>(TarotJson());
  container.Single<TarotRoundCommands>();
  container.Single<TarotBiddingCommands>();
  container.Single<TarotServerMessageConfig, match::IServerMessageConfig>();
  container.Single<match::MessageMapper>();
  container.Single<match::MessageHandler, match::IMessageHandler>();
  container.Single<match::StickerPackReveal>();
  container.Single<match::TableLeaving>();
  container.Single<TarotGameplayStateChart, match::IGameplayStateChart>();
}

}  // namespace tarot
