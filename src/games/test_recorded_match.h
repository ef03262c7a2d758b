#pragma once

#include "games/test_gameplay.h"
#include "interfaces/ui_catalog.h"
#include "match/gameplay/match_views.h"
#include "rules/recorded_match.h"

namespace games {

// A recorded match on its real table.
class RecordedMatchTest : public GameplayTest {
 protected:
  // `deckId` is one of the game's own decks.
  RecordedMatchTest(const TestGame& testGame, std::string deckId);

  void SetUp() override;

  // Seats the players and opens the screen.
  void Open(const std::string& recording);
  void SitDown(const shared::Match& record, const shared::TicketData& ticketData);

  bool IsOver() const { return nextStep == recorded.Steps.size(); }
  // Returns the next recorded step as if it were new or, with `isInstant`, as a player who rejoins gets it.
  rules::CoreGameStep TakeNext(bool isInstant);

  // The messages that the player has sent.
  std::vector<rules::ClientMessage> Sent() const;

  void Save(const std::string& name) { scene.stage.SavePicture(game.ViewFolder + "_" + name); }
  // At the sizes of a monitor, a phone and a tablet.
  void SaveAllSizes(const std::string& name);

  rules::RecordedMatch recorded;
  std::size_t nextStep = 0;

 private:
  static inline const std::vector<std::string> Names{"Annika", "Karl", "Mia", "Ben", "Paula"};

  const TestGame game;
  const std::string deck;
};

}  // namespace games
