#include "games/maumau/model/game_actions.h"

#include "base/error.h"
#include "base/record.h"

namespace maumau {

using Action = MauMauGameAction;

namespace {

constexpr int FirstSuit = static_cast<int>(Action::NominatedSuitDiamonds);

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

std::string MauMauLocaKeyHelper::GetLocalizedGameActionTitleKey(Action gameAction) {
  if (gameAction == Action::NoAction) throw base::Error("No action has no title");
  return "CoreGame.GameActionPopup.Title." + base::NameOf(gameAction);
}

}  // namespace maumau
