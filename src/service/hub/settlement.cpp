#include "service/hub/settlement.h"

#include <algorithm>
#include <random>

#include "base/collections.h"
#include "rules/skat/accounting.h"
#include "rules/skat/state.h"
#include "service/hub/match_deeds.h"
#include "service/leagues.h"
#include "shared/design/amounts.h"
#include "shared/design/item_list.h"
#include "shared/design/player_statistics.h"
#include "shared/domains/sticker_collection.h"

namespace service {
namespace {

using Statistics = shared::BasePlayerStatistics;
using shared::Item;
using shared::ItemListExtensions;
using Counters = std::map<std::string, int>;

constexpr std::size_t TableValuesKept = 20;

// Draws from the sticker packs of this table in the player's season, each with its own chance.
std::vector<Item> DrawPacks(const GameDesign& design, const shared::StickerSeasonProgress& season,
                            const shared::TicketData& table) {
  const auto* drops = base::FindBy(design.StickerTableDrops, &shared::StickerTableDropsDefinition::StickerTableDropsId,
                                   season.StickerTableDropsId);
  if (!drops) return {};
  const auto chances =
      shared::StickerCollectionExtensions::GetStickerPackDropChances(*drops, table.TableGroupId, table.TableId);
  std::vector<Item> packs;
  if (!chances) return packs;
  std::random_device random;
  for (const auto& [packId, chance] : *chances)
    if (std::bernoulli_distribution(std::min<double>(chance, 1))(random)) packs.push_back({packId, 1});
  return packs;
}

// Raises a counter that is also kept by rule set, under a second name.
void Count(Counters& counters, const char* name, const std::string& nameOfRules) {
  ++counters[name];
  ++counters[nameOfRules];
}

void CountRounds(Counters& counters, const shared::Match& match, const std::string& userId,
                 const std::string& ruleset) {
  const std::string seat = std::to_string(match.GetPlayerIndex(userId));
  for (std::size_t round = 0; round < match.GameStatus.RoundScores.size(); ++round)
    Count(counters, Statistics::RoundsPlayed, Statistics::GetRoundsPlayedStatisticsKey(ruleset));
  for (const auto& round : match.GameStatus.RoundDetails) {
    const auto achieved = round.find(seat);
    if (achieved == round.end()) continue;
    for (const std::string& name : achieved->second) {
      ++counters[name];
      if (name == Statistics::RoundsWon) ++counters[Statistics::GetRoundsWonStatisticsKey(ruleset)];
    }
  }
}

void CountGame(Counters& counters, const std::string& ruleset, bool isWon, int chips) {
  Count(counters, Statistics::GamesStarted, Statistics::GetGamesStartedStatisticsKey(ruleset));
  Count(counters, Statistics::GamesFinished, Statistics::GetGamesFinishedStatisticsKey(ruleset));
  counters[Statistics::ChipsWon] = shared::AddAmounts(counters[Statistics::ChipsWon], chips);
  if (!isWon) {
    counters[Statistics::CurrentWinStreak] = 0;
    return;
  }
  Count(counters, Statistics::GamesWon, Statistics::GetGamesWonStatisticsKey(ruleset));
  const int streak = ++counters[Statistics::CurrentWinStreak];
  counters[Statistics::HighestWinStreak] = std::max(streak, counters[Statistics::HighestWinStreak]);
}

// At tables where points are paid in coins: the player's stake after wins and losses. Below 0, he owes that much.
// Nobody loses more than he has.
int BalanceOfPoints(const GameDesign::Table& table, const shared::Ticket& ticket, const shared::Match& match,
                    const Player& player) {
  const std::string& coin = table.CentSkat.PointItem;
  const int stake = ItemListExtensions::GetAmount(ticket.TicketPrice, coin);
  const int balance = shared::AddAmounts(stake, ItemListExtensions::GetAmount(player.Inventory(), coin));
  const auto result =
      skat::CentSkatAccountingHelper::GetGameResult(match.GameStatus.RoundScores, table.CentSkat.PointPerItem, stake,
                                                    balance, table.Commission, match.GetPlayerIndex(ticket.Author));
  return shared::AddAmounts(stake, result.TotalCoins);
}

template <class Value>
Value EntryOf(const std::vector<Value>& bySeat, int seat) {
  const auto index = static_cast<std::size_t>(seat);
  return index < bySeat.size() ? bySeat[index] : Value{};
}

// Two players who share the second place split the chips and VIP points of the second and third. Everything else that a
// place is worth goes to each of them in full.
std::vector<Item> PrizesOf(const shared::Ticket& ticket, const std::vector<int>& places, int place) {
  const auto listedFor = [&ticket](int listedPlace) {
    const auto listed = ticket.PotentialTicketRewards.find(std::to_string(listedPlace));
    return listed == ticket.PotentialTicketRewards.end() ? std::vector<Item>{} : listed->second;
  };
  // Counts the better players, since some games number the places 1, 2, 2, 3 and others 1, 2, 2, 4.
  const auto better = std::count_if(places.begin(), places.end(), [place](int other) { return other < place; });
  const int first = std::max(place, static_cast<int>(better));
  const int sharers = std::max(1, static_cast<int>(std::count(places.begin(), places.end(), place)));
  std::vector<Item> prizes = listedFor(place);
  for (Item& prize : prizes) {
    if (prize.Id != shared::ItemConstants::SC && prize.Id != shared::ItemConstants::VipPoint) continue;
    prize.Amount = 0;
    for (int paid = first; paid < first + sharers; ++paid)
      prize.Amount = shared::AddAmounts(prize.Amount, ItemListExtensions::GetAmount(listedFor(paid), prize.Id));
    prize.Amount /= sharers;
  }
  return prizes;
}

}  // namespace

void Settlement::DrawStickerPacks(shared::Ticket& ticket) const {
  const auto collection = ledger.Open(ticket.Author)
                              .Load<shared::StickerCollectionProgress>(
                                  shared::StickerCollectionConstants::GetStickerCollectionProgressPath);
  if (!collection.CurrentSeasonProgress) return;
  const auto packs = DrawPacks(ledger.design, *collection.CurrentSeasonProgress, ticket.TicketData);
  if (packs.empty()) return;
  for (int place = 0; place < ticket.NumberOfPlayers; ++place) {
    auto& rewards = ticket.PotentialTicketRewards[std::to_string(place)];
    rewards.insert(rewards.end(), packs.begin(), packs.end());
  }
}

std::vector<Item> Settlement::Reward(const shared::Ticket& ticket, const shared::Match& match, float part) const {
  Player player = ledger.Open(ticket.Author);
  const int seat = match.GetPlayerIndex(ticket.Author);
  const int place = EntryOf(match.GameStatus.Places, seat);

  std::vector<Item> rewards = PrizesOf(ticket, match.GameStatus.Places, place);
  for (Item& item : rewards) item.Amount = shared::ScaleAmount(item.Amount, part);
  std::erase_if(rewards, [](const Item& item) { return item.Amount == 0; });
  const auto* table = ledger.design.FindTable(ticket.TicketData.TableGroupId, ticket.TicketData.TableId);
  if (table && skat::IsCentSkat(ticket)) {
    const std::string& coin = table->CentSkat.PointItem;
    const int balance = BalanceOfPoints(*table, ticket, match, player);
    // Here points decide the player's coins, not his place.
    std::erase_if(rewards, [&](const Item& item) { return item.Id == coin; });
    if (balance > 0) rewards.push_back({coin, balance});
    if (balance < 0) player.Pay({{coin, -balance}});
  }
  if (table && !table->LeaguePointItem.empty() && IsInLeague(ledger.store, ledger.design, player, ledger.Now())) {
    const int counted = ItemListExtensions::GetAmount(rewards, table->LeaguePointItem);
    const int points = shared::ScaleAmount(counted, table->LeaguePointFactor);
    if (points > 0) rewards.push_back({shared::ItemConstants::LeaguePoint, points});
  }

  player.UpdatePublic([&](shared::PublicProfile& profile) {
    CountRounds(profile.Statistics, match, ticket.Author, ticket.Ruleset);
    // A stake that comes back, whole or in part, isn't won.
    const int gain = ItemListExtensions::GetAmount(rewards, shared::ItemConstants::SC) -
                     ItemListExtensions::GetAmount(ticket.TicketPrice, shared::ItemConstants::SC);
    CountGame(profile.Statistics, ticket.Ruleset, place == 0, std::max(gain, 0));
  });
  if (table) {
    player.UpdatePrivate([&](shared::PrivateProfile& own) {
      own.TableValueHistory.push_back(table->TableValue);
      if (own.TableValueHistory.size() > TableValuesKept) own.TableValueHistory.erase(own.TableValueHistory.begin());
    });
  }
  player.Credit(rewards);
  const auto won = CountTournamentGame(ticket, match, place, EntryOf(match.GameStatus.Scores, seat));
  rewards.insert(rewards.end(), won.begin(), won.end());
  player.Count(DeedsOf(ticket, match, rewards));
  return rewards;
}

void Settlement::Abandon(const shared::Ticket& ticket, const shared::Match& match) const {
  CountAbandonedGame(ticket);
  CountTournamentGame(ticket, match, ticket.NumberOfPlayers - 1, std::nullopt);
  const auto* table = ledger.design.FindTable(ticket.TicketData.TableGroupId, ticket.TicketData.TableId);
  if (!table || !skat::IsCentSkat(ticket)) return;
  Player player = ledger.Open(ticket.Author);
  const int balance = BalanceOfPoints(*table, ticket, match, player);
  if (balance < 0) player.Pay({{table->CentSkat.PointItem, -balance}});
}

std::vector<Item> Settlement::CountTournamentGame(const shared::Ticket& ticket, const shared::Match& match, int place,
                                                  std::optional<int> score) const {
  const std::string id = shared::TicketDataHelper::GetTicketDataString(
      ticket.TicketData.Data, shared::TicketDataConstants::TournamentIdKey, "");
  std::vector<Item> won;
  if (id.empty()) return won;
  // The player may settle the match long after its end.
  const base::TimePoint end = match.Created + std::chrono::milliseconds{match.GameDurationMs};
  // A tournament that can't be read must not stop the settlement.
  Attempt(ledger.store, "Tournament " + id, [&] { won = tournaments.CountGame(ticket.Author, id, place, score, end); });
  return won;
}

void Settlement::CountAbandonedGame(const shared::Ticket& ticket) const {
  Player player = ledger.Open(ticket.Author);
  player.Count({EndOfWins(ticket)});
  player.UpdatePublic([&](shared::PublicProfile& profile) {
    auto& counters = profile.Statistics;
    Count(counters, Statistics::GamesStarted, Statistics::GetGamesStartedStatisticsKey(ticket.Ruleset));
    Count(counters, Statistics::GamesAbandoned, Statistics::GetGamesAbandonedStatisticsKey(ticket.Ruleset));
    counters[Statistics::CurrentWinStreak] = 0;
  });
}

}  // namespace service
