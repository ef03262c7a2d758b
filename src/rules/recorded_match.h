#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "rules/core_game.h"
#include "shared/domains/matchmaking.h"

namespace rules {

// A match as one seat received it, to test apps without a service and without waiting. tools/record_matches.cpp writes
// the files.
struct RecordedMatch {
  shared::TicketData TicketData;
  // The match at its start.
  shared::Match Match;
  std::vector<CoreGameStep> Steps;
};
BOOST_DESCRIBE_STRUCT(RecordedMatch, (), (TicketData, Match, Steps))

RecordedMatch ReadRecordedMatch(const std::filesystem::path& file);
void WriteRecordedMatch(const std::filesystem::path& file, const RecordedMatch& match);

}  // namespace rules
