// The part of the chart that asks for a ticket and waits for its match.

#include "base/log.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "match/matchmaking/matchmaking_state_chart.h"
#include "match/matchmaking/ticket_service.h"
#include "shell/screens/popups.h"

namespace match {

using shared::RequestErrorCode;
using shared::TicketResolveType;

namespace {

constexpr double SecondsBetweenLooks = 5;

bool IsShownToPlayer(RequestErrorCode code) {
  return code == RequestErrorCode::Failed || code == RequestErrorCode::ConnectionError ||
         code == RequestErrorCode::OutdatedClient;
}

}  // namespace

base::Task<> MatchmakingStateChart::CreateTicketAsync() {
  try {
    co_await ticketService->ResolveLeftTickets();
    const auto reply = co_await ticketFunctions->CreateTicket({matchModel->CreateTicketData});
    if (reply && reply->Payload) {
      receivedTicketIdEvent->Trigger(reply->Payload->TicketId);
      co_return;
    }
    // The popup of the failed call leaves the player no choice but to restart or update the app.
    if (reply && IsShownToPlayer(reply->ErrorCode)) co_return;
    // He has closed another window in the middle of a match. The start asks whether he wants to go back there.
    co_await ticketService->CheckAndResolveOpenTickets();
    if (ticketService->RunningTicket()) {
      appService->ReloadApp();
      co_return;
    }
  } catch (const base::Cancelled&) {
    base::LogError("CreateTicketAsync TaskCanceledException");
  } catch (const base::Error& error) {
    base::LogWarning("CreateTicketAsync: {}", error.what());
  }
  ticketIdFailedEvent->Trigger();
}

platform::DocumentReference MatchmakingStateChart::TicketDocument() const {
  return firebaseService->Firestore().Document(
      shared::MatchmakingConstants::GetTicketDocumentPath(firebaseSettings->RootDocumentPath, subscribeToTicketId));
}

void MatchmakingStateChart::SubscribeToTicket() {
  if (subscribeToTicketId.empty()) throw base::Error("subscribeToTicketId is null");
  isTicketGone = false;
  ticketListener.StartListen(TicketDocument(),
                             [this](const platform::DocumentSnapshot& document) { OnTicket(document); });
}

base::Routine MatchmakingStateChart::WatchService() {
  for (bool wasThere = true;;) {
    co_await base::RealSeconds(SecondsBetweenLooks);
    bool isThere = true;
    try {
      co_await TicketDocument().GetSnapshotAsync(platform::Source::Server);
    } catch (const base::Error&) {
      isThere = false;
    }
    if (isThere == wasThere) continue;
    wasThere = isThere;
    if (isThere) {
      connection->CloseConnectionPopups();
    } else {
      connection->ShowConnectionPopup();
    }
  }
}

void MatchmakingStateChart::OnTicket(const platform::DocumentSnapshot& document) {
  if (const auto ticket = ReadTicket(document)) {
    matchModel->Ticket = *ticket;
  } else {
    base::LogWarning("Ticket didn't exist: {}", document.Id());
    // The cache may be out of date: only the service knows that a ticket is gone.
    if (document.IsFromCache()) return;
    isTicketGone = true;
  }
  receivedTicketEvent->Trigger();
}

bool MatchmakingStateChart::IsTicketLost() const {
  const shared::Ticket& ticket = matchModel->Ticket;
  return isTicketGone || ticket.Expired || !ticket.Assignment.Error.empty();
}

bool MatchmakingStateChart::IsSeatLost() const {
  return matchModel->Ticket.Expired && !matchModel->Ticket.Assignment.MatchId.empty();
}

void MatchmakingStateChart::OnCancelMatchmaking(const MatchmakingMessages::CancelMatchmaking&) {
  cancelMatchmakingRequested = true;
  matchingCanceledEvent->Trigger();
}

// When it fails, the next sign-in settles the ticket.
base::Task<> MatchmakingStateChart::CancelTicketAsync() {
  const auto reply =
      co_await ticketService->ResolveTicket(subscribeToTicketId, false, shared::FinishedFromValue::CancelMatchmaking);
  isGameStillRunning = reply.Payload && reply.Payload->ResolveType == TicketResolveType::GameStillRunning;
  cancelMatchmakingRequested = false;
}

base::Task<> MatchmakingStateChart::SettleFailedSearch() {
  const std::string reason = GetReasonForFailure();
  if (!subscribeToTicketId.empty()) co_await CancelTicketAsync();
  const auto isRead = std::make_shared<base::TaskSource<>>();
  uiSystem->Open(uiCatalog->AlertPopup, interfaces::UiCanvasList::ForegroundPopups,
                 shell::AlertPopupUiData{.HeaderText = l10n->GetText("MatchmakingPopup.NoMatch.Header"),
                                         .MessageText = reason,
                                         .OkAction = [isRead] { isRead->TrySetResult(); }});
  co_await isRead->GetTask();
}

std::string MatchmakingStateChart::GetReasonForFailure() const {
  if (!subscribeToTicketId.empty()) return l10n->GetText("MatchmakingPopup.NoMatch.Refunded");
  const auto table = tableGroupProvider->GetTableDefinition(matchModel->CreateTicketData.TableGroupId,
                                                            matchModel->CreateTicketData.TableId);
  const auto* profile = playerProfileService->MyPublicProfile();
  if (table && profile && profile->Level < table->UnlockLevel) {
    return l10n->GetText("Generic.PlayerLevelUnlock", {std::to_string(table->UnlockLevel)});
  }
  if (const auto missing = tableExit->FindMissingEntry()) {
    return l10n->GetText("NotEnoughCurrencyPopup.Copy." + missing->Id);
  }
  return l10n->GetText("MatchmakingPopup.NoMatch.Closed");
}

}  // namespace match
