#include "service/hub/matchmaking.h"

#include <algorithm>
#include <random>

#include "base/codec.h"
#include "base/collections.h"
#include "base/text.h"
#include "shared/design/item_list.h"
#include "shared/design/player_statistics.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using Keys = shared::TicketDataConstants;
using Options = shared::TicketDataHelper;
using rules::CoreGamePlayerStatus;
using shared::Item;
using shared::Ticket;
using shared::TicketResolveType;

const std::string RootPath(Root);
const std::string TicketsPath = shared::MatchmakingConstants::GetTicketsCollectionPath(RootPath);
// For the service alone: a match that has ended, until its players have settled it.
const std::string ResultsPath = RootPath + "/MatchResults";
// Others have this long to join; then agents fill the table.
constexpr base::Duration SearchTime = 3s;
// The same while another player has his app open, but neither plays nor searches.
constexpr base::Duration SearchTimeForFriends = 6s;
// The same for a new game with somebody of the last table, who may still be collecting what his new level brings.
constexpr base::Duration SearchTimeForRematch = 15s;
// How long an app may be away, for example to connect again, before its player's search ends.
constexpr base::Duration ReturnTime = 3s;
// Nobody has that many windows.
constexpr std::size_t MaxSearchingApps = 10;
// How long a ticket waits for its player before it is settled without him.
constexpr base::Duration TicketLife = 3h;
// How long players can still hear how a match has ended without them.
constexpr base::Duration KeptTicketLife = std::chrono::days{30};

std::string PathOf(const std::string& ticketId) {
  return TicketsPath + '/' + ticketId;
}

std::string_view AuthorOf(std::string_view ticketId) {
  return ticketId.substr(0, ticketId.rfind('-'));
}

// Tickets of the same kind can share a table.
std::string KindOf(const Ticket& ticket) {
  if (HumanSeatsOf(ticket) == 1) return ticket.Id;
  return ticket.TicketData.TableGroupId + '/' + ticket.TicketData.TableId + '/' + ticket.Ruleset + '/' +
         std::to_string(ticket.NumberOfPlayers) + '/' + std::to_string(ticket.NumberOfRounds);
}

// How patient a table is: 1 unless its ticket says otherwise.
float FactorOf(const Ticket& ticket, const char* key) {
  const auto factor = base::ReadNumber<float>(Options::GetTicketDataString(ticket.TicketData.Data, key, "1"));
  return factor && *factor > 0 && *factor <= 100 ? *factor : 1;
}

bool IsReplaced(const shared::Match& match, const std::string& userId) {
  const auto status = match.GameStatus.PlayerStatus.find(userId);
  return status != match.GameStatus.PlayerStatus.end() &&
         status->second == static_cast<int>(CoreGamePlayerStatus::HumanReplacedByAgent);
}

int MillisecondsBetween(base::TimePoint start, base::TimePoint end) {
  return static_cast<int>(std::chrono::duration_cast<std::chrono::milliseconds>(end - start).count());
}

}  // namespace

Matchmaking::Matchmaking(Functions& functions, const Ledger& gameLedger, Alarms& serviceAlarms, OpenApps& openApps,
                         TournamentFunctions& tournamentBooks, MatchSettings matchSettings)
    : ledger(gameLedger),
      alarms(serviceAlarms),
      apps(openApps),
      tournaments(tournamentBooks),
      settings(std::move(matchSettings)),
      settlement(gameLedger, tournamentBooks) {
  functions.Add<shared::MatchMakingRequests::CreateTicket>(*this, &Matchmaking::CreateTicket);
  functions.Add<shared::MatchMakingRequests::ResolveTicket>(*this, &Matchmaking::ResolveForApp);
  functions.Add<shared::MatchMakingRequests::GetMatch>(*this, &Matchmaking::GetMatch);
  openApps.onClosed = [this](const std::string& userId) { OnAppClosed(userId); };
}

// ---- The search ----

