#pragma once

#include <string>

#include "games/skat/skat_ids.h"
#include "shell/texts/localization.h"

namespace skat {

// Whom a player talks to about an early end of the card play. The same offer means something different to each.
enum class Listener { Defenders, Soloist, Partner };
BOOST_DESCRIBE_ENUM(Listener, Defenders, Soloist, Partner)

// The text about an early end, such as "GiftRest" in the group "CoreGame.SpeechBubble". Null has texts of its own where
// the usual ones would mislead, since its soloist wants no tricks.
std::string GetEarlyEndKey(const shell::L10N& l10n, const std::string& group, const std::string& name, bool isNullGame);
std::string GetEarlyEndText(const shell::L10N& l10n, const std::string& group, const std::string& name,
                            bool isNullGame);
std::string GetEarlyEndText(const shell::L10N& l10n, const std::string& group, const std::string& name,
                            Listener listener, bool isNullGame);

// A game as players announce it: "Grand Hand Schneider angesagt".
std::string GetAnnouncedGameText(const shell::L10N& l10n, const std::string& deckPrefix,
                                 SimSkatAnnounceGameTypeAction game, SimSkatAnnounceMultiplierAction multiplier,
                                 bool isHandGame);

// Points or coins that were won or lost. The font for numbers has no minus sign, so a dash replaces it.
std::string GetScoreText(int score);
std::string GetScoreText(const std::string& itemId, int coins);

}  // namespace skat
