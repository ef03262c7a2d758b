#include "meta/trophy_collection_service.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta/test_surroundings.h"

namespace meta {
namespace {

using interfaces::PendingTrophyRankUp;
using shared::TrophyCollectionProgress;

constexpr const char* Mine = "Default/v1/TrophyCollection/anna";

class TrophyCollectionTest : public PlayerTest {
 protected:
  TrophyCollectionTest() {
    std::ofstream(viewFolder / "TournamentTrophyRankUpPopup.xml") << "<View/>";
    flags.Values[backend::BaseFeatureFlags::TournamentsEnabled] = true;
    container.Single<TrophyCollectionService, interfaces::ITrophyCollectionService>();
  }
  interfaces::ITrophyCollectionService& Service() { return container.Get<interfaces::ITrophyCollectionService>(); }

  // The cups with their levels.
  static TrophyCollectionProgress Cups(std::initializer_list<std::pair<std::string, int>> levels) {
    TrophyCollectionProgress collection;
    for (const auto& [id, level] : levels) collection.Trophies.push_back({.TrophyId = id, .TrophyLevel = {level, 0}});
    return collection;
  }
  std::vector<PendingTrophyRankUp> Shown() {
    std::vector<PendingTrophyRankUp> shown;
    for (auto& data : views.data)
      shown.push_back(data.As<interfaces::TournamentTrophyRankUpPopupUiData>()->PendingVipRankUp);
    return shown;
  }
  void ClosePopup() {
    views.UiClosed.Raise(container.Get<interfaces::UiCatalog>().TournamentTrophyRankUpPopup,
                         interfaces::UiCanvasList::ForegroundScreens);
  }
};

TEST_F(TrophyCollectionTest, CelebratesWhatTheLastChangeBrought) {
  Start();
  const auto ready = Service().StartService();
  Deliver(Mine, Cups({{"Spring", 3}, {"Week", 2}}));
  ASSERT_TRUE(ready.IsDone());
  EXPECT_TRUE(Service().CheckPendingTrophyRankUps(true).IsDone()) << "what was there at the start is old";

  Deliver(Mine, Cups({{"Spring", 5}, {"Week", 2}, {"Autumn", 1}, {"Winter", 2}}));
  const auto first = Service().CheckPendingTrophyRankUps(true);
  const auto second = Service().CheckPendingTrophyRankUps(false);
  EXPECT_EQ(Shown(), (std::vector<PendingTrophyRankUp>{{"Spring", 3, 5}}));
  Deliver(Mine, Cups({{"Spring", 5}, {"Week", 3}}));
  ClosePopup();
  EXPECT_FALSE(first.IsDone());
  ClosePopup();
  EXPECT_TRUE(first.IsDone());
  EXPECT_FALSE(second.IsDone());
  ClosePopup();
  EXPECT_TRUE(second.IsDone());
  EXPECT_EQ(Shown(), (std::vector<PendingTrophyRankUp>{{"Spring", 3, 5}, {"Winter", 1, 2}, {"Week", 2, 3}}));
}

TEST_F(TrophyCollectionTest, KnowsTheCupsOfEverybody) {
  Start();
  const auto ready = Service().StartService();
  documents.contents[Mine] = {{"Trophies", "none"}};
  documents.Deliver(Mine);
  EXPECT_TRUE(ready.IsDone()) << "cups that can't be read lock nobody out";
  Deliver(Mine, Cups({{"Spring", 2}}));
  EXPECT_EQ(Service().GetTrophyCollectionProgressForUser("anna").Result(), Cups({{"Spring", 2}}));
  documents.contents["Default/v1/TrophyCollection/ben"] = shared::ToDocument(Cups({{"Week", 4}}));
  EXPECT_EQ(Service().GetTrophyCollectionProgressForUser("ben").Result(), Cups({{"Week", 4}}));
  EXPECT_EQ(Service().GetTrophyCollectionProgressForUser("cem").Result(), std::nullopt);
  EXPECT_EQ(Service().GetMyTrophyProgress("Week"), nullptr);
  EXPECT_NE(Service().GetTrophyDefinition("Week"), nullptr);
  EXPECT_EQ(Service().GetTrophyDefinition("Unknown"), nullptr);
  EXPECT_EQ(Service().GetTrophyDefinitionsByCollectionId("tournaments").size(), 10u);
}

}  // namespace
}  // namespace meta
