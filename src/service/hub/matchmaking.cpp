#include "service/hub/matchmaking.h"

#include <algorithm>
#include <charconv>
#include <random>

#include "base/codec.h"
#include "base/log.h"
#include "rules/romme/rule_set.h"
#include "rules/skat/accounting.h"
#include "rules/skat/state.h"
#include "shared/design/amounts.h"
#include "shared/design/item_list.h"
#include "shared/design/player_statistics.h"
#include "shared/domains/sticker_collection.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using Keys = shared::TicketDataConstants;
using Options = shared::TicketDataHelper;
using rules::CoreGamePlayerStatus;
using shared::Item;
using shared::TicketResolveType;

const std::string RootPath(Root);
// Others have this long to join; then agents fill the table.
constexpr base::Duration SearchTime = 3s;
constexpr base::Duration ClientLife = 2h;
constexpr base::Duration ServerLife = 3h;
constexpr std::size_t TableValuesKept = 20;

std::string PathOf(const std::string& ticketId) {
  return shared::MatchmakingConstants::GetTicketDocumentPath(RootPath, ticketId);
}

// Tables of the same kind can be shared. Whoever asks for special cards plays alone.
std::string KindOf(const shared::Ticket& ticket) {
  if (ticket.RandomSeed >= 0 || !ticket.FakeCardSet.empty() || ticket.NumberOfHumanPlayers == 1) return ticket.Id;
  return ticket.TicketData.TableGroupId + '/' + ticket.TicketData.TableId + '/' + ticket.Ruleset + '/' +
         std::to_string(ticket.NumberOfPlayers);
}

// What a player may not ask for, such as cards that he knows, weak opponents or his money back. Only tables offer it.
constexpr const char* TableOptions[] = {Keys::RandomSeedKey,        Keys::FakeCardSetKey,
                                        Keys::NonHumanAiTypeKey,    Keys::FreeTerminationKey,
                                        Keys::MoveTimeoutFactorKey, Keys::UnresponsiveMovesFactorKey,
                                        Keys::AccountingModeKey};

// Romme is taught by a deal that everybody knows, so never where something is at stake.
bool IsLesson(const std::string& ruleset, const shared::TicketData& data) {
  return data.TableGroupId == shared::TableGroupIds::Tutorial &&
         romme::RommeRuleSet::RulesetLookup().contains(ruleset) &&
         Options::GetTicketDataBool(data.Data, Keys::ExtendedFtueKey, false);
}

shared::Ticket MakeTicket(const std::string& userId, shared::TicketData data, const shared::TableDefinition& table,
                          const std::map<std::string, std::string>& groupData) {
  // What the player chose wins over the table, and the table over its group.
  data.Data.insert(table.TableTicketData.begin(), table.TableTicketData.end());
  data.Data.insert(groupData.begin(), groupData.end());
  shared::Ticket ticket{.Id = userId + '-' + base::ToHex(base::RandomBytes(8)), .Author = userId};
  ticket.NumberOfRounds = Options::GetTicketDataInt(data.Data, Keys::NumberOfRoundsKey, 0);
  ticket.NumberOfPlayers = Options::GetTicketDataInt(data.Data, Keys::NumberOfPlayersKey, 3);
  ticket.NumberOfHumanPlayers = Options::GetTicketDataInt(data.Data, Keys::NumberOfHumanPlayersKey, 0);
  ticket.NonHumanAiType = Options::GetTicketDataString(data.Data, Keys::NonHumanAiTypeKey, shared::AiType::Default);
  ticket.Ruleset = Options::GetTicketDataString(data.Data, Keys::RulesetKey, "");
  ticket.RandomSeed = Options::GetTicketDataInt(data.Data, Keys::RandomSeedKey, -1);
  ticket.FakeCardSet = Options::GetTicketDataString(data.Data, Keys::FakeCardSetKey, "");
  if (Options::GetTicketDataBool(data.Data, Keys::FtueKey, false)) {
    ticket.FtueType = IsLesson(ticket.Ruleset, data) ? shared::FtueType::InteractiveTutorial : shared::FtueType::Game0;
    ticket.NumberOfHumanPlayers = 1;
  }
  ticket.StakeGroup = table.TableTier;
  for (std::size_t place = 0; place < table.Rewards.size(); ++place)
    ticket.PotentialTicketRewards[std::to_string(place)] = table.Rewards[place];
  ticket.TicketData = std::move(data);
  return ticket;
}