Reply<shared::MatchMakingRequests::CreateTicket> Matchmaking::CreateTicket(
    const FunctionCall& call, Request<shared::MatchMakingRequests::CreateTicket> request) {
  UserId userId = call.userId;
  // First: what his last match brought decides where he may play, and which game of a tournament is next.
  SettleOldTickets(userId);
  const TableOffer offer = OfferFor(userId, request.TicketData);
  Ticket ticket = MakeTicket(userId, request.TicketData, offer, settings.allowsCheats);
  if (const std::string obstacle = FindObstacle(ticket); !obstacle.empty())
    throw Refusal(shared::RequestErrorCode::Failed, obstacle);
  ticket.Created = ledger.Now();
  ticket.ServerExpireTime = ticket.Created + TicketLife;
  ticket.BackendVersion = settings.version;

  Player player = ledger.Open(userId);
  ticket.NumberOfGamesPlayed = player.Public().GetStatistic(shared::BasePlayerStatistics::GamesFinished);
  // A ticket for the table pays instead of chips.
  const Item voucher{shared::ItemConstants::GetTableTicketId(offer.group.TableGroupCategoryId, offer.table.TableId), 1};
  const bool hasVoucher = shared::ItemListExtensions::GetAmount(player.Inventory(), voucher.Id) > 0;
  ticket.TicketPrice = hasVoucher ? std::vector<Item>{voucher} : offer.table.EntryCost;
  player.Pay(ticket.TicketPrice);
  Save(ledger.store, PathOf(ticket.Id), ticket);
  // The alarm of a closed window stays: it may be this one, whose call was still on the way.
  searchingApps[userId].runIds.clear();
  NoteApp(call);
  Search(ticket);
  return {ticket.Id};
}

TableOffer Matchmaking::OfferFor(UserId userId, const shared::TicketData& wishes) const {
  const auto* group = ledger.design.FindTableGroup(wishes.TableGroupId);
  const auto* table = ledger.design.FindTable(wishes.TableGroupId, wishes.TableId);
  if (!table) RefuseData("There is no such table");
  if (ledger.Open(userId).Public().Level < table->UnlockLevel) RefuseData("The table is not open for this level");
  TableOffer offer{*group, *table};
  const std::string tournamentId = Options::GetTicketDataString(wishes.Data, Keys::TournamentIdKey, "");
  const bool isForTournaments = group->TableGroupCategoryId == shared::TableGroupCategoryIds::ListTournament;
  if (isForTournaments || !tournamentId.empty())
    offer.tournamentGame = &tournaments.NextGame(userId, tournamentId, wishes);
  return offer;
}

std::string Matchmaking::FindObstacle(const Ticket& ticket) const {
  const auto host = settings.hosts.find(ticket.Ruleset);
  if (host == settings.hosts.end() || host->second.Game != ledger.design.Game)
    return "Nobody can host \"" + ticket.Ruleset.substr(0, 60) + "\" here";
  const bool hasSeats =
      host->second.MinSeats <= ticket.NumberOfPlayers && ticket.NumberOfPlayers <= host->second.MaxSeats;
  return hasSeats ? "" : "Not a number of players";
}

void Matchmaking::SettleOldTickets(UserId userId) {
  // He may have closed the window that searched, and play in another one.
  EndSearchOf(userId);
  for (const auto& [path, ticket] : LoadAll<Ticket>(ledger.store, TicketsPath, userId + '-')) {
    if (ticket.Expired) continue;
    const auto settled = ResolveTicket(userId, {ticket.Id, false, shared::FinishedFromValue::CleanUpJob});
    if (settled.ResolveType == TicketResolveType::GameStillRunning) RefuseData("The player still sits at a table");
  }
}

void Matchmaking::Search(const Ticket& ticket) {
  const std::string name = KindOf(ticket);
  Party& party = parties[name];
  DropGivenUp(party);
  party.seekers.push_back({ticket.Id, ledger.clock.SinceStart(), TakeFriendsOf(ticket)});
  // Never within the call: the ticket must be there before it changes.
  if (static_cast<int>(party.seekers.size()) < HumanSeatsOf(ticket)) {
    party.start = alarms.After(0s, [this, name] { WaitForOthers(name); });
    return;
  }
  party.start = alarms.After(0s, [this, id = ticket.Id] { StartMatch(id); });
  // Under another name, so that nobody else can join.
  auto closed = parties.extract(name);
  closed.key() = ticket.Id;
  parties.insert(std::move(closed));
}

