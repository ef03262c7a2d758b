#include "rules/romme/messages.h"

#include <fmt/format.h>

#include "base/collections.h"
#include "rules/places.h"

namespace romme {

std::string ToString(const DrawCardAction& action) {
  return fmt::format("\n\tDrawCardAction\n\t--------------\n\tDrawCardType: {}\n\tCard: {}\n\tTarget: {}\n",
                     base::NameOf(action.DrawCardType), action.Card ? ToString(*action.Card) : "",
                     action.Target ? ToString(*action.Target) : "");
}

void SnapshotGameServerMessageValue::AppendPileSnapshotsToLog(std::string& log) const {
  log += "\tPileSnapshots: ";
  for (const PileSnapshot& snapshot : PileSnapshots.value_or(std::vector<PileSnapshot>{})) log += ToString(snapshot);
  log += '\n';
}

void SnapshotGameServerMessageValue::AppendReplacedJokerIdsToLog(std::string& log) const {
  log += "\tReplacedJokerIds: " + base::ToItemString(ReplacedJokerIds) + '\n';
}

const base::TypeRegistry& RommeSerializationBinder::GetSerializationBinder() {
  static const base::TypeRegistry types =
      base::TypeRegistry{}
          .Add<rules::IGameServerMessageValue, GameSetupMessageValue, RoundSetupMessageValue, TurnStartedMessageValue,
               CardDrawnMessageValue, CardDiscardedMessageValue, MeldCreatedMessageValue, MeldExtendedMessageValue,
               BoardRevokedMessageValue, DrawPileReshuffledMessageValue, RoundResultMessageValue,
               InvalidRequestMessageValue>()
          .Add<rules::IClientMessageValue, DrawCardMessageValue, DiscardCardMessageValue, CreateMeldMessageValue,
               ExtendMeldMessageValue, ConfirmRoundResultMessageValue, RevokeBoardMessageValue>();
  return types;
}

const base::JsonProfile& RommeJson() {
  static const base::JsonProfile profile{.writeDefaults = false,
                                         .types = &RommeSerializationBinder::GetSerializationBinder()};
  return profile;
}

std::string CoreGameUtils::GetUncompressedGameServerMessage(const std::optional<std::vector<std::uint8_t>>& message) {
  if (!message) return {};
  return std::string{base::AsText(rules::CompressionHelper::DecompressBytes(*message))};
}

std::vector<int> CoreGameUtils::GetSortedPlacement(const std::vector<int>& scores) {
  return rules::PlacesWithGaps(scores);
}

}  // namespace romme