// A table's patience, 1 unless it says otherwise.
float FactorOf(const shared::Ticket& ticket, const char* key) {
  const std::string text = Options::GetTicketDataString(ticket.TicketData.Data, key, "1");
  float factor = 1;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), factor);
  const bool isFactor = error == std::errc{} && end == text.data() + text.size() && factor > 0 && factor <= 100;
  return isFactor ? factor : 1;
}

void CountAbandonedGame(Player& player) {
  auto profile = player.Public();
  ++profile.Statistics[shared::BasePlayerStatistics::GamesAbandoned];
  profile.Statistics[shared::BasePlayerStatistics::CurrentWinStreak] = 0;
  player.Save(player.Own("PublicProfile"), profile);
}

void CountGame(shared::PublicProfile& profile, const shared::Ticket& ticket, bool isWon, int chips) {
  using Statistics = shared::BasePlayerStatistics;
  auto& counters = profile.Statistics;
  ++counters[Statistics::GamesFinished];
  ++counters[Statistics::GetGamesFinishedStatisticsKey(ticket.Ruleset)];
  counters[Statistics::ChipsWon] = shared::AddAmounts(counters[Statistics::ChipsWon], chips);
  if (!isWon) {
    counters[Statistics::CurrentWinStreak] = 0;
    return;
  }
  ++counters[Statistics::GamesWon];
  ++counters[Statistics::GetGamesWonStatisticsKey(ticket.Ruleset)];
  int& streak = ++counters[Statistics::CurrentWinStreak];
  counters[Statistics::HighestWinStreak] = std::max(streak, counters[Statistics::HighestWinStreak]);
}

// The sticker packs that lie at this table in the player's season, each by its own chance.
std::vector<Item> DrawStickerPacks(const GameDesign& design, const shared::StickerSeasonProgress& season,
                                   const shared::TicketData& table) {
  const auto drops =
      std::find_if(design.StickerTableDrops.begin(), design.StickerTableDrops.end(),
                   [&](const auto& one) { return one.StickerTableDropsId == season.StickerTableDropsId; });
  if (drops == design.StickerTableDrops.end()) return {};
  const auto chances =
      shared::StickerCollectionExtensions::GetStickerPackDropChances(*drops, table.TableGroupId, table.TableId);
  std::vector<Item> packs;
  if (!chances) return packs;
  std::random_device random;
  for (const auto& [packId, chance] : *chances)
    if (std::bernoulli_distribution(std::min<double>(chance, 1))(random)) packs.push_back({packId, 1});
  return packs;
}

// Where points are played for coins, these pay the player and not his place. He has put the entry on the table, and may
// lose more than that.
void SettlePoints(const GameDesign::Table& table, const shared::Ticket& ticket, const shared::Match& match,
                  Player& player, std::vector<Item>& rewards) {
  const std::string& coin = table.CentSkat.PointItem;
  const int stake = shared::ItemListExtensions::GetAmount(ticket.TicketPrice, coin);
  const int balance = shared::AddAmounts(stake, shared::ItemListExtensions::GetAmount(player.Inventory(), coin));
  skat::CentSkatAccountingHelper::RoundScores rounds;
  for (const auto& round : match.GameStatus.RoundScores) rounds.push_back(round.Scores);
  const auto result = skat::CentSkatAccountingHelper::GetGameResult(
      rounds, table.CentSkat.PointPerItem, stake, balance, table.Commission, match.GetPlayerIndex(ticket.Author));
  std::erase_if(rewards, [&](const Item& item) { return item.Id == coin; });
  const int change = shared::AddAmounts(stake, result.TotalCoins);
  if (change > 0) rewards.push_back({coin, change});
  if (change < 0) player.Pay({{coin, -change}});
}

}  // namespace

Matchmaking::Matchmaking(Functions& functions, const Ledger& gameLedger, Alarms& serviceAlarms,
                         TournamentFunctions& tournamentBooks, const MatchHosts& matchHosts, std::string serviceVersion,
                         bool areCheatsAllowed)
    : ledger(gameLedger),
      alarms(serviceAlarms),
      tournaments(tournamentBooks),
      hosts(matchHosts),
      version(std::move(serviceVersion)),
      allowsCheats(areCheatsAllowed) {
  functions.Add<shared::MatchMakingRequests::CreateTicket>(*this, &Matchmaking::CreateTicket);
  functions.Add<shared::MatchMakingRequests::ResolveTicket>(*this, &Matchmaking::ResolveTicket);
  functions.Add<shared::MatchMakingRequests::GetMatch>(*this, &Matchmaking::GetMatch);
}

