#include "games/skat/logic/player_turn.h"

#include <algorithm>

#include "base/log.h"
#include "match/gameplay/gameplay.h"
#include "rules/skat/helper.h"

namespace skat {

using statechart::FsmArgs;
using statechart::IFsmEditor;

SimSkatCardLocation SkatPlayerTurn::LocalHand() const {
  return SimSkatHelper::PlayerIndexToLocation(Local().LocalPlayerIndex, Local().CurrentRoundIndex);
}

void SkatPlayerTurn::HandleUserActivity(IFsmEditor& editor, statechart::IFsmDomain& domain) {
  userInputEvent = &match::UserInputEvent(domain);

  auto& phaseChoice = editor.Choice("phaseChoice");
  auto& timeoutChoice = editor.Choice("timeoutChoice");
  auto& applyingActions = editor.State("applyingActions");
  auto& done = editor.Final();
  editor.Initial().Transition().Target(phaseChoice);

  const auto addState = [&](const char* name, SimSkatPhase phase) -> statechart::IFsmStateEditor& {
    auto& state = editor.State(name);
    phaseChoice.Transition().Condition([this, phase] { return Local().Phase == phase; }).Target(state);
    return state;
  };

  const struct {
    const char* State;
    SimSkatPhase Phase;
    void (SkatPlayerTurn::*Open)();
  } questions[] = {{"gameReady", SimSkatPhase::GameReady, &SkatPlayerTurn::Continue},
                   {"bidding", SimSkatPhase::Bidding, &SkatPlayerTurn::AskForBid},
                   {"announcingGrandHandGame", SimSkatPhase::AnnouncingGrandHand, &SkatPlayerTurn::AskForGrandHand},
                   {"announcingHandGame", SimSkatPhase::AnnouncingHandGame, &SkatPlayerTurn::AskForHandGame},
                   {"announcingContra", SimSkatPhase::AnnouncingContra, &SkatPlayerTurn::AskForContra},
                   {"announcingRe", SimSkatPhase::AnnouncingRe, &SkatPlayerTurn::AskForRe},
                   {"ramschStart", SimSkatPhase::RamschStart, &SkatPlayerTurn::OpenRamschStart},
                   {"playingSoloGiftRest", SimSkatPhase::PlaySoloGiftRest, &SkatPlayerTurn::AskForSoloGiftRest},
                   {"playingTeamGiftRest", SimSkatPhase::PlayTeamGiftRest, &SkatPlayerTurn::AskForTeamGiftRest},
                   {"playingSoloRestIsMine", SimSkatPhase::PlaySoloRestIsMine, &SkatPlayerTurn::AskForSoloRestIsMine},
                   {"playingTeamPlayOpen", SimSkatPhase::PlayTeamPlayOpen, &SkatPlayerTurn::AskForTeamPlayOpen},
                   {"roundOver", SimSkatPhase::RoundOver, &SkatPlayerTurn::OpenRoundOver}};
  for (const auto& question : questions) {
    addState(question.State, question.Phase)
        .Entry([this, open = question.Open] { (this->*open)(); })
        .Event(*userInputEvent)
        .Target(timeoutChoice);
  }

  auto& playingCards = addState("playingCards", SimSkatPhase::Play);
  playingCards.Entry([this] { SubscribePlayActions(); }).Exit([this] { UnsubscribePlayActions(); });
  playingCards.Event(*userInputEvent).Target(timeoutChoice);

  // Who has laid out his game may send it to the last moment.
  auto& announcingGameType = addState("announcingGameType", SimSkatPhase::AnnouncingGameType);
  announcingGameType.Entry([this] { OpenAnnounceHandGamePopup(); }).Exit([this] { CloseAnnounceSkatGamePopup(); });
  announcingGameType.Event(*userInputEvent).Target(applyingActions);

  auto& discardSkatChoice = editor.Choice("discardSkatChoice");
  auto& discardingSkatCards = editor.State("discardingSkatCards");
  auto& discardingSkatCardsRamsch = editor.State("discardingSkatCardsRamsch");
  phaseChoice.Transition()
      .Condition([this] { return Local().Phase == SimSkatPhase::AnnouncingDiscardSkat; })
      .Target(discardSkatChoice);
  discardSkatChoice.Transition()
      .Condition([this] { return Local().AnnouncedGameType != SimSkatAnnounceGameTypeAction::Ramsch; })
      .Target(discardingSkatCards);
  discardSkatChoice.Transition().Target(discardingSkatCardsRamsch);
  for (auto* state : {&discardingSkatCards, &discardingSkatCardsRamsch}) {
    state->Entry([this] { messageBus->Subscribe(*this, &SkatPlayerTurn::MoveSkatCard); });
    state->Exit([this] { messageBus->Unsubscribe(*this, &SkatPlayerTurn::MoveSkatCard); });
  }
  discardingSkatCards.Entry([this] { OpenAnnounceSkatGamePopup(); }).Exit([this] { CloseAnnounceSkatGamePopup(); });
  discardingSkatCards.Event(*userInputEvent).Target(applyingActions);
  discardingSkatCardsRamsch.Entry([this] { OpenDiscardSkatPopup(); }).Exit([this] { CloseDiscardSkatPopup(); });
  discardingSkatCardsRamsch.Event(*userInputEvent).Target(timeoutChoice);

  // In all other phases the match goes on by itself: only the next step leads out of here.
  phaseChoice.Transition().Target(editor.State("nothingToDecide"));

  timeoutChoice.Transition().Condition([this] { return IsBeforeTimeout(); }).Target(applyingActions);
  timeoutChoice.Transition().Target(done);
  applyingActions.Entry([this](const FsmArgs& args) { ApplyActionsOnServer(args.Data<Actions>()); })
      .Transition()
      .Target(done);
}

// --- The answer

bool SkatPlayerTurn::IsBeforeTimeout() const {
  return serverClock->UtcServer() < Local().NextTimeStamp;
}

void SkatPlayerTurn::Decide(Actions actions) {
  userInputEvent->Trigger(std::move(actions));
}

bool SkatPlayerTurn::IsPredicted(int action) const {
  return Local().LegalActionsClientPrediction.contains(std::to_string(action));
}

void SkatPlayerTurn::ApplyActionsOnServer(const Actions& actions) {
  const int step = model->LastAppliedStep.Index;
  if (IsPredicted(actions.front())) {
    rules::ByteLists encoded;
    for (const int action : actions) encoded.push_back(rules::EncodeAction({action}));
    matchModel->SendGamePlayerMessage({.PreviousStepIndex = step, .Actions = std::move(encoded)});
    wasSent = true;
  } else {
    base::LogError("Illegal action");
  }
  const auto prediction = Local().LegalActionsClientPrediction.find(std::to_string(actions.back()));
  if (prediction == Local().LegalActionsClientPrediction.end()) return;
  messageBus->PublishOnMainThread(Messages::PlayerActionSent{.Prediction = prediction->second, .Step = step});
}

// --- Cards

void SkatPlayerTurn::SubscribePlayActions() {
  messageBus->Subscribe(*this, &SkatPlayerTurn::PlayCard);
  messageBus->Subscribe(*this, &SkatPlayerTurn::RequestGiftRest);
  messageBus->Subscribe(*this, &SkatPlayerTurn::RequestRestIsMine);
}

void SkatPlayerTurn::UnsubscribePlayActions() {
  messageBus->Unsubscribe(*this, &SkatPlayerTurn::PlayCard);
  messageBus->Unsubscribe(*this, &SkatPlayerTurn::RequestGiftRest);
  messageBus->Unsubscribe(*this, &SkatPlayerTurn::RequestRestIsMine);
}

void SkatPlayerTurn::PlayCard(const Messages::PlayerMovedCardToLocation& message) {
  const int card = message.CardId;
  wasSent = false;
  Decide({card});
  // What the service won't hear of stays in the hand.
  if (wasSent) cardMoves->PlayAhead(LocalHand(), card);
}

void SkatPlayerTurn::RequestGiftRest(const Messages::PlayerRequestedGiftRest&) {
  for (const auto action : {SimSkatPlayAction::GiftRest, SimSkatPlayAction::RequestGiftRest}) {
    if (IsPredicted(static_cast<int>(action))) return Decide({static_cast<int>(action)});
  }
  Decide({rules::SimAction::InvalidAction.Value});
}

void SkatPlayerTurn::RequestRestIsMine(const Messages::PlayerRequestedRestIsMine&) {
  for (const auto action : {SimSkatPlayAction::RequestRestIsMine, SimSkatPlayAction::RequestPlayOpen}) {
    if (IsPredicted(static_cast<int>(action))) return Decide({static_cast<int>(action)});
  }
  Decide({rules::SimAction::InvalidAction.Value});
}

}  // namespace skat
