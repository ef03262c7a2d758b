#include "service/hub/match_deeds.h"

#include "base/collections.h"
#include "rules/skat/player_statistics.h"
#include "service/hub/match_host.h"
#include "shared/design/item_list.h"

namespace service {
namespace {

using Keys = shared::MissionTypeParameters;
using Statistics = skat::SkatPlayerStatistics;
using Types = shared::MissionTypes;

Deed DeedAt(const shared::Ticket& ticket, const char* type) {
  const auto& table = ticket.TicketData;
  const std::string accounting =
      shared::TicketDataHelper::GetTicketDataString(table.Data, shared::TicketDataConstants::AccountingModeKey, "");
  return {.type = type,
          .facts = {{Keys::rule_set, ticket.Ruleset},
                    {Keys::accounting_mode, accounting},
                    {Keys::player_count, std::to_string(ticket.NumberOfPlayers)},
                    {Keys::table_group_id, table.TableGroupId},
                    {Keys::table_id, table.TableId}},
          .amounts = {{Keys::entry_item_sc,
                       shared::ItemListExtensions::GetAmount(ticket.OriginalEntryCost, shared::ItemConstants::SC)}}};
}

// `details` are those of one round, `score` is what the player got for it.
void AddRound(std::vector<Deed>& deeds, const shared::Ticket& ticket, const RoundDetails& details, std::size_t seat,
              int score) {
  const auto listed = details.find(std::to_string(seat));
  const auto counters = listed == details.end() ? std::vector<std::string>{} : listed->second;
  const auto has = [&](const char* counter) { return base::Contains(counters, counter); };
  const auto add = [&](const char* type, int amount) {
    deeds.push_back(DeedAt(ticket, type));
    deeds.back().amounts[Keys::amount] = amount;
  };
  if (has(shared::BasePlayerStatistics::RoundsWon)) add(Types::win_with_points, score);
  if (has(Statistics::SoloPlayerGamesWon)) {
    if (has(Statistics::GrandAnnounced)) add(Types::win_with_grand, score);
    if (has(Statistics::NullAnnounced)) add(Types::win_with_null, score);
    if (has(Statistics::HandAnnounced)) add(Types::win_with_hand, score);
  }
  const auto tricks = details.find(TricksOfRound);
  if (tricks != details.end()) add(Types::tricks_per_round, std::stoi(tricks->second.at(seat)));
}

}  // namespace

std::vector<Deed> DeedsOf(const shared::Ticket& ticket, const shared::Match& match,
                          const std::vector<shared::Item>& rewards) {
  const auto seat = static_cast<std::size_t>(match.GetPlayerIndex(ticket.Author));
  const auto& status = match.GameStatus;
  std::vector<Deed> deeds{DeedAt(ticket, Types::finish_game)};
  if (seat < status.Places.size() && status.Places[seat] == 0) {
    deeds.push_back(DeedAt(ticket, Types::win_game));
    deeds.push_back(DeedAt(ticket, Types::win_streak));
  } else {
    deeds.push_back(EndOfWins(ticket));
  }
  for (std::size_t round = 0; round < status.RoundDetails.size(); ++round)
    AddRound(deeds, ticket, status.RoundDetails[round], seat, status.RoundScores.at(round).Scores.at(seat));
  for (const shared::Item& item : rewards) {
    Deed deed = DeedAt(ticket, Types::game_reward_item);
    deed.count = item.Amount;
    deed.facts[Keys::item_id] = item.Id;
    deeds.push_back(std::move(deed));
  }
  return deeds;
}

Deed EndOfWins(const shared::Ticket& ticket) {
  Deed deed = DeedAt(ticket, Types::win_streak);
  deed.isFailure = true;
  return deed;
}

}  // namespace service