void Matchmaking::DropGivenUp(Party& party) const {
  std::erase_if(party.seekers,
                [this](const Seeker& seeker) { return !ledger.store.Contains(PathOf(seeker.ticketId)); });
}

std::vector<std::string> Matchmaking::TakeFriendsOf(const Ticket& ticket) {
  const auto lastTable = lastTables.extract(ticket.Author);
  const std::string start = Options::GetTicketDataString(ticket.TicketData.Data, Keys::StartedFromKey, "");
  if (!lastTable || start != shared::StartedFromValue::Rematch) return {};
  return std::move(lastTable.mapped());
}

// Looks again every second, since those who could come may find another table or go home.
void Matchmaking::WaitForOthers(const std::string& partyName) {
  Party& party = parties.at(partyName);
  // First, so that it also looks again when something fails.
  party.start = alarms.After(1s, [this, partyName] { WaitForOthers(partyName); });
  DropGivenUp(party);
  if (party.seekers.empty()) {
    parties.erase(partyName);
  } else if (HasWaitedEnough(party)) {
    StartMatch(partyName);
  }
}

bool Matchmaking::HasWaitedEnough(const Party& party) const {
  const auto free = FreePlayers();
  // Once nobody else could come, those who are here needn't wait.
  if (free.empty() && party.seekers.size() > 1) return true;
  const auto isFree = [&free](const std::string& userId) { return free.contains(userId); };
  return std::ranges::any_of(party.seekers, [&](const Seeker& seeker) {
    const auto longest = std::ranges::any_of(seeker.friends, isFree) ? SearchTimeForRematch : SearchTimeForFriends;
    return ledger.clock.SinceStart() - seeker.start >= (free.empty() ? SearchTime : longest);
  });
}

std::set<std::string_view> Matchmaking::FreePlayers() const {
  std::set<std::string_view> busy;
  for (const auto& [name, party] : parties)
    for (const Seeker& seeker : party.seekers)
      if (ledger.store.Contains(PathOf(seeker.ticketId))) busy.insert(AuthorOf(seeker.ticketId));
  for (const auto& [id, match] : matches)
    for (const std::string& userId : match->Record().HumanIds)
      if (match->IsPlaying(userId)) busy.insert(userId);
  std::set<std::string_view> free;
  for (const OpenApp* app : apps.All())
    if (!busy.contains(app->userId)) free.insert(app->userId);
  return free;
}

void Matchmaking::StartMatch(const std::string& partyName) {
  Party& party = parties.at(partyName);
  // Tries again while neither the match nor its failure can be saved, as on a full disk.
  party.start = alarms.After(1s, [this, partyName] { StartMatch(partyName); });
  const bool isDone = Attempt(ledger.store, "New match", [&] { Assign(party.seekers); });
  if (!isDone) std::erase_if(party.seekers, [this](const Seeker& seeker) { return GiveUp(seeker.ticketId); });
  if (isDone || party.seekers.empty()) parties.erase(partyName);
}

void Matchmaking::NoteApp(const FunctionCall& call) {
  auto& runIds = searchingApps[call.userId].runIds;
  if (!call.runId.empty() && runIds.size() < MaxSearchingApps) runIds.insert(call.runId);
}

void Matchmaking::OnAppClosed(const std::string& userId) {
  searchingApps[userId].end = alarms.After(ReturnTime, [this, userId] {
    if (apps.Has(userId, searchingApps[userId].runIds)) return;
    // Otherwise he would lose his stake at a table that he doesn't know of, once something can be saved again.
    if (!EndSearchOf(userId)) return OnAppClosed(userId);
    searchingApps.erase(userId);
  });
}

// Also if a table was found that he hasn't seen yet: the others there wouldn't get their cards before he comes.
bool Matchmaking::EndSearchOf(const std::string& userId) {
  return Attempt(ledger.store, "Search of " + userId, [&] {
    for (const auto& [path, ticket] : LoadAll<Ticket>(ledger.store, TicketsPath, userId + '-')) {
      const std::string& matchId = ticket.Assignment.MatchId;
      Match* match = FindMatch(matchId, userId);
      const bool isStillWaiting =
          match && !match->HasStarted() && !match->HasCome(match->Record().GetPlayerIndex(userId));
      if (matchId.empty() || isStillWaiting || cancelledInTime.contains(ticket.Id))
        ResolveTicket(userId, {ticket.Id, false, shared::FinishedFromValue::CancelMatchmaking});
    }
  });
}

