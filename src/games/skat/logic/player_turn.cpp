#include "games/skat/logic/player_turn.h"

#include "rules/skat/helper.h"

namespace skat {

using statechart::IFsmEditor;

SimSkatCardLocation SkatPlayerTurn::LocalHand() const {
  return SimSkatHelper::PlayerIndexToLocation(Local().LocalPlayerIndex, Local().CurrentRoundIndex);
}

void SkatPlayerTurn::HandleUserActivity(IFsmEditor& editor, statechart::IFsmDomain& domain) {
  const AnswerStates answer = AddAnswerStates(editor, domain);
  auto& phaseChoice = editor.Choice("phaseChoice");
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
        .Target(answer.InTime);
  }

  auto& playingCards = addState("playingCards", SimSkatPhase::Play);
  playingCards.Entry([this] { SubscribePlayActions(); }).Exit([this] { UnsubscribePlayActions(); });
  playingCards.Event(*userInputEvent).Target(answer.InTime);

  // A game that the player has put together may be sent until the last moment.
  auto& announcingGameType = addState("announcingGameType", SimSkatPhase::AnnouncingGameType);
  announcingGameType.Entry([this] { OpenAnnounceHandGamePopup(); }).Exit([this] { CloseAnnounceSkatGamePopup(); });
  announcingGameType.Event(*userInputEvent).Target(answer.AtAnyTime);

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
    state->Event(*userInputEvent).Target(answer.AtAnyTime);
  }
  discardingSkatCards.Entry([this] { OpenAnnounceSkatGamePopup(); }).Exit([this] { CloseAnnounceSkatGamePopup(); });
  discardingSkatCardsRamsch.Entry([this] { OpenDiscardSkatPopup(); }).Exit([this] { CloseDiscardSkatPopup(); });

  // In all other phases the match goes on by itself: only the next step leads out of here.
  phaseChoice.Transition().Target(editor.State("nothingToDecide"));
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
  // A card that isn't sent to the service stays in the hand.
  if (Decide({message.CardId})) cardMoves->PlayAhead(LocalHand(), message.CardId);
}

void SkatPlayerTurn::RequestGiftRest(const Messages::PlayerRequestedGiftRest&) {
  Request(SimSkatPlayAction::GiftRest, SimSkatPlayAction::RequestGiftRest);
}

void SkatPlayerTurn::RequestRestIsMine(const Messages::PlayerRequestedRestIsMine&) {
  Request(SimSkatPlayAction::RequestRestIsMine, SimSkatPlayAction::RequestPlayOpen);
}

void SkatPlayerTurn::Request(SimSkatPlayAction atBest, SimSkatPlayAction otherwise) {
  for (const int action : {static_cast<int>(atBest), static_cast<int>(otherwise)}) {
    if (!IsLegal(action)) continue;
    Decide({action});
    return;
  }
  Decide({rules::SimAction::InvalidAction.Value});
}

}  // namespace skat
