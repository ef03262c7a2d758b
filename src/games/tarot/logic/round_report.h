#pragma once

#include "games/tarot/model/tarot_client_model.h"
#include "match/connection/match_model.h"
#include "rules/tarot/round_result.h"
#include "shell/texts/localization.h"

namespace tarot {

// Says in words how a round goes, and how it went: "Karl spielt Garde: 15,5 Punkte".
class RoundReport {
 public:
  std::string Course() const;
  std::string ResultOf(const TarotRoundResultData& result) const;

 private:
  // The sentence about these players, in which this one is "du".
  std::string Say(const std::string& verb, const std::vector<int>& attackers,
                  const std::vector<std::string>& parameters) const;

  base::Inject<TarotClientModel> clientModel;
  base::Inject<match::MatchModel> matchModel;
  base::Inject<shell::L10N> l10n;
};

}  // namespace tarot