bool Matchmaking::GiveUp(const std::string& ticketId) {
  return Attempt(ledger.store, "Ticket " + ticketId, [&] {
    if (!ledger.store.Contains(PathOf(ticketId))) return;
    // The app then ends its search, which costs nothing.
    Update<Ticket>(ledger.store, PathOf(ticketId),
                   [](Ticket& ticket) { ticket.Assignment.Error = "The match could not be started"; });
  });
}

void Matchmaking::Assign(const std::vector<Seeker>& seekers) {
  std::vector<Ticket> tickets;
  std::vector<std::string> names;
  for (const Seeker& seeker : seekers) {
    const std::string& id = seeker.ticketId;
    // A player whose records can't be read keeps nobody else from playing.
    const bool isReadable = Attempt(ledger.store, "Ticket " + id, [&] {
      // Cancelled tickets are gone.
      if (!ledger.store.Contains(PathOf(id))) return;
      auto ticket = Load<Ticket>(ledger.store, PathOf(id));
      settlement.DrawStickerPacks(ticket);
      names.push_back(ledger.Open(ticket.Author).Public().PlayerName);
      tickets.push_back(std::move(ticket));
    });
    if (!isReadable) GiveUp(id);
  }
  if (tickets.empty()) return;

  const auto match = std::make_shared<Match>(
      MakeMatch(tickets, std::move(names)), PriceOfPoints(tickets.front()), settings.hosts, ledger.clock, alarms,
      [this](shared::Match& record) { OnMatchEnded(record); },
      [this](const shared::Match& record, const std::string& userId) { OnSeatLost(record, userId); });
  const std::string matchId = match->Record().Id;
  for (Ticket& ticket : tickets) {
    ticket.Assignment.MatchId = matchId;
    ticket.WaitingDurationMs = MillisecondsBetween(ticket.Created, ledger.Now());
    Save(ledger.store, PathOf(ticket.Id), ticket);
  }
  matches[matchId] = match;
}

std::optional<skat::PointPrice> Matchmaking::PriceOfPoints(const Ticket& ticket) const {
  const auto* table = ledger.design.FindTable(ticket.TicketData.TableGroupId, ticket.TicketData.TableId);
  if (!table || !skat::IsCentSkat(ticket)) return {};
  return skat::PointPrice{table->CentSkat.PointPerItem, table->Commission};
}

shared::Match Matchmaking::MakeMatch(const std::vector<Ticket>& tickets, std::vector<std::string> names) const {
  const Ticket& first = tickets.front();
  shared::Match match{.Id = base::ToHex(base::RandomBytes(12)),
                      .Created = ledger.Now(),
                      .BackendVersion = settings.version,
                      .MatchingDurationMs = MillisecondsBetween(first.Created, ledger.Now())};
  match.GameDefinition = {.Ruleset = first.Ruleset,
                          .NumberOfRounds = first.NumberOfRounds,
                          .NumberOfPlayers = first.NumberOfPlayers,
                          .RandomSeed = first.RandomSeed,
                          .FakeGameSet = first.FakeCardSet,
                          .MoveTimeoutFactor = FactorOf(first, Keys::MoveTimeoutFactorKey),
                          .UnresponsiveMovesFactor = FactorOf(first, Keys::UnresponsiveMovesFactorKey),
                          .NonHumanAiType = first.NonHumanAiType,
                          .FtueType = first.FtueType};
  for (const Ticket& ticket : tickets) {
    match.HumanIds.push_back(ticket.Author);
    match.PlayerOrder.push_back(ticket.Author);
    match.GameStatus.PlayerStatus[ticket.Author] = static_cast<int>(CoreGamePlayerStatus::HumanActive);
  }
  match.PlayerNames = std::move(names);
  // Apps derive an agent's name and looks from its id: players meet the same few agents again.
  std::mt19937 random{std::random_device{}()};
  while (static_cast<int>(match.PlayerOrder.size()) < first.NumberOfPlayers) {
    const std::string agentId = "agent-" + std::to_string(std::uniform_int_distribution(1, 500)(random));
    if (match.GetPlayerIndex(agentId) >= 0) continue;
    match.PlayerOrder.push_back(agentId);
    match.PlayerNames.emplace_back();
    match.GameStatus.PlayerStatus[agentId] = static_cast<int>(CoreGamePlayerStatus::AgentFromBeginning);
  }
  return match;
}

