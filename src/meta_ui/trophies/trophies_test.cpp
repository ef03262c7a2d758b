#include "interfaces/ui_catalog.h"
#include "meta_ui/test_lobby.h"
#include "meta_ui/trophies/trophy_widgets.h"

namespace meta_ui {
namespace {

using interfaces::UiCanvasList;
using shared::TrophyCollectionProgress;

constexpr const char* Mine = "Default/v1/TrophyCollection/anna";

class TrophiesTest : public LobbyTest {
 protected:
  void StartWith(const TrophyCollectionProgress& trophies) {
    Start({.PlayerName = "Annika", .Level = 24}, {});
    const auto ready = Get<interfaces::ITrophyCollectionService>().StartService();
    Write(Mine, shared::ToDocument(trophies));
    ASSERT_TRUE(ready.IsDone());
  }
  std::string TextIn(const engine::Node& view, const char* part) {
    return view.FindBelow(part)->Get<engine::Text>()->GetText();
  }
  const TrophyCollectionProgress cups{{{"Autumn", 2, {3, 30}},
                                       {"Clubs", 0, {5, 80}},
                                       {"Winter", -1, {2, 5}},
                                       {"Spring", -1, {1, 20}},
                                       {"Hearts", 11, {4, 66}}}};
};

TEST_F(TrophiesTest, TheProfileShowsTheCupsOfItsPlayer) {
  StartWith(cups);
  backend.documents.contents["Default/v1/TrophyCollection/ben"] =
      shared::ToDocument(TrophyCollectionProgress{{{"Week", 0, {6, 10}}}});
  backend.documents.contents["Default/v1/PublicProfile/ben"] =
      shared::ToDocument(shared::PublicProfile{.PlayerName = "Ben", .Level = 9});
  for (const char* player : {User, "ben"}) {
    scene.GetUi().Open(Get<interfaces::UiCatalog>().PlayerProfilePopup, UiCanvasList::Popups,
                       interfaces::PlayerProfilePopupUiData{{}, player, false});
    scene.Wait(0.5);
    auto& answer = backend.documents.pendingRead.emplace();
    scene.Click("TrophiesTabButton");
    scene.Wait(0.5);
    if (player != std::string(User)) {
      EXPECT_TRUE(scene.stage.GetRoot().GetAllInChildren<TrophyCollectionTileView>().empty())
          << "they would be those of the player before";
    }
    answer.SetResult(backend.documents.Find("Default/v1/TrophyCollection/ben"));
    backend.documents.pendingRead.reset();
    scene.Wait(0.1);
    scene.stage.SavePicture(std::string("profile_trophies_") + player);
    const auto tiles = scene.stage.GetRoot().GetAllInChildren<TrophyCollectionTileView>();
    ASSERT_EQ(tiles.size(), 10u);
    std::string won;
    for (auto* tile : tiles)
      if (tile->GetNode().FindBelow("ContainerUnlocked")->IsActive())
        won += TextIn(tile->GetNode(), "TrophyNameText") + ' ' + TextIn(tile->GetNode(), "LevelText") + '|';
    EXPECT_EQ(won,
              player == std::string(User) ? "Herbstpokal 2|Winterpokal 1|Kreuzpokal 4|Herzpokal 3|" : "Wochenpokal 5|");
  }
  auto& refusal = backend.documents.pendingRead.emplace();
  Write(Mine, shared::ToDocument(TrophyCollectionProgress{}));
  refusal.SetError(std::make_exception_ptr(base::Error("offline")));
  scene.Wait(0.1);
  EXPECT_EQ(scene.stage.GetRoot().GetAllInChildren<TrophyCollectionTileView>().size(), 10u)
      << "a change of one's own cups takes nothing from those of others";
}

TEST_F(TrophiesTest, ACupThatGrowsIsCelebrated) {
  StartWith(cups);
  auto grown = cups;
  grown.Trophies[0].TrophyLevel = {4, 10};
  grown.Trophies[3].TrophyLevel = {2, 0};
  Write(Mine, shared::ToDocument(grown));
  const auto done = Get<interfaces::ITrophyCollectionService>().CheckPendingTrophyRankUps(true);
  for (const char* header : {"Pokal steigt auf!", "Pokal gewonnen!"}) {
    scene.Wait(3);
    scene.stage.SavePicture(header == std::string("Pokal gewonnen!") ? "trophy_won" : "trophy_rank_up");
    EXPECT_EQ(scene.Find("HeaderText").Get<engine::Text>()->GetText(), header);
    EXPECT_FALSE(done.IsDone());
    scene.Click("CloseButton");
  }
  scene.Wait(1);
  EXPECT_TRUE(done.IsDone());
}

TEST_F(TrophiesTest, ACupFillsLevelByLevel) {
  StartWith(cups);
  engine::Node& plate = Get<foundation::IViewLoader>().Build("tournament/CupPlate", scene.stage.GetRoot());
  auto& widget = *plate.Get<TrophyWidget>();
  const auto shown = [&] {
    return TextIn(plate, "LevelText") + ": " + TextIn(*plate.FindBelow("ProgressBarWidget"), "Text");
  };
  const auto* definition = Get<interfaces::ITrophyCollectionService>().GetTrophyDefinition("Autumn");
  widget.InitForAnimation(*definition, {2, 5}, {3, 10});
  EXPECT_EQ(shown(), "1: 5/25");
  EXPECT_FLOAT_EQ(widget.Play(), 2);
  scene.Wait(0.95);
  EXPECT_EQ(shown(), "1: 25/25");
  scene.Wait(1.2);
  EXPECT_EQ(shown(), "2: 10/50");
  const shared::TrophyProgress top{.TrophyLevel = {shared::TrophyCollectionExtensions::GetMaxLevel(*definition), 9999}};
  widget.Init(*definition, &top);
  EXPECT_EQ(shown(), "7: 1.600/1.600");
}

}  // namespace
}  // namespace meta_ui
