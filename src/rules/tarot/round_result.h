#pragma once

#include <boost/describe.hpp>
#include <tuple>
#include <vector>

#include "base/record.h"

namespace tarot {

// How a round went, as the taker and his partner see it.
struct TarotRoundResultData {
  std::vector<int> AttackerPlayerIndices;
  std::vector<int> DefenderPlayerIndices;
  bool IsAttackerWinner = false;
  bool IsSlamAnnounced = false;
  float PointsInAttackerTricks = 0;
  int PointsNeededToWin = 0;
  int PetitAuBoutBonus = 0;
  int ContractMultiplier = 1;
  int HandfulBonus = 0;
  int SlamBonus = 0;
  // What each defender pays; less than 0 if he gets it.
  int RoundScore = 0;
};
BOOST_DESCRIBE_STRUCT(TarotRoundResultData, (),
                      (AttackerPlayerIndices, DefenderPlayerIndices, IsAttackerWinner, IsSlamAnnounced,
                       PointsInAttackerTricks, PointsNeededToWin, PetitAuBoutBonus, ContractMultiplier, HandfulBonus,
                       SlamBonus, RoundScore))
constexpr auto FactsOf(const TarotRoundResultData*) {
  return std::tuple{base::DeclaredDefault<&TarotRoundResultData::ContractMultiplier, int>{0}};
}

}  // namespace tarot
