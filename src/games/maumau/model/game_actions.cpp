#include "games/maumau/model/game_actions.h"

#include <fmt/format.h>

#include "base/error.h"
#include "base/record.h"

namespace maumau {

using Action = MauMauGameAction;

namespace {

constexpr int FirstSuit = static_cast<int>(Action::NominatedSuitDiamonds);

// -1 stands for none in both enumerations.
template <class Value>
std::string MakeKey(const char* group, Value value, const char* parameter) {
  const int number = static_cast<int>(value);
  const char* name = number < 0 ? nullptr : base::EnumOf<Value>().NameOf(number);
  if (!name) throw base::Error(fmt::format("{}: {} has no text", parameter, number));
  return group + std::string{name};
}

}  // namespace

Action MauMauGameActionHelper::GetGameActionBySuitValue(SimMauMauSuitValue suit) {
  const bool isSuit = suit >= SimMauMauSuitValue::Diamonds && suit <= SimMauMauSuitValue::Clubs;
  return isSuit ? static_cast<Action>(FirstSuit + static_cast<int>(suit)) : Action::NoAction;
}

SimMauMauSuitValue MauMauGameActionHelper::GetSuitValueByGameAction(Action action) {
  return IsNominatedSuitAction(action) ? static_cast<SimMauMauSuitValue>(static_cast<int>(action) - FirstSuit)
                                       : SimMauMauSuitValue::Unknown;
}

bool MauMauGameActionHelper::IsNominatedSuitAction(Action action) {
  return action >= Action::NominatedSuitDiamonds && action <= Action::NominatedSuitClubs;
}

Action MauMauGameActionHelper::GetGameActionByCardsToDrawAmount(int amount) {
  switch (amount) {
    case 2:
      return Action::DrawTwoCards;
    case 4:
      return Action::DrawFourCards;
    case 6:
      return Action::DrawSixCards;
    case 8:
      return Action::DrawEightCards;
    default:
      return Action::NoAction;
  }
}

std::string MauMauGameActionHelper::GetIconByGameAction(Action action) {
  return "icons/GameAction_" + base::NameOf(action);
}

std::string MauMauLocaKeyHelper::GetLocalizedSuitKey(SimMauMauSuitValue value) {
  return MakeKey("Cards.Suit.", value, "value");
}

std::string MauMauLocaKeyHelper::GetLocalizedGameActionTitleKey(Action gameAction) {
  return MakeKey("CoreGame.GameActionPopup.Title.", gameAction, "gameAction");
}

}  // namespace maumau
