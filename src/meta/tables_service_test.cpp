#include "meta/tables_service.h"

#include "interfaces/blimp_messages.h"
#include "meta/test_surroundings.h"
#include "statechart/fsm_domain.h"

namespace meta {
namespace {

using shared::TableDefinition;
using shared::TicketData;

class TwoRuleSets final : public interfaces::IRuleSetService {
 public:
  std::string GetCurrentRuleSet(const std::string&, const std::string& defaultValue) const override {
    return defaultValue;
  }
  void SetRuleSet(const std::string&, const std::string&) override {}
  int GetDefaultPlayerCount(const std::string&) const override { return 3; }
  int GetCurrentPlayerCount(const std::string&) const override { return 4; }
  int GetCurrentPlayerCount(const std::string&, int) const override { return 4; }
  void SetPlayerCount(const std::string&, int) override {}
  std::string GetDefaultRuleSetForTableGroupCategory(const std::string&) const override { return "Usual"; }
  std::string GetDefaultDeckForRuleSetByMarket(const std::string&, const std::string&) const override { return ""; }
  std::vector<std::string> GetAvailableDecksForRulesByMarket(const std::string&, const std::string&) const override {
    return {};
  }
  std::string GetRulesetByFeatureFlag() const override { return ""; }
  std::optional<std::string> TryGetRulesetOption(const std::string&) const override { return {}; }
};

// Groups for three and for four players with the same tables.
class TwoGroups final : public ATableGroupProvider {
 public:
  TwoGroups() {
    for (auto* group : {&forThree, &forFour}) {
      group->TableGroupCategoryId = "FixedEntry";
      group->GroupTicketData = {{"byGroup", "group"}, {"byTable", "group"}, {"byCaller", "group"}, {"byFlag", "group"}};
      group->Tables = {{.TableId = "1", .UnlockLevel = 5, .TableValue = 1500},
                       {.TableId = "2",
                        .TableTicketData = {{"byTable", "table"}, {"byCaller", "table"}},
                        .UnlockLevel = 1,
                        .EntryCost = {{"item_sc", 100}, {"item_hc", 1}},
                        .TableValue = 999}};
    }
    forThree.TableGroupId = "Three";
    forFour.TableGroupId = "Four";
  }
  using ATableGroupProvider::GetTableGroupIdByCategoryId;
  std::vector<const shared::ITableGroupDefinition*> GetAllTableGroupDefinitions() const override {
    return {&forThree, &forFour};
  }
  std::string GetDefaultTableGroupCategoryId() const override { return "FixedEntry"; }
  std::string GetTableGroupIdByCategoryId(const std::string&, int playerCount) const override {
    return playerCount == 4 ? "Four" : "Three";
  }
  std::map<std::string, std::string> GetFeatureFlagsForTicketData() const override { return {{"byFlag", "flag"}}; }

  shared::TableGroupDefinition<TableDefinition> forThree;
  shared::TableGroupDefinition<TableDefinition> forFour;
};

class Purse final : public interfaces::IInventoryService {
 public:
  base::Task<> InventoryStartListen() override { return base::Task<>::Done(); }
  const std::vector<shared::Item>& Inventory() const override { return items; }
  void ShowOutOfCurrencyPopup(const shared::Item& missingItem) override { missing.push_back(missingItem.Id); }
  std::vector<shared::Item> items;
  std::vector<std::string> missing;
};

// Keeps the tickets that matches were started with.
class StartedMatches final : public interfaces::IMainState, public base::Owner {
 public:
  StartedMatches() {
    chart = domain.CreateFsm([this](const statechart::FsmCreateArgs& args) { SetupStateChart(args); });
    chart->Start();
  }
  void SetupStateChart(const statechart::FsmCreateArgs& args) override {
    auto& lobby = args.Editor.State("lobby");
    args.Editor.Initial().Transition().Target(lobby);
    lobby.Event(start).Effect(
        [this](const statechart::FsmArgs& event) { tickets.push_back(event.Data<TicketData>()); });
  }
  statechart::IFsmEvent& StartCoreGameEvent() const override { return start; }
  statechart::IFsmEvent& SwitchToMetaGameEvent() const override { return start; }
  std::vector<TicketData> tickets;

