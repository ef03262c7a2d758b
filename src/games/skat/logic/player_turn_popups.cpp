// What the player is asked in his turn.

#include <algorithm>

#include "base/log.h"
#include "games/skat/logic/player_turn.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "rules/skat/helper.h"
#include "shell/screens/popups.h"

namespace skat {
namespace {

using interfaces::UiCanvasList;
using Play = SimSkatPlayAction;

constexpr double QuestionDelay = 0.3;
constexpr double RamschStartDelay = 0.5;
constexpr base::Duration TimeToReadBubbles = std::chrono::seconds{2};

template <class Action>
int ToId(Action action) {
  return static_cast<int>(action);
}

}  // namespace

void SkatPlayerTurn::Continue() {
  Decide({ToId(SimSkatTransitionAction::Continue)});
}

void SkatPlayerTurn::Ask(const SkatUiCatalog::View& view, const std::string& message, const Answer& confirm,
                         const Answer& cancel) {
  delayedPopup->Open(view, UiCanvasList::GameplayPopups,
                     shell::ConfirmPopupUiData{.MessageText = message,
                                               .ConfirmAction = [this, action = confirm.Action] { Decide({action}); },
                                               .CancelAction = [this, action = cancel.Action] { Decide({action}); },
                                               .ConfirmButtonText = l10n->GetText(confirm.TextKey),
                                               .CancelButtonText = l10n->GetText(cancel.TextKey)},
                     QuestionDelay, true);
}

void SkatPlayerTurn::AskForBid() {
  // The player needs all of his cards to bid, however late the deal came.
  cardMoves->FinishDeal();
  const SkatCoreGameBiddingInfo& bidding = Local().BiddingInfo;
  const bool isBidding = bidding.BiddingLocation == LocalHand();
  const auto answer = isBidding ? SimSkatBiddingAction::Bid : SimSkatBiddingAction::Accept;
  delayedPopup->Open(skatUiCatalog->ConfirmCoreGamePopup, UiCanvasList::GameplayPopups,
                     shell::ConfirmPopupUiData{.ConfirmAction = [this, answer] { Decide({ToId(answer)}); },
                                               .CancelAction = [this] { Decide({ToId(SimSkatBiddingAction::Pass)}); },
                                               .ConfirmButtonText = isBidding ? std::to_string(bidding.NextBiddingValue)
                                                                              : l10n->GetText("BiddingPopup.Accept"),
                                               .CancelButtonText = l10n->GetText("BiddingPopup.Pass")},
                     QuestionDelay, true);
}

void SkatPlayerTurn::AskForGrandHand() {
  uiSystem->Open(
      skatUiCatalog->ConfirmFullCoreGamePopup, UiCanvasList::GameplayPopups,
      shell::ConfirmPopupUiData{.HeaderText = l10n->GetText("GrandHandPopup.Header"),
                                .MessageText = l10n->GetText("GrandHandPopup.Message"),
                                .ConfirmAction =
                                    [this] {
                                      Decide({ToId(SimSkatAnnounceGrandHandAction::GrandHand),
                                              ToId(SimSkatAnnounceMultiplierAction::Basic)});
                                    },
                                .CancelAction = [this] { Decide({ToId(SimSkatAnnounceGrandHandAction::Ramsch)}); }});
}

void SkatPlayerTurn::AskForHandGame() {
  const bool isRamsch = Local().AnnouncedGameType == SimSkatAnnounceGameTypeAction::Ramsch;
  Ask(skatUiCatalog->PickUpSkatPopup, l10n->GetText("PickUpSkatPopup.Title"),
      {"PickUpSkatPopup.TakeSkat", ToId(SimSkatAnnounceHandGameAction::TakeSkat)},
      {isRamsch ? "PickUpSkatPopup.LeaveSkat" : "PickUpSkatPopup.HandGame",
       ToId(SimSkatAnnounceHandGameAction::HandGame)});
}

void SkatPlayerTurn::AskForContra() {
  Ask(skatUiCatalog->ConfirmWithTextCoreGamePopup, l10n->GetText("BiddingPopup.Message.Contra"),
      {"BiddingPopup.Contra", ToId(SimSkatAnnounceContraReAction::Contra)},
      {"Generic.No", ToId(SimSkatAnnounceContraReAction::PassContra)});
}

void SkatPlayerTurn::AskForRe() {
  Ask(skatUiCatalog->ConfirmWithTextCoreGamePopup, l10n->GetText("BiddingPopup.Message.Re"),
      {"BiddingPopup.Re", ToId(SimSkatAnnounceContraReAction::Re)},
      {"Generic.No", ToId(SimSkatAnnounceContraReAction::PassRe)});
}

void SkatPlayerTurn::AskAboutEnd(Play request, Listener listener, Play yes, Play no) {
  const bool isNullGame = Local().AnnouncedGameType == SimSkatAnnounceGameTypeAction::NullGame;
  Ask(skatUiCatalog->ConfirmWithTextCoreGamePopup,
      GetEarlyEndText(*l10n, "BiddingPopup.Message", base::NameOf(request), listener, isNullGame),
      {"Generic.Yes", ToId(yes)}, {"Generic.No", ToId(no)});
}

void SkatPlayerTurn::AskForSoloGiftRest() {
  AskAboutEnd(Play::RequestGiftRest, Listener::Defenders, Play::AcceptGiftRest, Play::DenyGiftRest);
}

void SkatPlayerTurn::AskForTeamGiftRest() {
  AskAboutEnd(Play::RequestGiftRest, Listener::Partner, Play::AcceptGiftRest, Play::DenyGiftRest);
}

void SkatPlayerTurn::AskForSoloRestIsMine() {
  AskAboutEnd(Play::RequestRestIsMine, Listener::Defenders, Play::AcceptRestIsMine, Play::DenyRestIsMine);
}

// First the partner has to agree, then the soloist.
void SkatPlayerTurn::AskForTeamPlayOpen() {
  AskAboutEnd(Play::RequestPlayOpen, Local().IsLocalPlayerSolo() ? Listener::Soloist : Listener::Partner,
              Play::AcceptPlayOpen, Play::DenyPlayOpen);
}

void SkatPlayerTurn::OpenRamschStart() {
  delayedPopup->Open(skatUiCatalog->RamschStartPopup, UiCanvasList::GameplayPopups,
                     RamschStartPopupUiData{.AllPassedInBiddingPhase = Local().RamschAllPassedInBiddingPhase,
                                            .TimeToClose = Local().TimeoutTimeStamp + ExtraTime,
                                            .PressedContinueAction = [this] { Continue(); }},
                     RamschStartDelay, true);
  messageBus->Publish(Messages::RequestedSpeechBubbleClosing{.MinOpenTime = TimeToReadBubbles});
}

void SkatPlayerTurn::OpenRoundOver() {
  resultPopups->OpenRoundResult(Local().TimeoutTimeStamp + ExtraTime, [this] { Continue(); });
  messageBus->Publish(Messages::RoundEnded{.MoveInstant = true});
}

// --- The game and the skat

bool SkatPlayerTurn::HasTakenSkat() const {
  return Local().AnnouncedHandGame.at(static_cast<std::size_t>(Local().LocalPlayerIndex)) ==
         SimSkatAnnounceHandGameAction::TakeSkat;
}

void SkatPlayerTurn::OpenAnnounceHandGamePopup() {
  OpenAnnouncePopup([this](auto game, auto multiplier) { Decide({ToId(game), ToId(multiplier)}); });
}

void SkatPlayerTurn::OpenAnnounceSkatGamePopup() {
  OpenAnnouncePopup([this](auto game, auto multiplier) { DecideWithSkat({ToId(game), ToId(multiplier)}); });
}

void SkatPlayerTurn::OpenAnnouncePopup(
    std::function<void(SimSkatAnnounceGameTypeAction, SimSkatAnnounceMultiplierAction)> announceAction) {
  messageBus->Publish(Messages::ShowAnnouncePopup{
      {},
      AnnouncePopupUiData{.SkatCoreGameModel = model->shared_from_this(),
                          .AnnounceAction = std::move(announceAction),
                          .TimeToClose = Local().TimeoutTimeStamp + ExtraTime - serverClock->UtcServer()}});
  ClearTableForChoice();
}

void SkatPlayerTurn::CloseAnnounceSkatGamePopup() {
  messageBus->Publish(Messages::HideAnnouncePopup{});
  ShowWholeTable();
}

void SkatPlayerTurn::OpenDiscardSkatPopup() {
  // The last player doesn't pass the skat on.
  const bool isPassedOn = LocalHand() != SimSkatCardLocation::Rearhand;
  const char* message = isPassedOn ? "DiscardSkatPopup.Message" : "DiscardSkatPopup.Message.Last";
  messageBus->Publish(Messages::ShowDiscardSkatPopup{
      {},
      DiscardSkatPopupUiData{.HeaderText = l10n->GetText("DiscardSkatPopup.Header"),
                             .MessageText = l10n->GetText(message),
                             .SkatCoreGameModel = model->shared_from_this(),
                             .DiscardAction = [this] { DecideWithSkat({}); },
                             .TimeToClose = Local().TimeoutTimeStamp + ExtraTime - serverClock->UtcServer()}});
  ClearTableForChoice();
}

void SkatPlayerTurn::CloseDiscardSkatPopup() {
  messageBus->Publish(Messages::HideDiscardSkatPopup{});
  ShowWholeTable();
}

void SkatPlayerTurn::ClearTableForChoice() {
  callPlayer();
  if (HasTakenSkat()) messageBus->Publish(Messages::ShowPushSkatPreviewOutlines{.Value = true});
  messageBus->Publish(
      Messages::SetCardLocationVisible{.Value = false, .LocationOwners = Local().GetRemotePlayerIndexList()});
  messageBus->Publish(Messages::RequestedSpeechBubbleClosing{.MinOpenTime = TimeToReadBubbles});
}

void SkatPlayerTurn::ShowWholeTable() {
  messageBus->Publish(Messages::ShowPushSkatPreviewOutlines{.Value = false});
  messageBus->Publish(
      Messages::SetCardLocationVisible{.Value = true, .LocationOwners = Local().GetRemotePlayerIndexList()});
}

void SkatPlayerTurn::MoveSkatCard(const Messages::PlayerMovedCardToLocation& message) {
  auto& preview = model->Local->SkatPreviewCards;
  const int card = message.CardId;
  const auto discarded = std::find(preview.begin(), preview.end(), card);
  if (discarded != preview.end()) {
    preview.erase(discarded);
    cardMoves->Move(SimSkatCardLocation::PushSkat, LocalHand(), card, false);
  } else if (preview.size() < NumCardsInSkat) {
    preview.push_back(card);
    cardMoves->Move(LocalHand(), SimSkatCardLocation::PushSkat, card, false);
  } else {
    using interfaces::BlimpMessages;
    return messageBus->Publish(BlimpMessages::Show{.Text = l10n->GetText("AnnouncePopup.SkatIsFull"),
                                                   .TextPosition = BlimpMessages::Show::Position::Top});
  }
  messageBus->Publish(Messages::GameModelUpdated{{}, model->Local});
}

void SkatPlayerTurn::DecideWithSkat(const Actions& further) {
  const auto& preview = Local().SkatPreviewCards;
  if (preview.size() != NumCardsInSkat) return base::LogError("Not the right amount of Skat cards");
  Actions actions{preview.begin(), preview.end()};
  actions.insert(actions.end(), further.begin(), further.end());
  Decide(std::move(actions));
}

}  // namespace skat
