#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/clock.h"
#include "base/log.h"
#include "foundation/message_bus.h"
#include "match/connection/match_model.h"
#include "match/gameplay/gameplay.h"
#include "rules/messages.h"

namespace match {

// The player's turn in a match whose service says which actions are legal. His answer, a list of action numbers, is
// sent to the service while there is time. The next step of the match ends the turn, whatever he has answered.
// `Messages` are those of the game.
template <class Messages>
class PlayerTurn : public base::Owner {
 protected:
  using Actions = std::vector<int>;
  using Predictions = std::map<std::string, decltype(Messages::PlayerActionSent::Prediction)>;

  static constexpr base::Duration ExtraTime = rules::CoreGameConstants::ExtraTime;

  struct Offer {
    // What would follow each action, by the number of the action as text.
    const Predictions& LegalActions;
    // The latest step that he has seen.
    int Step;
    // From then on the service decides for him.
    base::TimePoint End;
  };
  virtual Offer GetOffer() const = 0;

  // Targets for userInputEvent when it carries an answer. `InTime` drops an answer that comes too late.
  struct AnswerStates {
    statechart::IFsmVertexEditor& InTime;
    statechart::IFsmVertexEditor& AtAnyTime;
  };
  AnswerStates AddAnswerStates(statechart::IFsmEditor& editor, statechart::IFsmDomain& domain) {
    userInputEvent = &UserInputEvent(domain);
    auto& timeoutChoice = editor.Choice("timeoutChoice");
    auto& applyingActions = editor.State("applyingActions");
    auto& done = editor.Final();
    timeoutChoice.Transition()
        .Condition([this] { return serverClock->UtcServer() < GetOffer().End; })
        .Target(applyingActions);
    timeoutChoice.Transition().Target(done);
    applyingActions
        .Entry([this](const statechart::FsmArgs& args) { ApplyActionsOnServer(args.template Data<Actions>()); })
        .Transition()
        .Target(done);
    return {timeoutChoice, applyingActions};
  }

  bool IsLegal(int action) const { return GetOffer().LegalActions.contains(std::to_string(action)); }
  // Returns false when the answer was not sent, for instance because the time was up.
  bool Decide(Actions actions) {
    wasSent = false;
    userInputEvent->Trigger(std::move(actions));
    return wasSent;
  }

  statechart::IFsmEvent* userInputEvent = nullptr;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<base::ServerClock> serverClock;

 private:
  void ApplyActionsOnServer(const Actions& actions) {
    const auto& [legalActions, step, end] = GetOffer();
    wasSent = IsLegal(actions.front());
    if (wasSent) {
      rules::ByteLists encoded;
      for (const int action : actions) encoded.push_back(rules::EncodeAction({action}));
      matchModel->SendGamePlayerMessage({.PreviousStepIndex = step, .Actions = std::move(encoded)});
    } else {
      base::LogError("Illegal action");
    }
    const auto prediction = legalActions.find(std::to_string(actions.back()));
    if (prediction == legalActions.end()) return;
    messageBus->Publish(typename Messages::PlayerActionSent{.Prediction = prediction->second, .Step = step});
  }

  bool wasSent = false;
  base::Inject<MatchModel> matchModel;
};

}  // namespace match
