#include "games/maumau/logic/player_turn.h"

#include "interfaces/crm.h"
#include "interfaces/info_pages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "rules/maumau/helper.h"

namespace maumau {

using interfaces::UiCanvasList;
using statechart::IFsmEditor;

void MauMauPlayerTurn::HandleUserActivity(IFsmEditor& editor, statechart::IFsmDomain& domain) {
  const AnswerStates answer = AddAnswerStates(editor, domain);
  auto& phaseChoice = editor.Choice("phaseChoice");
  editor.Initial().Transition().Target(phaseChoice);

  const auto addState = [&](const char* name, SimMauMauPhase phase) -> statechart::IFsmStateEditor& {
    auto& state = editor.State(name);
    phaseChoice.Transition().Condition([this, phase] { return Data().Phase == phase; }).Target(state);
    state.Event(*userInputEvent).Target(answer.InTime);
    return state;
  };
  addState("gameReady", SimMauMauPhase::GameReady).Entry([this] { GetReady(); });
  addState("playingCards", SimMauMauPhase::Play).Entry([this] { SubscribePlayActions(); }).Exit([this] {
    UnsubscribePlayActions();
  });
  addState("nominatingSuit", SimMauMauPhase::NominateSuit).Entry([this] { AskForSuit(); }).Exit([this] {
    messageBus->Unsubscribe(*this, &MauMauPlayerTurn::NominateSuit);
  });
  addState("roundOver", SimMauMauPhase::RoundOver).Entry([this] { OpenRoundOver(); });
  // In all other phases the match goes on by itself: only the next step leads out of here.
  phaseChoice.Transition().Target(editor.State("nothingToDecide"));
}

void MauMauPlayerTurn::OnMatchWentOn() {
  lastCardAnnounced = false;
  if (firstRules == FirstRules::Open) CloseRules();
}

// --- Between the rounds

void MauMauPlayerTurn::ContinueFrom(SimMauMauPhase phase) {
  if (Data().Phase == phase && !tableLeaving->HasLeft())
    Decide({static_cast<int>(SimMauMauTransitionAction::Continue)});
}

// A new player reads the rules before his first match. After a sleep or a lost connection the service asks him again,
// and he can read on: the steps of the match don't close popups on this layer.
void MauMauPlayerTurn::GetReady() {
  if (!Data().CurrentRound().IsFtueRulesOnboarding || firstRules == FirstRules::Read)
    return ContinueFrom(SimMauMauPhase::GameReady);
  if (std::exchange(firstRules, FirstRules::Open) == FirstRules::Open) return;
  uiSystem->Open(mauMauUiCatalog->CoreGameRulesOnboardingPopup, UiCanvasList::Popups,
                 interfaces::UnlockOnboardingPopupUiData{.CompleteAction = [this] { OpenRules(); }});
}

void MauMauPlayerTurn::OpenRules() {
  const auto goOn = [this] {
    firstRules = FirstRules::Read;
    ContinueFrom(SimMauMauPhase::GameReady);
  };
  uiSystem->Open(
      uiCatalog->GameRulesPopup, UiCanvasList::Popups,
      interfaces::GameRulesPopupUiData{.RulesClosedAction = goOn, .GameVariant = Data().CurrentRound().GameVariant});
}

void MauMauPlayerTurn::CloseRules() {
  firstRules = FirstRules::Read;
  for (const auto* popup : {&mauMauUiCatalog->CoreGameRulesOnboardingPopup, &uiCatalog->GameRulesPopup})
    uiSystem->Close(*popup, UiCanvasList::Popups);
}

void MauMauPlayerTurn::OpenRoundOver() {
  resultPopups->OpenRoundResult(model->TimeoutTimeStamp + ExtraTime,
                                [this] { ContinueFrom(SimMauMauPhase::RoundOver); });
}

// --- Cards

void MauMauPlayerTurn::SubscribePlayActions() {
  messageBus->Subscribe(*this, &MauMauPlayerTurn::PlayCard);
  messageBus->Subscribe(*this, &MauMauPlayerTurn::DrawCard);
  messageBus->Subscribe(*this, &MauMauPlayerTurn::AnnounceLastCard);
}

void MauMauPlayerTurn::UnsubscribePlayActions() {
  messageBus->Unsubscribe(*this, &MauMauPlayerTurn::PlayCard);
  messageBus->Unsubscribe(*this, &MauMauPlayerTurn::DrawCard);
  messageBus->Unsubscribe(*this, &MauMauPlayerTurn::AnnounceLastCard);
}

void MauMauPlayerTurn::PlayCard(const Messages::PlayerMovedCardToLocation& message) {
  Actions actions{message.CardId};
  if (lastCardAnnounced) actions.insert(actions.begin(), static_cast<int>(SimMauMauPlayAction::AnnounceLastCard));
  // A card that isn't sent to the service stays in the hand.
  if (Decide(std::move(actions))) cardMoves->PlayAhead(Data().LocalPlayerIndex, message.CardId);
}

void MauMauPlayerTurn::DrawCard(const Messages::PlayerDrawCard&) {
  Decide({static_cast<int>(SimMauMauPlayAction::DrawCard)});
}

// Goes to the service with the next card.
void MauMauPlayerTurn::AnnounceLastCard(const Messages::AnnounceLastCard&) {
  lastCardAnnounced = true;
  const int seat = Data().LocalPlayerIndex;
  std::vector<bool> announced = Data().CurrentRound().LastCardAnnouncedList;
  announced.at(static_cast<std::size_t>(seat)) = true;
  messageBus->Publish(Messages::LastCardAnnouncementsUpdate{{}, std::move(announced)});
  messageBus->Publish(Messages::LastCardAnnounced{{}, seat});
}

void MauMauPlayerTurn::AskForSuit() {
  messageBus->Subscribe(*this, &MauMauPlayerTurn::NominateSuit);
  uiSystem->Open(mauMauUiCatalog->NominateSuitPopup, UiCanvasList::GameplayPopups, NominateSuitPopupUiData{});
}

void MauMauPlayerTurn::NominateSuit(const Messages::LocalPlayerNominatedSuitAction& message) {
  Decide({static_cast<int>(SimMauMauHelper::GetNominateSuitActionFromSuitValue(message.SuitValue))});
}

}  // namespace maumau
