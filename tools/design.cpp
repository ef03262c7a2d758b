// Prints the levels, tables and packs of a game, or the errors in its design data:
//   design skat [DESIGN_FOLDER]

#include <cstdio>
#include <fmt/format.h>

#include "base/error.h"
#include "shared/config/design_check.h"
#include "shared/config/shared_config.h"
#include "shared/design/amounts.h"
#include "shared/design/item_list.h"
#include "shared/domains/matchmaking.h"

namespace {

using Items = std::vector<shared::Item>;

// By its short id or its name.
shared::GameId FindGame(const std::string& text) {
  const auto named = base::ValueOf<shared::GameId>(text);
  return named ? *named : shared::ParseGameId(text);
}

// "675 sc, 10 xp"
std::string TextOf(const Items& items) {
  constexpr std::string_view prefix = "item_";
  std::string text;
  for (const auto& [id, amount] : items) {
    const std::string_view name = id.starts_with(prefix) ? std::string_view(id).substr(prefix.size()) : id;
    text += fmt::format("{}{} {}", text.empty() ? "" : ", ", amount, name);
  }
  return text.empty() ? "-" : text;
}

int ChipsIn(const Items& items) {
  return shared::ItemListExtensions::GetAmount(items, shared::ItemConstants::SC);
}

void PrintLevels(const shared::SharedConfig& config) {
  fmt::print("{:>5}  {:>10}  {:>12}  {}\n", "level", "xp to next", "xp till here", "reward for reaching it");
  int total = 0;
  for (std::size_t index = 0; index < config.Levels->size(); ++index) {
    const auto& [xpToNextLevel, rewards] = config.Levels->at(index);
    const bool isLast = index + 1 == config.Levels->size();
    fmt::print("{:>5}  {:>10}  {:>12}  {}\n", index + 1, isLast ? "-" : std::to_string(xpToNextLevel), total,
               TextOf(rewards));
    total = shared::AddAmounts(total, xpToNextLevel);
  }
}

// Which part of the players' stakes comes back to them.
std::string PaidBack(const shared::TableDefinition& table, int players) {
  const double stakes = static_cast<double>(ChipsIn(table.EntryCost)) * players;
  if (stakes == 0) return "-";
  double rewards = 0;
  for (const Items& place : table.Rewards) rewards += ChipsIn(place);
  return fmt::format("{:.0f} %", 100 * rewards / stakes);
}

void PrintTables(const auto& groups) {
  constexpr const char* row = "{:<22} {:<8} {:>10} {:>10}  {:>9}  {}\n";
  fmt::print("\n");
  fmt::print(row, "group", "table", "from level", "entry", "paid back", "rewards by place");
  for (const auto& group : groups) {
    const int players = shared::TicketDataHelper::GetTicketDataInt(group.GroupTicketData,
                                                                   shared::TicketDataConstants::NumberOfPlayersKey, 0);
    for (const auto& table : group.Tables) {
      std::string rewards;
      for (const Items& place : table.Rewards) rewards += (rewards.empty() ? "" : " | ") + TextOf(place);
      fmt::print(row, group.TableGroupId, table.TableId, table.UnlockLevel, ChipsIn(table.EntryCost),
                 PaidBack(table, players), rewards);
    }
  }
}

std::string PriceOf(const shared::PackDefinition& pack, const shared::SharedConfig& config) {
  if (!pack.DebitRealMoneyPack.empty())
    return shared::PriceUtil::ProductIdToPrice(pack.DebitRealMoneyPack, shared::Store::Google, *config.ShopPrice,
                                               shared::Money::Eur)
        .ToString();
  if (!pack.DebitItems.empty()) return TextOf(pack.DebitItems);
  return pack.DebitVideoId.empty() ? "free" : "a video";
}

void PrintPacks(const shared::SharedConfig& config) {
  constexpr const char* row = "{:<36} {:>24} {:>6}  {}\n";
  fmt::print("\n");
  fmt::print(row, "pack", "price", "bonus", "contents");
  for (const shared::PackDefinition& pack : *config.Packs) {
    std::string contents = TextOf(pack.CreditItems);
    if (!pack.CreditDropTable.empty()) contents += fmt::format(", and one of {}", pack.CreditDropTable);
    fmt::print(row, pack.Id, PriceOf(pack, config),
               pack.Discount > 0 ? fmt::format("{:.0f} %", 100 * pack.Discount) : "-", contents);
  }
}

void Print(const shared::DesignFolder& folder) {
  shared::CheckDesign(folder);
  const shared::SharedConfig config{folder};
  PrintLevels(config);
  switch (folder.Game()) {
    case shared::GameId::MauMau:
      PrintTables(config.MauMauTableGroups());
      break;
    case shared::GameId::Romme:
      PrintTables(config.RommeTableGroups());
      break;
    case shared::GameId::Tarot:
      PrintTables(config.TarotTableGroups());
      break;
    default:
      PrintTables(config.SkatTableGroups());
  }
  PrintPacks(config);
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2 && count != 3) {
    fmt::print(stderr, "Usage: design GAME [DESIGN_FOLDER], such as: design skat\n");
    return 2;
  }
  try {
    Print({count == 3 ? arguments[2] : "assets/design", FindGame(arguments[1])});
    return 0;
  } catch (const base::Error& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