// ---- The match ----

Match* Matchmaking::FindMatch(const std::string& matchId, const std::string& userId) {
  const auto found = matches.find(matchId);
  if (found == matches.end()) return nullptr;
  const auto& humans = found->second->Record().HumanIds;
  return base::Contains(humans, userId) ? found->second.get() : nullptr;
}

bool Matchmaking::HasRunningMatch() const {
  return std::any_of(matches.begin(), matches.end(), [](const auto& entry) { return entry.second->IsRunning(); });
}

void Matchmaking::OnMatchEnded(shared::Match& match) {
  if (!match.GameStatus.GameOver) {
    matches.erase(match.Id);
    return;
  }
  std::vector<std::string> stayed;
  std::ranges::copy_if(match.HumanIds, std::back_inserter(stayed),
                       [&match](const std::string& userId) { return !IsReplaced(match, userId); });
  for (const std::string& userId : stayed) lastTables[userId] = stayed;
  // Counted from now, since a computer that has slept during the match wakes up hours later.
  match.ExpireTime = ledger.Now() + TicketLife;
  SaveResult(match);
}

// At once, since a result in memory alone is lost when the service stops. If that fails, as on a full disk, the table
// still shows how the match ended, and CleanUp() tries again.
void Matchmaking::SaveResult(const shared::Match& match) {
  Attempt(ledger.store, "Result of " + match.Id, [&] {
    Save(ledger.store, ResultsPath + '/' + match.Id, match);
    for (const std::string& path : OpenTicketsOf(match)) {
      Update<Ticket>(ledger.store, path, [&](Ticket& ticket) {
        if (!ticket.Expired) ticket.ServerExpireTime = match.ExpireTime;
      });
    }
  });
}

void Matchmaking::OnSeatLost(const shared::Match& match, const std::string& userId) {
  Attempt(ledger.store, "Lost seat in " + match.Id, [&] {
    for (const auto& [path, ticket] : LoadAll<Ticket>(ledger.store, TicketsPath, userId + '-')) {
      if (ticket.Assignment.MatchId != match.Id || ticket.Expired) continue;
      const auto summary = RecordOf(match.Id, userId);
      if (Judge(ticket, {}, summary) != TicketResolveType::Closed) continue;
      settlement.Abandon(ticket, *summary);
      KeepUntilPlayerReturns(ticket, {});
    }
  });
}

void Matchmaking::KeepUntilPlayerReturns(Ticket ticket, std::map<std::string, std::vector<Item>> rewards) {
  ticket.Expired = true;
  ticket.ServerExpireTime = ledger.Now() + KeptTicketLife;
  ticket.PotentialTicketRewards = std::move(rewards);
  Save(ledger.store, PathOf(ticket.Id), ticket);
}

std::optional<shared::Match> Matchmaking::RecordOf(const std::string& matchId, const std::string& userId) {
  if (Match* match = FindMatch(matchId, userId)) return match->SummaryFor(userId);
  const std::string path = ResultsPath + '/' + matchId;
  if (matchId.empty() || matchId.find('/') != std::string::npos || !ledger.store.Contains(path)) return std::nullopt;
  auto result = Load<shared::Match>(ledger.store, path);
  const bool isPlayer = base::Contains(result.HumanIds, userId);
  return isPlayer ? std::optional(std::move(result)) : std::nullopt;
}

Reply<shared::MatchMakingRequests::GetMatch> Matchmaking::GetMatch(
    const FunctionCall& call, Request<shared::MatchMakingRequests::GetMatch> request) {
  auto match = RecordOf(request.MatchId, call.userId);
  if (!match) RefuseData("There is no such match");
  NoteApp(call);
  return {std::move(match)};
}

// ---- The settlement ----

