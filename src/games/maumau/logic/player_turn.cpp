#include "games/maumau/logic/player_turn.h"

#include "base/log.h"
#include "interfaces/crm.h"
#include "interfaces/info_pages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "match/gameplay/gameplay.h"
#include "rules/maumau/helper.h"
#include "rules/messages.h"

namespace maumau {

using interfaces::UiCanvasList;
using statechart::FsmArgs;
using statechart::IFsmEditor;

namespace {

// The player sees his time run out before his popup closes.
constexpr base::Duration ExtraTime = std::chrono::seconds{1};

}  // namespace

void MauMauPlayerTurn::HandleUserActivity(IFsmEditor& editor, statechart::IFsmDomain& domain) {
  userInputEvent = &match::UserInputEvent(domain);

  auto& phaseChoice = editor.Choice("phaseChoice");
  auto& timeoutChoice = editor.Choice("timeoutChoice");
  auto& applyingActionsOnServer = editor.State("applyingActionsOnServer");
  auto& done = editor.Final();
  editor.Initial().Transition().Target(phaseChoice);

  const auto addState = [&](const char* name, SimMauMauPhase phase) -> statechart::IFsmStateEditor& {
    auto& state = editor.State(name);
    phaseChoice.Transition().Condition([this, phase] { return Data().Phase == phase; }).Target(state);
    state.Event(*userInputEvent).Target(timeoutChoice);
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

  timeoutChoice.Transition().Condition([this] { return IsBeforeTimeout(); }).Target(applyingActionsOnServer);
  timeoutChoice.Transition().Target(done);
  applyingActionsOnServer.Entry([this](const FsmArgs& args) { ApplyActionsOnServer(args.Data<Actions>()); })
      .Transition()
      .Target(done);
}

bool MauMauPlayerTurn::IsBeforeTimeout() const {
  return serverClock->UtcServer() < model->NextTimeStamp;
}

void MauMauPlayerTurn::Decide(Actions actions) {
  userInputEvent->Trigger(std::move(actions));
}

void MauMauPlayerTurn::ApplyActionsOnServer(const Actions& actions) {
  const auto& predictions = Data().LegalActionsClientPrediction;
  const int step = model->LastAppliedStep.Index;
  if (predictions.contains(std::to_string(actions.front()))) {
    rules::ByteLists encoded;
    for (const int action : actions) encoded.push_back(rules::EncodeAction({action}));
    matchModel->SendGamePlayerMessage({.PreviousStepIndex = step, .Actions = std::move(encoded)});
    wasSent = true;
  } else {
    base::LogError("Illegal action");
  }
  const auto prediction = predictions.find(std::to_string(actions.back()));
  if (prediction == predictions.end()) return;
  messageBus->PublishOnMainThread(Messages::PlayerActionSent{.Prediction = prediction->second, .Step = step});
}

// --- Between the rounds

void MauMauPlayerTurn::ContinueFrom(SimMauMauPhase phase) {
  if (Data().Phase == phase && !tableLeaving->HasLeft())
    Decide({static_cast<int>(SimMauMauTransitionAction::Continue)});
}

// Who plays for the first time reads the rules before.
void MauMauPlayerTurn::GetReady() {
  if (!Data().CurrentRound().IsFtueRulesOnboarding) return ContinueFrom(SimMauMauPhase::GameReady);
  uiSystem->Open(mauMauUiCatalog->CoreGameRulesOnboardingPopup, UiCanvasList::GameplayPopups,
                 interfaces::UnlockOnboardingPopupUiData{.CompleteAction = [this] { OpenRules(); }});
}

void MauMauPlayerTurn::OpenRules() {
  uiSystem->Open(
      uiCatalog->GameRulesPopup, UiCanvasList::GameplayPopups,
      interfaces::GameRulesPopupUiData{.RulesClosedAction = [this] { ContinueFrom(SimMauMauPhase::GameReady); },
                                       .GameVariant = Data().CurrentRound().GameVariant});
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
  const int card = message.CardId;
  Actions actions{card};
  if (lastCardAnnounced) actions.insert(actions.begin(), static_cast<int>(SimMauMauPlayAction::AnnounceLastCard));
  wasSent = false;
  Decide(std::move(actions));
  // What the service won't hear of stays in the hand.
  if (wasSent) cardMoves->PlayAhead(Data().LocalPlayerIndex, card);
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
