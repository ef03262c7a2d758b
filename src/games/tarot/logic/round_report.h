#pragma once

#include "games/tarot/model/tarot_client_model.h"
#include "match/connection/match_model.h"
#include "match/screen/player_profiles.h"
#include "rules/tarot/round_result.h"
#include "shell/texts/localization.h"

namespace tarot {

// Says in words how a round goes, and how it went: "Karl spielt Garde: 15,5 Punkte".
class RoundReport {
 public:
  std::string Standing() const;
  std::string ResultOf(const TarotRoundResultData& result) const;

 private:
  // The sentence about the taker and his partner; this player is "du" in it. Their names follow `words` as parameters.
  std::string Say(const std::string& verb, std::vector<std::string> words) const;

  base::Inject<TarotClientModel> clientModel;
  base::Inject<match::MatchModel> matchModel;
  match::PlayerProfiles profiles;
  base::Inject<shell::L10N> l10n;
};

}  // namespace tarot
