#pragma once

#include "rules/romme/round.h"

namespace romme {

// The cards of a new round. Each id gets another face in every deal, so that an id never gives a hidden card away.
Table DealCards(int seats, rules::CoreGameRandom& random);

// The deal of the lesson that teaches Romme, for two or three seats; `pupil` is the seat of the learner. The lesson's
// texts and pointers refer to some of the cards by their ids.
Table DealLesson(int seats, int pupil, rules::CoreGameRandom& random);
// All moves of one seat in the lesson, in order. Only for three seats with the pupil in the first.
std::vector<Move> MovesInLesson(const Table& deal, int seat);

}  // namespace romme
