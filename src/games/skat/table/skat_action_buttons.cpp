#include "games/skat/table/skat_action_buttons.h"

#include "base/log.h"
#include "interfaces/ui_canvas_list.h"
#include "shell/screens/popups.h"

namespace skat {
namespace {

using Messages = SkatCoreGameMessages;
using Action = SimSkatPlayAction;

constexpr const char* TextGroup = "CoreGameActions";

}  // namespace

void LastTrickWidget::InitLastTrickCards(const SkatLocalModel& model) {
  const SkatCoreGameTrickInfo& trick = model.LastTrickInfo;
  LastTrickEmptyContainer->SetActive(!trick.AllCardsPlayed());
  LastTrickCardsContainer->SetActive(trick.AllCardsPlayed());
  for (match::CardWidget* card : LastTrickCard) card->Clear();
  if (!trick.AllCardsPlayed() || trick.LeaderIndex == rules::SimPlayer::Invalid.Value) return;
  if (trick.LeaderIndex < 0 || trick.LeaderIndex >= NumPlayers) {
    base::LogError("Out of range: the last trick was led by {}", trick.LeaderIndex);
    return;
  }
  int seat = (trick.LeaderIndex - model.LocalPlayerIndex + NumPlayers) % NumPlayers;
  for (const Action card : trick.Cards) {
    match::CardWidget& widget = LastTrickCard[static_cast<std::size_t>(seat)];
    widget.SetCard(static_cast<int>(card));
    // Later cards lie on top, with the shadow below them.
    widget.GetNode().GetParent()->SetAsLastSibling();
    seat = (seat + 1) % NumPlayers;
  }
}

void SkatActionButtonsContainer::OnLoaded() {
  GiftRestButton->Clicked.Subscribe(*this, [this] { Ask<Messages::PlayerRequestedGiftRest>("GiftRest", false); });
  RestIsMineButton->Clicked.Subscribe(
      *this, [this] { Ask<Messages::PlayerRequestedRestIsMine>("RestIsMine", isClaimBinding); });
  ShowLastTrickButton->Clicked.Subscribe(
      *this, [this] { LastTrick->GetNode().IsActive() ? HideLastTrick() : ShowLastTrick(); });
  HideLastTrickButton->Clicked.Subscribe(*this, [this] { HideLastTrick(); });
}

void SkatActionButtonsContainer::OnBeforeOpen() {
  Refresh({});
  LastTrick->GetNode().SetActive(false);
  messageBus->Subscribe<Messages::GameModelUpdated>(*this,
                                                    [this](const auto& message) { Refresh(*message.LocalModel); });
}

void SkatActionButtonsContainer::Refresh(const SkatLocalModel& model) {
  const auto mayDo = [&model](Action action) {
    return model.LegalActionsClientPrediction.contains(std::to_string(static_cast<int>(action)));
  };
  isNullGame = model.AnnouncedGameType == SimSkatAnnounceGameTypeAction::NullGame;
  isSolo = model.IsLocalPlayerSolo();
  isClaimBinding = model.IsClaimBinding();
  const auto show = [this](shell::ActivatableButton& button, const char* name, bool isPossible) {
    button.SetLabel(GetEarlyEndKey(*l10n, TextGroup, std::string{name} + ".Button", isNullGame));
    button.SetButtonActive(isPossible);
    button.SetButtonDisabled(!isPossible);
  };
  show(*GiftRestButton, "GiftRest", mayDo(Action::GiftRest) || mayDo(Action::RequestGiftRest));
  show(*RestIsMineButton, "RestIsMine",
       (isSolo || !isNullGame) && (mayDo(Action::RequestPlayOpen) || mayDo(Action::RequestRestIsMine)));
  LastTrick->InitLastTrickCards(model);
}

template <class Request>
void SkatActionButtonsContainer::Ask(const std::string& question, bool isRisky) {
  // The last trick would cover the answer.
  if (LastTrick->GetNode().IsActive()) HideLastTrick();
  shell::ConfirmPopupUiData popup;
  const Listener listener = isSolo ? Listener::Defenders : Listener::Partner;
  popup.MessageText = GetEarlyEndText(*l10n, TextGroup, question, listener, isNullGame);
  if (isRisky) popup.MessageText += "\n" + GetEarlyEndText(*l10n, TextGroup, question + ".Risk", listener, isNullGame);
  popup.ConfirmAction = [bus = &*messageBus] { bus->Publish(Request{}); };
  popup.ConfirmButtonText = GetEarlyEndText(*l10n, TextGroup, question + ".Yes", isNullGame);
  popup.CancelButtonText = l10n->GetText(std::string{TextGroup} + "." + question + ".No");
  popup.CloseOnBackButton = true;
  uiSystem->Open(skatUiCatalog->ConfirmWithTextCoreGamePopup, interfaces::UiCanvasList::GameplayPopups,
                 std::move(popup));
}

void SkatActionButtonsContainer::ShowLastTrick() {
  // Ends a closing that is still under way, which would hide the trick again.
  LastTrickPlayer->Stop();
  LastTrick->GetNode().SetActive(true);
  LastTrickPlayer->Play("Open");
}

void SkatActionButtonsContainer::HideLastTrick() {
  LastTrickPlayer->Play("Close", [this] { LastTrick->GetNode().SetActive(false); });
}

}  // namespace skat
