#pragma once

#include "games/tarot/logic/round_report.h"
#include "games/tarot/logic/server_message_command.h"
#include "games/tarot/tarot_ids.h"
#include "rules/tarot/messages.h"

namespace tarot {

// The dog and the tricks, which the table plays by itself for all to watch, and how the round ends.
class TarotPlayCommands final : public TarotServerMessageCommand {
 public:
  void Execute(const DogTurnStartedMessageValue& turn);
  void Execute(const DogTurnCardsDiscardedMessageValue& dog);
  void Execute(const TrickTurnStartedMessageValue& turn);
  void Execute(const TrickTurnCardPlayedMessageValue& move);
  void Execute(const TrickTurnFinishedMessageValue& trick);
  // Also comes after a round that nobody wanted to play; the match can then be over.
  void Execute(const RoundResultMessageValue& result);

 private:
  // Moves all cards that have been won to the pile of their side.
  void GatherWonCards();
  void Move(TarotCards cards, const TarotPileVo& target);
  void TellStanding() { Tell(report->Standing()); }
  void Tell(std::string text);

  base::Inject<RoundReport> report;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<TarotAudioCatalog> tarotAudioCatalog;
};

}  // namespace tarot
