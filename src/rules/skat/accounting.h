#pragma once

#include <vector>

#include "rules/skat/match_info.h"
#include "shared/domains/matchmaking.h"

namespace skat {

// Whether the points of this match are paid in coins.
bool IsCentSkat(const shared::Ticket& ticket);

// What a point is worth in coins, and which share of the winnings the house keeps.
struct PointPrice {
  float PointPerItem = 0;
  float Commission = 0;
};

// The coins that players pay and get for their points. Only winnings pay the obolus, the commission of the house.
struct CentSkatAccountingHelper {
  struct CentSkatRoundResult {
    bool IsWinner = false;
    int Score = 0;
    int Coins = 0;
    int Obolus = 0;
    int TotalCoins = 0;
  };
  struct CentSkatGameResult {
    std::vector<int> RoundCoins;
    int TotalCoins = 0;
    // The total while the match goes on. A loss may be more than the player has, since he may win it back.
    int RunningCoins = 0;
  };
  using RoundScores = std::vector<shared::CoreGameRoundScore>;

  static int GetPlainAmount(float pointPerItem, int score);
  static int GetObolus(float pointPerItem, int score, float commission);
  static int GetTotalResult(float pointPerItem, int score, float commission);

  // The solo player settles with each of the others.
  static CentSkatRoundResult GetRoundResult(const std::vector<int>& roundScores, float pointPerItem, float commission,
                                            int soloPlayerIndex, int playerIndex);
  // Nobody loses more than his balance.
  static CentSkatGameResult GetGameResult(const RoundScores& rounds, float pointPerItem, int minBalance,
                                          int playerBalance, float commission, int playerIndex);
  static CentSkatGameResult GetGameResult(const std::vector<SkatCoreGameRoundInfo>& rounds, float pointPerItem,
                                          int minBalance, int playerBalance, float commission, int playerIndex);
};

}  // namespace skat
