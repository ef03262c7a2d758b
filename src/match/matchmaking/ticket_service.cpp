#include "match/matchmaking/ticket_service.h"

#include "base/log.h"
#include "rules/core_game.h"
#include "shared/design/player_statistics.h"
#include "shared/firebase/document_record.h"

namespace match {
namespace {

constexpr int MaxOpenTickets = 5;

bool HasAnythingAtStake(const shared::Ticket& ticket) {
  return !ticket.TicketPrice.empty() || ticket.TicketData.Data.contains(shared::TicketDataConstants::TournamentIdKey);
}

void WarnOfUnknownFields(const base::RecordType& record, const shared::DocumentMap& fields) {
  for (const auto& [name, value] : fields) {
    const base::MemberType* member = record.FindStored(name);
    const auto* inner = value.As<shared::DocumentMap>();
    if (!member) {
      base::LogWarning("The app doesn't know {}.{}", record.name, name);
    } else if (inner && member->type->kind == base::ValueKind::Record) {
      WarnOfUnknownFields(member->type->record(), *inner);
    }
  }
}

}  // namespace

std::optional<shared::Ticket> ReadTicket(const platform::DocumentSnapshot& document) {
  WarnOfUnknownFields(base::RecordOf<shared::Ticket>(), document.ToDictionary());
  return document.ConvertTo<shared::Ticket>();
}

base::Task<> TicketService::CheckAndResolveOpenTickets() {
  runningTicket.reset();
  leftTickets.clear();
  const auto documents =
      co_await firebaseService->Firestore()
          .Collection(shared::MatchmakingConstants::GetTicketsCollectionPath(firebaseSettings->RootDocumentPath))
          .WhereEqualTo("Author", firebaseService->GetCurrentUserId())
          .Limit(MaxOpenTickets)
          .GetSnapshotAsync();
  if (documents.empty()) co_return;
  base::LogInfo("Active tickets:");
  for (const auto& document : documents) co_await CheckTicket(ReadTicket(document).value());
}

base::Task<> TicketService::CheckTicket(shared::Ticket ticket) {
  base::LogInfo("\tCheck ticketId: {}", ticket.Id);
  if (ticket.ClientExpireTime != base::NoTime && serverClock->UtcServer() > ticket.ClientExpireTime) {
    base::LogInfo("\tThe ticked has expired, ignore and let the server resolve it");
    co_return;
  }
  const auto settle = [this, &ticket](const char* reason) {
    base::LogInfo("\t{}", reason);
    return ResolveTicket(ticket.Id, false, shared::FinishedFromValue::Login);
  };
  if (ticket.Assignment.MatchId.empty()) {
    co_await settle("The ticked has no match yet, resolve and request a refund");
    co_return;
  }
  if (shared::TicketDataHelper::GetTicketDataBool(ticket.TicketData.Data,
                                                  shared::TicketDataConstants::FreeTerminationKey, false)) {
    co_await settle("The ticked has free termination, resolve and request a refund");
    co_return;
  }
  const auto match = co_await FindMatch(ticket);
  if (!match) {
    base::LogWarning("Could not find old ticket. resolve the ticket");
    co_await SettleMissedMatch(std::move(ticket));
    co_return;
  }
  const auto status = match->GameStatus.PlayerStatus.find(firebaseService->GetCurrentUserId());
  if (status != match->GameStatus.PlayerStatus.end() &&
      status->second == static_cast<int>(rules::CoreGamePlayerStatus::HumanReplacedByAgent)) {
    base::LogInfo("\tThe user was replaced by an agent. resolve the ticket");
    co_await SettleMissedMatch(std::move(ticket));
    co_return;
  }
  if (match->GameStatus.GameOver) {
    base::LogInfo("\tThe match is over resolve and collect rewards");
    co_await SettleMissedMatch(std::move(ticket));
    co_return;
  }
  base::LogInfo("\tThe match is still running");
  if (runningTicket) base::LogWarning("\tattention: user has multiple running tickets");
  runningTicket = std::move(ticket);
}

base::Task<> TicketService::SettleMissedMatch(shared::Ticket ticket) {
  using Type = shared::TicketResolveType;
  const auto reply = co_await ResolveTicket(ticket.Id, false, shared::FinishedFromValue::Login);
  if (!reply.Payload) co_return;
  const Type outcome = reply.Payload->ResolveType;
  const bool isOver = outcome == Type::Reward || outcome == Type::Closed;
  const bool isNews = isOver ? HasAnythingAtStake(ticket) : outcome == Type::ChargeBack;
  if (isNews) missedMatches.push_back({std::move(ticket), outcome, reply.Payload->Rewards});
}

std::optional<interfaces::MissedMatch> TicketService::TakeMissedMatch() {
  if (missedMatches.empty()) return {};
  interfaces::MissedMatch match = std::move(missedMatches.back());
  missedMatches.pop_back();
  return match;
}

// Any failure counts as not found.
base::Task<std::optional<shared::Match>> TicketService::FindMatch(shared::Ticket ticket) {
  try {
    const auto reply = co_await ticketFunctions->GetMatch(ticket);
    if (reply && reply->Payload) co_return reply->Payload->Match;
  } catch (const std::exception& error) {
    base::LogWarning("GetMatch: {}", error.what());
  }
  co_return std::nullopt;
}

base::Task<TicketService::ResolveReply> TicketService::ResolveTicket(std::string ticketId, bool forceClose,
                                                                     std::string resolveFrom) {
  const auto* profile = playerProfileService->MyPublicProfile();
  const int gamesFinishedBefore = profile ? profile->GetStatistic(shared::BasePlayerStatistics::GamesFinished) : 0;

  auto reply = co_await ticketFunctions->ResolveTicket({ticketId, forceClose, resolveFrom});
  if (!reply || reply->ErrorCode == shared::RequestErrorCode::ConnectionError) {
    leftTickets.push_back({ticketId, forceClose, resolveFrom});
  }
  if (!reply) co_return ResolveReply{.ErrorCode = shared::RequestErrorCode::Failed, .ErrorText = "Nobody is signed in"};
  base::LogInfo("Ticket resolve: {} ResolveType: {}", base::NameOf(reply->ErrorCode),
                reply->Payload ? base::NameOf(reply->Payload->ResolveType) : "");
  if (reply->IsSuccess() && reply->Payload) NoteResult(*reply->Payload, gamesFinishedBefore);
  co_return std::move(*reply);
}

base::Task<> TicketService::ResolveLeftTickets() {
  for (const auto& [ticketId, forceClose, resolveFrom] : std::exchange(leftTickets, {})) {
    co_await ResolveTicket(ticketId, forceClose, resolveFrom);
  }
}

void TicketService::NoteResult(Resolve::ResponsePayload& result, int gamesFinishedBefore) {
  using Type = shared::TicketResolveType;
  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::StickerCollectionEnabled)) {
    std::erase_if(result.Rewards,
                  [](const shared::Item& item) { return shared::ItemConstants::IsStickerPackId(item.Id); });
  }
  if (result.ResolveType == Type::Reward) adjustService->TrackGameFinish(gamesFinishedBefore + 1);
  if (runningTicket && runningTicket->Id == result.TicketId && result.ResolveType != Type::None) runningTicket.reset();
}

}  // namespace match
