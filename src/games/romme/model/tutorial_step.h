#pragma once

#include <array>
#include <boost/describe.hpp>

namespace romme {

// What a new player learns. The numbers say nothing about the order.
enum class InteractiveTutorialStepEnum {
  None = -1,
  Welcome = 0,
  DrawCardFromDrawPile = 1,
  SortingSet = 2,
  MeldingSet1 = 3,
  MeldingSet2 = 4,
  SortingSequence = 5,
  MeldingSequence1 = 6,
  DiscardingSource1 = 7,
  DiscardingTarget1 = 8,
  DrawCardFromDiscardPile = 9,
  JokerExchangeSource = 10,
  JokerExchangeTarget = 11,
  ManualSorting = 12,
  MeldingSequence2 = 13,
  DiscardingSource2 = 14,
  DiscardingTarget2 = 15,
  Final = 16,
  SetAndSequences = 17
};
BOOST_DESCRIBE_ENUM(InteractiveTutorialStepEnum, None, Welcome, DrawCardFromDrawPile, SortingSet, MeldingSet1,
                    MeldingSet2, SortingSequence, MeldingSequence1, DiscardingSource1, DiscardingTarget1,
                    DrawCardFromDiscardPile, JokerExchangeSource, JokerExchangeTarget, ManualSorting, MeldingSequence2,
                    DiscardingSource2, DiscardingTarget2, Final, SetAndSequences)

struct InteractiveTutorialStepOrder {
  using enum InteractiveTutorialStepEnum;
  static constexpr std::array OrderList{None,
                                        Welcome,
                                        SetAndSequences,
                                        DrawCardFromDrawPile,
                                        SortingSet,
                                        MeldingSet1,
                                        MeldingSet2,
                                        SortingSequence,
                                        MeldingSequence1,
                                        DiscardingSource1,
                                        DiscardingTarget1,
                                        DrawCardFromDiscardPile,
                                        JokerExchangeSource,
                                        JokerExchangeTarget,
                                        ManualSorting,
                                        MeldingSequence2,
                                        DiscardingSource2,
                                        DiscardingTarget2,
                                        Final};
};

}  // namespace romme
