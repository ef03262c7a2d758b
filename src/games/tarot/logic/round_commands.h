#pragma once

#include "games/tarot/logic/server_message_command.h"
#include "match/connection/match_model.h"
#include "rules/tarot/messages.h"
#include "shell/texts/localization.h"

namespace tarot {

// The course of the match: who sits at the table, and the deals.
class TarotRoundCommands final : public TarotServerMessageCommand {
 public:
  void Execute(const GameSetupMessageValue& setup);
  void Execute(const RoundSetupMessageValue& setup);

 private:
  void StartRound(const RoundSetupMessageValue& setup);
  // In packets of three, beginning with another player in each round. The dog comes after everybody's first packet.
  std::vector<DealCardInfoVo> GetDealCardInfoList(const RoundSetupMessageValue& setup) const;

  // The round that was dealt last. It is dealt again when nobody wants to play it.
  int dealtRound = -1;
  base::Inject<match::MatchModel> matchModel;
  base::Inject<shell::L10N> l10n;
};

}  // namespace tarot
