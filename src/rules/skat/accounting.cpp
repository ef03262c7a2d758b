#include "rules/skat/accounting.h"

#include <algorithm>
#include <cmath>

#include "rules/skat/state.h"

namespace skat {
namespace {

// Rounds halves to even, in single precision: all peers must arrive at the same coins.
int Round(float amount) {
  return static_cast<int>(std::nearbyint(amount));
}

}  // namespace

bool IsCentSkat(const shared::Ticket& ticket) {
  return shared::TicketDataHelper::GetTicketDataString(ticket.TicketData.Data,
                                                       shared::TicketDataConstants::AccountingModeKey,
                                                       "") == SkatAccountingMode::CentSkat;
}

int CentSkatAccountingHelper::GetPlainAmount(float pointPerItem, int score) {
  return Round(static_cast<float>(score) * pointPerItem);
}

int CentSkatAccountingHelper::GetObolus(float pointPerItem, int score, float commission) {
  if (score < 1) return 0;
  const float amount = static_cast<float>(score) * pointPerItem;
  return Round(amount * commission);
}

int CentSkatAccountingHelper::GetTotalResult(float pointPerItem, int score, float commission) {
  return GetPlainAmount(pointPerItem, score) - GetObolus(pointPerItem, score, commission);
}

CentSkatAccountingHelper::CentSkatRoundResult CentSkatAccountingHelper::GetRoundResult(
    const std::vector<int>& roundScores, float pointPerItem, float commission, int soloPlayerIndex, int playerIndex) {
  if (soloPlayerIndex < 0 || static_cast<std::size_t>(soloPlayerIndex) >= roundScores.size()) return {};
  const int soloScore = roundScores[static_cast<std::size_t>(soloPlayerIndex)];
  const bool isSolo = playerIndex == soloPlayerIndex;
  const int settled = isSolo ? 2 * soloScore : -soloScore;
  CentSkatRoundResult result;
  result.Score = isSolo ? soloScore : -soloScore;
  result.Coins = GetPlainAmount(pointPerItem, settled);
  result.Obolus = GetObolus(pointPerItem, settled, commission);
  result.TotalCoins = result.Coins - result.Obolus;
  result.IsWinner = result.Coins > 0;
  return result;
}

CentSkatAccountingHelper::CentSkatGameResult CentSkatAccountingHelper::GetGameResult(
    const RoundScores& rounds, float pointPerItem, int, int playerBalance, float commission, int playerIndex) {
  CentSkatGameResult result;
  for (const auto& [scores] : rounds) {
    const auto solo = std::find_if(scores.begin(), scores.end(), [](int score) { return score != 0; });
    if (solo == scores.end()) continue;
    const int soloIndex = static_cast<int>(solo - scores.begin());
    const int coins = GetRoundResult(scores, pointPerItem, commission, soloIndex, playerIndex).TotalCoins;
    result.RoundCoins.push_back(coins);
    result.RunningCoins += coins;
  }
  result.TotalCoins = std::max(-playerBalance, result.RunningCoins);
  return result;
}

CentSkatAccountingHelper::CentSkatGameResult CentSkatAccountingHelper::GetGameResult(
    const std::vector<SkatCoreGameRoundInfo>& rounds, float pointPerItem, int minBalance, int playerBalance,
    float commission, int playerIndex) {
  RoundScores scores;
  for (const SkatCoreGameRoundInfo& round : rounds) scores.push_back({round.ScoreInfo.RoundScores});
  return GetGameResult(scores, pointPerItem, minBalance, playerBalance, commission, playerIndex);
}

}  // namespace skat
