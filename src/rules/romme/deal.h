#pragma once

#include "rules/romme/round.h"

namespace romme {

// The cards of a new round. Each id has another face in every deal, so that nobody knows a hidden card by its id.
Table DealCards(int seats, rules::CoreGameRandom& random);

// The cards that Romme is taught with, for two or three seats; the pupil's hand lies at the given seat. The lesson's
// texts and pointers know some of them by their ids.
Table DealLesson(int seats, int pupil, rules::CoreGameRandom& random);
// How the lesson goes at three seats with the pupil at the first: all moves of a seat, in their order.
std::vector<Move> MovesInLesson(const Table& deal, int seat);

}  // namespace romme
