#include "rules/romme/score_sheet.h"

#include "rules/places.h"

namespace romme {

ScoreSheet::ScoreSheet(std::string_view ruleSet, int rounds, int seats)
    : calculation(RommeRuleSet::TryGetRulesetOption<const IRommeScoreCalculation*>(
                      ruleSet, RommeRulesetOptions::ScoreCalculation)
                      .value_or(&RommeRuleSet::DefaultRommeScoreCalculation())) {
  RommeRoundResult open;
  open.RoundScores = open.FinalScores = std::vector<int>(static_cast<std::size_t>(seats));
  open.RoundPlacement = open.FinalPlacement = std::vector<int>(static_cast<std::size_t>(seats), -1);
  for (int seat = 0; seat < seats; ++seat) open.PlayerCardsData.push_back({seat, {}});
  results.resize(static_cast<std::size_t>(rounds), open);
}

void ScoreSheet::Enter(const Round& round) {
  const auto index = static_cast<std::size_t>(entered++);
  RommeRoundResult& result = results[index];
  result.RoundWinnerPlayerIndex = round.Winner();
  result.IsHandRummy = round.IsHandRummy();
  std::vector<int> points;
  for (int seat = 0; seat < round.SeatCount(); ++seat) {
    const RommeCards& hand = round.Piles().Hands[static_cast<std::size_t>(seat)];
    result.PlayerCardsData[static_cast<std::size_t>(seat)].PlayerCards = hand;
    // The winner has cards left if nobody could end the round.
    points.push_back(seat == round.Winner() ? 0 : PointsOf(hand));
  }
  for (int seat = 0; seat < round.SeatCount(); ++seat) {
    const auto place = static_cast<std::size_t>(seat);
    result.RoundScores[place] = calculation->GetRoundScoreForPlayer(result, points, seat);
    const int before = index == 0 ? 0 : results[index - 1].FinalScores[place];
    result.FinalScores[place] = before + result.RoundScores[place];
  }
  result.RoundPlacement = rules::PlacesWithGaps(result.RoundScores);
  result.FinalPlacement = rules::PlacesWithGaps(result.FinalScores);
}

}  // namespace romme