 private:
  statechart::FsmDomain domain;
  statechart::IFsmEvent& start = domain.CreateEvent("start");
  std::shared_ptr<statechart::IFsm> chart;
};

class TablesTest : public PlayerTest {
 protected:
  TablesTest() {
    container.Single<TwoRuleSets, interfaces::IRuleSetService>();
    container.Single<TwoGroups, interfaces::ITableGroupProvider>();
    container.Instance<Purse, interfaces::IInventoryService>(purse);
    container.Single<StartedMatches, interfaces::IMainState>();
    container.Single<TablesService>();
    Start();
    Bus().Subscribe<interfaces::BlimpMessages::Show>(*this,
                                                     [this](const auto& notice) { notices.push_back(notice.Text); });
  }
  void Be(int level, std::vector<shared::Item> items) {
    Deliver(shared::PublicProfile{.Level = level});
    purse.items = std::move(items);
  }
  void Play(const char* table, std::map<std::string, std::string> data = {}) {
    container.Get<TablesService>().PlayTableWithTicketData(TicketData{"Three", table, std::move(data)});
    Step(0);
  }
  std::size_t Matches() { return container.Get<StartedMatches>().tickets.size(); }
  Purse purse;
  std::vector<std::string> notices;
};

TEST_F(TablesTest, LetsThoseSitWhoMayAndCan) {
  Be(4, {});
  Play("1");
  EXPECT_EQ(notices, std::vector<std::string>{"Generic.PlayerLevelUnlock 5"});
  EXPECT_EQ(Matches(), 0u);
  Be(5, {});
  Play("1");
  EXPECT_EQ(Matches(), 1u) << "a table without a fee is open to all";
  Be(5, {{"item_sc", 100}});
  Play("2");
  EXPECT_EQ(purse.missing, std::vector<std::string>{"item_hc"}) << "what is short";
  Be(5, {{"item_tt_FixedEntry_2", 0}});
  Play("2");
  EXPECT_EQ(Matches(), 2u) << "with a ticket of any amount";
  EXPECT_THROW(Play("9"), base::Error);
  EXPECT_EQ(Matches(), 2u);
}

TEST_F(TablesTest, TheStrongestWordStandsOnTheTicket) {
  Be(5, {{"item_sc", 100}, {"item_hc", 1}});
  Play("2", {{"byCaller", "caller"}, {"byFlag", "caller"}});
  ASSERT_EQ(Matches(), 1u);
  const std::map<std::string, std::string> expected{
      {"byGroup", "group"}, {"byTable", "table"}, {"byCaller", "caller"}, {"byFlag", "flag"}};
  EXPECT_EQ(container.Get<StartedMatches>().tickets[0].Data, expected);
}

TEST_F(TablesTest, GoesToTheGroupForTheChosenNumberOfPlayers) {
  Be(5, {});
  const auto& shown = container.Get<TwoGroups>().forThree;
  container.Get<TablesService>().PlayTable(shown, shown.Tables[0], "homeScreen");
  ASSERT_EQ(Matches(), 1u);
  const TicketData& ticket = container.Get<StartedMatches>().tickets[0];
  EXPECT_EQ(ticket.TableGroupId, "Four");
  EXPECT_EQ(ticket.Data.at("Ruleset"), "Usual");
  EXPECT_EQ(ticket.Data.at("NumberOfPlayers"), "4");
  EXPECT_EQ(ticket.Data.at("StartedFrom"), "homeScreen");
}

TEST_F(TablesTest, TicketsAreWorthTheStakeOfTheirTable) {
  for (const auto& [item, value] : {std::pair{"item_tt_FixedEntry_1", "999"},
                                    {"item_tt_FixedEntry_2", "TableTickets.EntryValue 1.5"},
                                    {"item_tt_FixedEntry_9", ""},
                                    {"item_tt_", ""},
                                    {"item_sc", ""}}) {
    EXPECT_EQ(container.Get<TablesService>().GetTableTicketValue({item, 1}), value) << item;
  }
}

}  // namespace
}  // namespace meta
