#pragma once

#include "games/tarot/logic/server_message_command.h"
#include "match/connection/match_model.h"
#include "rules/tarot/messages.h"
#include "shell/texts/localization.h"

namespace tarot {

// The course of the match: who sits at the table, the deals, and the rounds that the table plays by itself.
class TarotRoundCommands final : public TarotServerMessageCommand {
 public:
  void Execute(const GameSetupMessageValue& setup);
  void Execute(const RoundSetupMessageValue& setup);
  // All that follows the bids: the dog and the tricks. Only whose turn it is can be seen.
  void ExecutePlay(const rules::IGameServerMessageValue& move);
  // Also of a round that nobody wanted to play, after which the match may be over.
  void Execute(const RoundResultMessageValue& result);

 private:
  // In packets of three, from another player in each round. The dog comes after everybody's first.
  std::vector<DealCardInfoVo> GetDealCardInfoList(const RoundSetupMessageValue& setup) const;

  // Dealt anew when nobody wants to play it.
  int dealtRound = -1;
  base::Inject<match::MatchModel> matchModel;
  base::Inject<shell::L10N> l10n;
};

}  // namespace tarot