Reply<Matchmaking::Resolve> Matchmaking::ResolveForApp(UserId userId, Request<Resolve> request) {
  if (request.ResolvedFrom == shared::FinishedFromValue::CancelMatchmaking) MakeSureSearchEnds(userId, request);
  return ResolveTicket(userId, request);
}

void Matchmaking::MakeSureSearchEnds(const std::string& userId, const Resolve::RequestPayload& request) {
  searchingApps[userId].cancellation = alarms.After(1s, [this, userId, request] {
    if (!Attempt(ledger.store, "Search of " + userId, [&] { ResolveTicket(userId, request); }))
      MakeSureSearchEnds(userId, request);
  });
}

Reply<Matchmaking::Resolve> Matchmaking::ResolveTicket(UserId userId, Request<Resolve> request) {
  Reply<Resolve> reply{.TicketId = request.TicketId, .ResolveType = TicketResolveType::TicketNotFound};
  const bool isOwn = request.TicketId.starts_with(userId + '-') && request.TicketId.find('/') == std::string::npos;
  if (!isOwn || !ledger.store.Contains(PathOf(request.TicketId))) return reply;
  const auto ticket = Load<Ticket>(ledger.store, PathOf(request.TicketId));

  const bool isCancelled = request.ResolvedFrom == shared::FinishedFromValue::CancelMatchmaking;
  if (isCancelled && !HasStarted(ticket)) cancelledInTime.insert(ticket.Id);
  // After the start of the match, giving up the search means leaving the table, ready or not.
  if (isCancelled && !cancelledInTime.contains(ticket.Id))
    return ResolveTicket(userId, {ticket.Id, true, shared::FinishedFromValue::LeaveTable});

  // What counts is how the match stands when he goes.
  if (request.ForceClose) Leave(ticket);
  reply.Match = RecordOf(ticket.Assignment.MatchId, userId);
  reply.ResolveType = Judge(ticket, request, reply.Match);
  if (reply.ResolveType == TicketResolveType::GameStillRunning) return reply;
  if (ticket.Expired) {
    // He already has his rewards, and only hears of them now.
    for (const auto& [place, rewards] : ticket.PotentialTicketRewards) reply.Rewards = rewards;
  } else {
    Settle(ticket, request, reply);
  }
  Leave(ticket);
  ledger.store.Remove(PathOf(ticket.Id));
  if (reply.Match) ForgetWhenSettled(*reply.Match);
  return reply;
}

void Matchmaking::Settle(const Ticket& ticket, Request<Resolve> request, Reply<Resolve>& reply) {
  if (reply.ResolveType == TicketResolveType::Reward) {
    const Match* running = FindMatch(ticket.Assignment.MatchId, ticket.Author);
    reply.Rewards = settlement.Reward(ticket, *reply.Match, running ? running->PartPlayedBy(ticket.Author) : 1);
  }
  if (reply.ResolveType == TicketResolveType::Closed) settlement.Abandon(ticket, *reply.Match);
  if (reply.ResolveType == TicketResolveType::ChargeBack) {
    ledger.Open(ticket.Author).GiveBack(ticket.TicketPrice);
    // Leaving counts as an abandoned game even where it costs nothing.
    if (request.ResolvedFrom == shared::FinishedFromValue::LeaveTable) settlement.CountAbandonedGame(ticket);
  }
}

bool Matchmaking::HasStarted(const Ticket& ticket) {
  const std::string& matchId = ticket.Assignment.MatchId;
  const Match* match = FindMatch(matchId, ticket.Author);
  return match ? match->HasStarted() : ledger.store.Contains(ResultsPath + '/' + matchId);
}

bool Matchmaking::IsOver(const Ticket& ticket) {
  const std::string& matchId = ticket.Assignment.MatchId;
  const Match* match = FindMatch(matchId, ticket.Author);
  return match ? match->IsOver() : ledger.store.Contains(ResultsPath + '/' + matchId);
}

void Matchmaking::Leave(const Ticket& ticket) {
  if (Match* match = FindMatch(ticket.Assignment.MatchId, ticket.Author)) match->Leave(ticket.Author);
}

