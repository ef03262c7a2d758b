#pragma once

#include "foundation/ui_system.h"
#include "games/tarot/logic/server_message_command.h"
#include "games/tarot/tarot_ids.h"
#include "rules/tarot/messages.h"

namespace tarot {

// The bids, and the king that the taker calls: asks the player when it is his turn, and shows what everybody says.
class TarotBiddingCommands final : public TarotServerMessageCommand {
 public:
  void Execute(const BiddingTurnStartedMessageValue& turn);
  void Execute(const BiddingTurnContractSelectedMessageValue& bid);
  void Execute(const CallKingTurnStartedMessageValue& turn);
  void Execute(const CallKingTurnCardSelectedMessageValue& call);

 private:
  // Opens the popup in the player's own turn. In somebody else's, shows that he is thinking.
  void Ask(const rules::IActivePlayerIndexProvider& turn, const foundation::UiViewDefinition& popup,
           foundation::AnyUiData data);
  void Say(int seat, std::string key, std::vector<std::string> parameters = {});
  // Silent while a player who rejoins catches up.
  void Play(const TarotAudioCatalog::Clip& sound);

  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<TarotUiCatalog> tarotUiCatalog;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<TarotAudioCatalog> tarotAudioCatalog;
};

}  // namespace tarot