Match* Matchmaking::FindMatch(const std::string& matchId, const std::string& userId) {
  const auto found = matches.find(matchId);
  if (found == matches.end()) return nullptr;
  const auto& humans = found->second->Record().HumanIds;
  return std::find(humans.begin(), humans.end(), userId) == humans.end() ? nullptr : found->second.get();
}

shared::MatchMakingRequests::CreateTicket::ResponsePayload Matchmaking::CreateTicket(
    Id userId, const shared::MatchMakingRequests::CreateTicket::RequestPayload& request) {
  const auto& [groupId, tableId, options] = request.TicketData;
  const auto* group = ledger.design.FindTableGroup(groupId);
  const auto* table = ledger.design.FindTable(groupId, tableId);
  if (!table) RefuseData("There is no such table");

  Player player = ledger.Open(userId);
  if (player.Public().Level < table->UnlockLevel) RefuseData("The table is not open for this level");
  shared::TicketData wishes = request.TicketData;
  if (!allowsCheats)
    for (const char* option : TableOptions) wishes.Data.erase(option);
  shared::Ticket ticket = MakeTicket(userId, std::move(wishes), *table, group->GroupTicketData);
  const std::string tournamentId = Options::GetTicketDataString(options, Keys::TournamentIdKey, "");
  if (!tournamentId.empty()) tournaments.CheckGameStart(userId, tournamentId, groupId);
  const auto host = hosts.find(ticket.Ruleset);
  if (host == hosts.end())
    throw Refusal(shared::RequestErrorCode::Failed, "Nobody can host \"" + ticket.Ruleset.substr(0, 60) + "\" yet");
  if (ticket.NumberOfPlayers < host->second.MinSeats || ticket.NumberOfPlayers > host->second.MaxSeats)
    RefuseData("Not a number of players");
  ticket.Created = ledger.Now();
  ticket.ClientExpireTime = ticket.Created + ClientLife;
  ticket.ServerExpireTime = ticket.Created + ServerLife;
  ticket.BackendVersion = version;
  ticket.OriginalEntryCost = table->EntryCost;

  // A ticket for the table pays instead of chips.
  const Item voucher{shared::ItemConstants::GetTableTicketId(group->TableGroupCategoryId, tableId), 1};
  const bool hasVoucher = shared::ItemListExtensions::GetAmount(player.Inventory(), voucher.Id) > 0;
  ticket.TicketPrice = hasVoucher ? std::vector<Item>{voucher} : table->EntryCost;
  player.Pay(ticket.TicketPrice);
  Save(ledger.store, PathOf(ticket.Id), ticket);
  Search(ticket);
  return {ticket.Id};
}

void Matchmaking::Search(const shared::Ticket& ticket) {
  std::string kind = KindOf(ticket);
  // Nobody gets two seats of a table.
  const auto waiting = parties.find(kind);
  const auto isHis = [&](const std::string& id) { return id.starts_with(ticket.Author + '-'); };
  if (waiting != parties.end() &&
      std::any_of(waiting->second.ticketIds.begin(), waiting->second.ticketIds.end(), isHis))
    kind = ticket.Id;
  Party& party = parties[kind];
  party.ticketIds.push_back(ticket.Id);
  const bool isFull = static_cast<int>(party.ticketIds.size()) == ticket.NumberOfPlayers || kind == ticket.Id;
  // Never within the call: the ticket must be there before it changes.
  if (isFull || !party.start) party.start = alarms.After(isFull ? 0s : SearchTime, [this, kind] { StartMatch(kind); });
}