void Matchmaking::ForgetWhenSettled(const shared::Match& match) {
  if (!IsSettled(match)) return;
  ledger.store.Remove(ResultsPath + '/' + match.Id);
  // Not within the call: if that can't be saved, on a full disk, the player asks again and needs the match. Agents
  // alone need no table.
  forgetting = alarms.After(
      0s, [this] { std::erase_if(matches, [this](const auto& entry) { return IsSettled(entry.second->Record()); }); });
}

std::vector<std::string> Matchmaking::OpenTicketsOf(const shared::Match& match) const {
  std::vector<std::string> paths;
  for (const std::string& userId : match.HumanIds)
    for (const auto& [path, ticket] : LoadAll<Ticket>(ledger.store, TicketsPath, userId + '-'))
      if (ticket.Assignment.MatchId == match.Id) paths.push_back(path);
  return paths;
}

TicketResolveType Matchmaking::Judge(const Ticket& ticket, Request<Resolve> request,
                                     const std::optional<shared::Match>& match) {
  if (ticket.Expired)
    return ticket.PotentialTicketRewards.empty() ? TicketResolveType::Closed : TicketResolveType::Reward;
  // A search can be given up at any time, and nobody pays for a match that was lost with the service.
  if (!match) return TicketResolveType::ChargeBack;
  const bool isReplaced = IsReplaced(*match, ticket.Author);
  // What an agent has won in his place isn't the player's.
  if (match->GameStatus.GameOver && !isReplaced) return TicketResolveType::Reward;
  // The app may cancel its search just when a match is found.
  if (cancelledInTime.contains(ticket.Id) ||
      Options::GetTicketDataBool(ticket.TicketData.Data, Keys::FreeTerminationKey, false))
    return TicketResolveType::ChargeBack;
  return request.ForceClose || isReplaced ? TicketResolveType::Closed : TicketResolveType::GameStillRunning;
}

void Matchmaking::Resume() {
  for (const auto& [path, ticket] : LoadAll<Ticket>(ledger.store, TicketsPath)) {
    if (ticket.Assignment != shared::Assignment{}) continue;
    const std::string obstacle = FindObstacle(ticket);
    if (obstacle.empty()) {
      Search(ticket);
    } else {
      Update<Ticket>(ledger.store, path, [&](Ticket& hopeless) { hopeless.Assignment.Error = obstacle; });
    }
  }
}

bool Matchmaking::IsDue(const Ticket& ticket) const {
  if (ticket.ServerExpireTime <= ledger.Now()) return true;
  const std::string tournamentId = Options::GetTicketDataString(ticket.TicketData.Data, Keys::TournamentIdKey, "");
  return !ticket.Expired && !tournamentId.empty() && tournaments.IsOver(tournamentId);
}

void Matchmaking::CleanUp() {
  const base::TimePoint now = ledger.Now();
  std::erase_if(lastTables, [this](const auto& entry) { return !apps.Has(entry.first); });
  std::erase_if(cancelledInTime, [this](const std::string& id) { return !ledger.store.Contains(PathOf(id)); });
  for (const auto& [id, match] : matches)
    if (match->Record().GameStatus.GameOver && !ledger.store.Contains(ResultsPath + '/' + id))
      SaveResult(match->Record());
  for (const auto& [path, ticket] : LoadAll<Ticket>(ledger.store, TicketsPath)) {
    Attempt(ledger.store, path, [&] {
      if (!IsDue(ticket)) return;
      const bool isForgotten = ticket.Expired || ticket.Assignment.MatchId.empty() || IsOver(ticket);
      if (!isForgotten) return;
      auto settled = ResolveTicket(ticket.Author, {ticket.Id, true, shared::FinishedFromValue::CleanUpJob});
      if (settled.ResolveType != TicketResolveType::Reward || ticket.Expired) return;
      KeepUntilPlayerReturns(ticket, {{"", std::move(settled.Rewards)}});
      // His table may still show how it ended.
      Save(ledger.store, ResultsPath + '/' + settled.Match->Id, *settled.Match);
    });
  }
  std::erase_if(matches,
                [&](const auto& entry) { return entry.second->IsOver() && entry.second->Record().ExpireTime <= now; });
  for (const auto& [path, result] : LoadAll<shared::Match>(ledger.store, ResultsPath))
    if (result.ExpireTime <= now && IsSettled(result)) ledger.store.Remove(path);
}

}  // namespace service
