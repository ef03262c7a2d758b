#pragma once

#include "games/tarot/logic/install.h"
#include "games/tarot/table/tarot_piles.h"
#include "games/tarot/tarot_game.h"
#include "games/test_recorded_match.h"
#include "rules/tarot/messages.h"

namespace tarot {

// A recorded match of Tarot on its real table.
class TarotMatchTest : public games::RecordedMatchTest {
 protected:
  TarotMatchTest() : RecordedMatchTest({shared::GameId::Tarot, "tarot", AddTarotWidgets, InstallTarot}, "Classic") {}

  void InstallGame(base::Container& container) override { InstallTarotMatch(container); }

  void ApplyNext(bool isInstant = false) {
    rules::CoreGameStep step = TakeNext(isInstant);
    lastMessage = rules::DecodeMessage<rules::GameServerMessage>(step.Messages.at(0), TarotJson());
    lastKey = lastMessage.Key;
    Apply(std::move(step));
  }
  void ApplyUntil(const std::string& key, bool isInstant = false) {
    do ApplyNext(isInstant);
    while (lastKey != key);
  }

  // All cards that the table shows, pile by pile.
  std::map<std::string, std::vector<int>> GetPiles() {
    std::map<std::string, std::vector<int>> piles;
    for (const match::PileView* pile : Get<TarotPilesManager>().GetPileViews()) {
      const TarotPileVo name = static_cast<const TarotPileView*>(pile)->GetPile();
      for (const match::PileCardView* card : pile->GetCardViews())
        piles[base::NameOf(name.Type) + std::to_string(name.Index)].push_back(card->GetId());
    }
    return piles;
  }

  rules::GameServerMessage lastMessage;
  std::string lastKey;
};

}  // namespace tarot
