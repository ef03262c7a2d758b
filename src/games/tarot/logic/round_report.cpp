#include "games/tarot/logic/round_report.h"

#include "shell/texts/text_format.h"

namespace tarot {

std::string RoundReport::Standing() const {
  const WatchedRound& round = clientModel->Round;
  std::string standing = l10n->GetText("CoreGame.RoundEndStrip.Copy");
  if (round.HasTricks()) {
    const char* key =
        round.HaveAttackersHiddenCards() ? "CoreGame.RoundEndStrip.PointsAndDog" : "CoreGame.RoundEndStrip.Points";
    standing = l10n->GetText(key, {shell::GetFormattedDecimal(round.PointsOfAttackers())});
  }
  return Say("Play", {l10n->GetText("CoreGame.Contract." + base::NameOf(round.Contract())), std::move(standing)});
}

std::string RoundReport::ResultOf(const TarotRoundResultData& result) const {
  if (result.AttackerPlayerIndices.empty()) return l10n->GetText("CoreGame.RoundEndStrip.RoundOver");
  return Say(result.IsAttackerWinner ? "Win" : "Lose",
             {shell::GetFormattedDecimal(result.PointsInAttackerTricks), std::to_string(result.PointsNeededToWin)});
}

std::string RoundReport::Say(const std::string& verb, std::vector<std::string> words) const {
  const std::vector<int> attackers = clientModel->Round.Attackers();
  bool isYou = false;
  for (const int seat : attackers) {
    if (clientModel->IsLocalPlayer(seat)) {
      isYou = true;
      continue;
    }
    words.push_back(profiles.Get(*matchModel, seat).PlayerName);
  }
  return l10n->GetText("CoreGame.RoundEndStrip." + verb + (isYou ? "You" : ""), words,
                       static_cast<int>(attackers.size()));
}

}  // namespace tarot