void Matchmaking::StartMatch(const std::string& kind) {
  const Party party = parties.extract(kind).mapped();
  std::vector<shared::Ticket> tickets;
  for (const std::string& id : party.ticketIds) {
    // Cancelled tickets are gone.
    if (const auto fields = ledger.store.Read(PathOf(id)))
      tickets.push_back(shared::FromDocument<shared::Ticket>(*fields));
  }
  if (tickets.empty()) return;

  const auto match = std::make_shared<Match>(MakeMatch(tickets), hosts, ledger.clock, alarms);
  const std::string matchId = match->Record().Id;
  matches[matchId] = match;

  Transaction transaction(ledger.store);
  for (shared::Ticket& ticket : tickets) {
    ticket.Assignment.MatchId = matchId;
    ticket.WaitingDurationMs =
        static_cast<int>(std::chrono::duration_cast<std::chrono::milliseconds>(ledger.Now() - ticket.Created).count());
    Save(ledger.store, PathOf(ticket.Id), ticket);
  }
  transaction.Commit();
}

shared::Match Matchmaking::MakeMatch(const std::vector<shared::Ticket>& tickets) const {
  const shared::Ticket& first = tickets.front();
  shared::Match match{.Id = base::ToHex(base::RandomBytes(12)),
                      .Created = ledger.Now(),
                      .ExpireTime = first.ServerExpireTime,
                      .BackendVersion = version,
                      .MatchingDurationMs = static_cast<int>(base::ToSeconds(ledger.Now() - first.Created) * 1000)};
  match.GameDefinition = {.Ruleset = first.Ruleset,
                          .NumberOfRounds = first.NumberOfRounds,
                          .NumberOfPlayers = first.NumberOfPlayers,
                          .RandomSeed = first.RandomSeed,
                          .FakeGameSet = first.FakeCardSet,
                          .MoveTimeoutFactor = FactorOf(first, Keys::MoveTimeoutFactorKey),
                          .UnresponsiveMovesFactor = FactorOf(first, Keys::UnresponsiveMovesFactorKey),
                          .NonHumanAiType = first.NonHumanAiType,
                          .FtueType = first.FtueType};
  for (const shared::Ticket& ticket : tickets) {
    match.HumanIds.push_back(ticket.Author);
    match.PlayerOrder.push_back(ticket.Author);
    match.PlayerNames.push_back(ledger.Open(ticket.Author).Public().PlayerName);
    match.GameStatus.PlayerStatus[ticket.Author] = static_cast<int>(CoreGamePlayerStatus::HumanActive);
  }
  // Apps derive an agent's name and looks from its id: the same few agents come again.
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

Matchmaking::Resolve::ResponsePayload Matchmaking::ResolveTicket(Id userId, const Resolve::RequestPayload& request) {
  const auto fields =
      request.TicketId.find('/') == std::string::npos ? ledger.store.Read(PathOf(request.TicketId)) : std::nullopt;
  Resolve::ResponsePayload reply{.TicketId = request.TicketId, .ResolveType = TicketResolveType::TicketNotFound};
  if (!fields) return reply;
  const auto ticket = shared::FromDocument<shared::Ticket>(*fields);
  if (ticket.Author != userId) return reply;

  Match* match = FindMatch(ticket.Assignment.MatchId, userId);
  reply.ResolveType = Judge(ticket, request, match);
  if (match) reply.Match = match->Record();
  if (reply.ResolveType == TicketResolveType::GameStillRunning) return reply;
  Player player = ledger.Open(userId);
  if (reply.ResolveType == TicketResolveType::ChargeBack) player.Credit(ticket.TicketPrice);
  if (reply.ResolveType == TicketResolveType::Closed) CountAbandonedGame(player);
  if (reply.ResolveType == TicketResolveType::Reward) reply.Rewards = Reward(ticket, *reply.Match);
  if (match && !match->Record().GameStatus.GameOver) match->Leave(userId);
  ledger.store.Remove(PathOf(ticket.Id));
  return reply;
}

TicketResolveType Matchmaking::Judge(const shared::Ticket& ticket, const Resolve::RequestPayload& request,
                                     Match* match) {
  // A search can be given up at any time, and nobody pays for a match that was lost with the service.
  if (!match) return TicketResolveType::ChargeBack;
  if (match->Record().GameStatus.GameOver) return TicketResolveType::Reward;
  // The app may cancel its search while the match is found. Whoever has seen his cards is too late for that.
  const bool isCancelled = request.ResolvedFrom == shared::FinishedFromValue::CancelMatchmaking;
  if (isCancelled && match->HasPlayed(ticket.Author)) return TicketResolveType::Closed;
  if (isCancelled || Options::GetTicketDataBool(ticket.TicketData.Data, Keys::FreeTerminationKey, false))
    return TicketResolveType::ChargeBack;
  const bool isReplaced = match->StatusOf(ticket.Author) == CoreGamePlayerStatus::HumanReplacedByAgent;
  return request.ForceClose || isReplaced ? TicketResolveType::Closed : TicketResolveType::GameStillRunning;
}

std::vector<Item> Matchmaking::Reward(const shared::Ticket& ticket, const shared::Match& match) {
  Player player = ledger.Open(ticket.Author);
  const auto seat = static_cast<std::size_t>(match.GetPlayerIndex(ticket.Author));
  const int place = seat < match.GameStatus.Places.size() ? match.GameStatus.Places[seat] : 0;
  const int score = seat < match.GameStatus.Scores.size() ? match.GameStatus.Scores[seat] : 0;

  std::vector<Item> rewards;
  const auto listed = ticket.PotentialTicketRewards.find(std::to_string(place));
  if (listed != ticket.PotentialTicketRewards.end()) rewards = listed->second;
  const auto* table = ledger.design.FindTable(ticket.TicketData.TableGroupId, ticket.TicketData.TableId);
  const std::string accounting = Options::GetTicketDataString(ticket.TicketData.Data, Keys::AccountingModeKey, "");
  if (table && accounting == skat::SkatAccountingMode::CentSkat) SettlePoints(*table, ticket, match, player, rewards);
  if (table && !table->LeaguePointItem.empty()) {
    const int counted = shared::ItemListExtensions::GetAmount(rewards, table->LeaguePointItem);
    const int points = shared::ScaleAmount(counted, table->LeaguePointFactor);
    if (points > 0) rewards.push_back({shared::ItemConstants::LeaguePoint, points});
  }
  const auto collection = player.Load<shared::StickerCollectionProgress>(player.Own("StickerCollection"));
  if (const auto& season = collection.CurrentSeasonProgress) {
    const auto packs = DrawStickerPacks(ledger.design, *season, ticket.TicketData);
    rewards.insert(rewards.end(), packs.begin(), packs.end());
  }

  auto profile = player.Public();
  CountGame(profile, ticket, place == 0, shared::ItemListExtensions::GetAmount(rewards, shared::ItemConstants::SC));
  player.Save(player.Own("PublicProfile"), profile);
  if (table) {
    auto own = player.Private();
    own.TableValueHistory.push_back(table->TableValue);
    if (own.TableValueHistory.size() > TableValuesKept) own.TableValueHistory.erase(own.TableValueHistory.begin());
    player.Save(player.Own("PrivateProfile"), own);
  }
  player.Credit(rewards);
  const std::string tournamentId = Options::GetTicketDataString(ticket.TicketData.Data, Keys::TournamentIdKey, "");
  if (!tournamentId.empty()) tournaments.CountGame(ticket.Author, tournamentId, place, score, rewards);
  return rewards;
}

shared::MatchMakingRequests::GetMatch::ResponsePayload Matchmaking::GetMatch(
    Id userId, const shared::MatchMakingRequests::GetMatch::RequestPayload& request) {
  Match* match = FindMatch(request.MatchId, userId);
  if (!match) RefuseData("There is no such match");
  return {match->Record()};
}

std::vector<shared::Ticket> Matchmaking::OpenTickets() const {
  std::vector<shared::Ticket> tickets;
  for (const Document& document :
       ledger.store.ReadCollection(shared::MatchmakingConstants::GetTicketsCollectionPath(RootPath)))
    tickets.push_back(shared::FromDocument<shared::Ticket>(document.fields));
  return tickets;
}

void Matchmaking::Resume() {
  for (const shared::Ticket& ticket : OpenTickets())
    if (ticket.Assignment.MatchId.empty() && hosts.contains(ticket.Ruleset)) Search(ticket);
}

void Matchmaking::CleanUp() {
  const base::TimePoint now = ledger.Now();
  for (const shared::Ticket& ticket : OpenTickets())
    if (ticket.ServerExpireTime <= now)
      ResolveTicket(ticket.Author, {ticket.Id, true, shared::FinishedFromValue::CleanUpJob});
  std::erase_if(matches, [&](const auto& entry) { return entry.second->Record().ExpireTime <= now; });
}

}  // namespace service
