#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "rules/core_game.h"
#include "shared/domains/matchmaking.h"

namespace rules {

// A match as one seat received it. Apps are tested with it, without a service and without waiting.
// tools/record_matches.cpp plays them.
struct RecordedMatch {
  shared::TicketData TicketData;
  // As it began. The players are called by their seats.
  shared::Match Match;
  std::vector<CoreGameStep> Steps;
};
BOOST_DESCRIBE_STRUCT(RecordedMatch, (), (TicketData, Match, Steps))

RecordedMatch ReadRecordedMatch(const std::filesystem::path& file);
void WriteRecordedMatch(const std::filesystem::path& file, const RecordedMatch& match);

}  // namespace rules
