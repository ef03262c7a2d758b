#include <gtest/gtest.h>

#include "games/test_lobby.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/home/table_selection.h"

namespace games {
namespace {

using interfaces::UiCanvasList;

class HomeScreenTest : public LobbyTest {
 protected:
  void Open(int level, std::vector<shared::Item> items) {
    Start({.Level = level}, std::move(items));
    scene.GetUi().Open(Get<interfaces::UiCatalog>().HomeScreen, UiCanvasList::Screens);
    scene.Wait(1);
  }
  engine::PagedScroll& Pages() { return *scene.Find("Pages").Get<engine::PagedScroll>(); }
  void PressTable(int place) {
    auto items = Pages().GetNode().GetAllInChildren<meta_ui::HomeScreenTableItemView>();
    scene.finger.Tap(items.at(static_cast<std::size_t>(place))->GetNode());
    scene.Wait(0.1);
  }
};

TEST_F(HomeScreenTest, AnotherRuleSetStaysOnThePageAndPlaysItsOwnTables) {
  Open(20, {{"item_sc", 1'000'000}});
  EXPECT_EQ(Pages().GetCurrentPage(), 1);
  scene.Click("RuleSelectionButton");
  scene.Wait(0.5);
  scene.stage.SavePicture("rules");
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Wait(0.5);
  scene.Click("RuleSelectionButton");
  scene.Wait(0.5);
  scene.Click("PubRulesButton");
  scene.Wait(1);
  const auto& saved = backend.documents.contents[shared::UserPrefsConstants::GetUserPrefsDocumentPath(Root, User)];
  EXPECT_EQ(saved.at("SelectedRuleSetFixedEntry"), shared::DocumentValue("skat-kneipe")) << "a crash would forget it";
  EXPECT_EQ(Pages().GetCurrentPage(), 1);
  PressTable(3);
  ASSERT_EQ(matches.event.tickets.size(), 1u);
  const shared::TicketData& ticket = matches.event.tickets.front();
  EXPECT_EQ(ticket.TableGroupId, "FixedEntryKneipenSkat");
  EXPECT_EQ(ticket.TableId, "table_4");
  EXPECT_EQ(ticket.Data.at("Ruleset"), "skat-kneipe");
  EXPECT_EQ(ticket.Data.at("StartedFrom"), "homeScreen");
}

}  // namespace
}  // namespace games
