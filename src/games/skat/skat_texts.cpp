#include "games/skat/skat_texts.h"

#include <cstdlib>

#include "shell/texts/loca_keys.h"

namespace skat {

std::string GetEarlyEndKey(const shell::L10N& l10n, const std::string& group, const std::string& name,
                           bool isNullGame) {
  const std::string keyForNull = group + ".Null." + name;
  return isNullGame && l10n.HasKey(keyForNull) ? keyForNull : group + "." + name;
}

std::string GetEarlyEndText(const shell::L10N& l10n, const std::string& group, const std::string& name,
                            bool isNullGame) {
  return l10n.GetText(GetEarlyEndKey(l10n, group, name, isNullGame));
}

std::string GetEarlyEndText(const shell::L10N& l10n, const std::string& group, const std::string& name,
                            Listener listener, bool isNullGame) {
  return GetEarlyEndText(l10n, group, name + ".To" + base::NameOf(listener), isNullGame);
}

std::string GetAnnouncedGameText(const shell::L10N& l10n, const std::string& deckPrefix,
                                 SimSkatAnnounceGameTypeAction game, SimSkatAnnounceMultiplierAction multiplier,
                                 bool isHandGame) {
  const std::string name = l10n.GetText(SkatLocaKeyHelper::GetAnnounceGameTypeActionKey(game, deckPrefix));
  const std::string promise = multiplier == SimSkatAnnounceMultiplierAction::Basic
                                  ? ""
                                  : " " + l10n.GetText(SkatLocaKeyHelper::GetAnnounceMultiplierTerm(multiplier));
  const std::string hand = isHandGame ? " " + l10n.GetText("CoreGame.SpeechBubble.AnnounceHand") : "";
  return name + hand + promise;
}

std::string GetScoreText(int score) {
  return (score < 0 ? "–" : "") + std::to_string(std::abs(score));
}

std::string GetScoreText(const std::string& itemId, int coins) {
  return (coins < 0 ? "–" : "") + shell::LocaKeyHelper::GetAmountItemIconText(itemId, std::abs(coins));
}

}  // namespace skat
