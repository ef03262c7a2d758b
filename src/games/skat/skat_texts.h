#pragma once

#include <string>

#include "games/skat/skat_ids.h"
#include "shell/texts/localization.h"

namespace skat {

// Whom a player talks to about an early end of the card play. The same offer means something else to each of them.
enum class Listener { Defenders, Soloist, Partner };
BOOST_DESCRIBE_ENUM(Listener, Defenders, Soloist, Partner)

// The text about an early end, for example of "CoreGame.SpeechBubble" for "GiftRest". Null has its own where the usual
// one would mislead: there the soloist wants no trick.
std::string GetEarlyEndKey(const shell::L10N& l10n, const std::string& group, const std::string& name, bool isNullGame);
std::string GetEarlyEndText(const shell::L10N& l10n, const std::string& group, const std::string& name,
                            bool isNullGame);
std::string GetEarlyEndText(const shell::L10N& l10n, const std::string& group, const std::string& name,
                            Listener listener, bool isNullGame);

// A game as players announce it: "Grand Hand Schneider angesagt".
std::string GetAnnouncedGameText(const shell::L10N& l10n, const std::string& deckPrefix,
                                 SimSkatAnnounceGameTypeAction game, SimSkatAnnounceMultiplierAction multiplier,
                                 bool isHandGame);

// Points or coins that were won or lost. The face for numbers has no minus: a dash stands for it.
std::string GetScoreText(int score);
std::string GetScoreText(const std::string& itemId, int coins);

}  // namespace skat
