#pragma once

#include <string>
#include <vector>

#include "games/skat/model/skat_core_game_model.h"
#include "rules/skat/helper.h"

namespace skat {

// Which games a player may announce, and what his choice is worth. Choosing one thing changes what else is possible.
class AnnounceChoice {
 public:
  using GameType = SimSkatAnnounceGameTypeAction;
  using Multiplier = SimSkatAnnounceMultiplierAction;

  GameType Game = GameType::Unknown;
  Multiplier Announced = Multiplier::Basic;

  // Reads the match again, and takes back a multiplier that the game doesn't allow.
  void Refresh(const SkatLocalModel& model);

  bool Allows(Multiplier multiplier) const;
  bool IsNullPossible() const { return nullGame != SimSkatHelper::NullGameType::NullDisabled; }
  // Whether the Null reaches the bid only with open cards.
  bool IsOuvertForced() const { return nullGame == SimSkatHelper::NullGameType::OuvertAutoSelected; }
  // Only a warning: he may still announce the game.
  bool IsOverbid() const { return Game != GameType::Unknown && GetValue() < biddingValue; }
  int GetValue() const;
  int GetBiddingValue() const { return biddingValue; }
  bool IsHandGame() const { return isHandGame; }
  // The key of what is missing; empty when he can announce.
  std::string GetObstacle() const;
  // The cards that he still has to discard, chosen to suit his game.
  std::vector<int> GetMissingCards() const;

 private:
  std::vector<int> cards;
  std::vector<Multiplier> multipliers;
  SimSkatAnnounceHandGameAction handGame = SimSkatAnnounceHandGameAction::Unknown;
  bool isHandGame = false;
  std::vector<int> pushedCards;
  int biddingValue = 0;
  bool wasOuvertForced = false;
  SimSkatHelper::NullGameType nullGame = SimSkatHelper::NullGameType::None;
};

}  // namespace skat
