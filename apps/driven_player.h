#pragma once

#include <gtest/gtest.h>
#include <set>

#include "driven_app.h"
#include "engine/nodes/node.h"
#include "engine/test_stage.h"
#include "interfaces/tables.h"
#include "match/match_scene.h"

// A new player of a driven app. He looks once a second, and does everything with a finger.
class DrivenPlayer : public base::Owner {
 public:
  explicit DrivenPlayer(DrivenApp& drivenApp) : app(drivenApp) { app.Start(); }

  bool EnterLobby() { return app.EnterLobby(); }

  void SavePicture(const std::string& name) {
    if (takesPictures && pictures.insert(name).second) engine::SaveTestPicture(app.Screen(), "match_" + name);
  }

  // Off in long tests and in benchmarks.
  bool takesPictures = true;

  // The card's upper left corner, which no other card covers. None while the card is out of sight.
  std::optional<engine::Vec2> FindPlace(int card) const {
    const engine::Node* node = FindCard(app.app->GetStage().GetRoot(), fmt::format("({})", card));
    return node ? std::optional{node->ToWorld({-90, 120})} : std::nullopt;
  }

 protected:
  bool IsTimeToLook() {
    if (app.clock.UnscaledTime() < nextLook) return false;
    nextLook = app.clock.UnscaledTime() + 1;
    return true;
  }
  // The match may have brought a new level.
  void CloseCelebration() {
    if (app.Sees("LevelUpScreen")) app.Click("CloseButton");
  }
  void ClickIfSeen(const char* button) {
    if (!app.Sees(button)) return;
    SavePicture(button);
    app.Click(button);
  }
  void Tap(int card) {
    if (const auto place = FindPlace(card)) app.GetFinger().Tap(*place);
  }

  DrivenApp& app;

 private:
  static const engine::Node* FindCard(const engine::Node& node, const std::string& ending) {
    if (node.GetName().ends_with(ending)) return &node;
    for (const auto& child : node.GetChildren())
      if (const engine::Node* found = FindCard(*child, ending)) return found;
    return nullptr;
  }

  double nextLook = 0;
  std::set<std::string> pictures;
};

// Plays a match of two rounds, from the lobby and back to it. The robot's Act() makes the moves.
template <class Robot>
void PlayFromLobbyToLobby(DrivenApp& app, Robot& robot, const std::string& game, const std::string& ruleSet,
                          int players) {
  ASSERT_TRUE(robot.EnterLobby());
  robot.SavePicture(game + "_lobby");
  const std::string count = std::to_string(players);
  app.Get<interfaces::ITablesService>().PlayTableWithTicketData(
      {"FixedEntry_" + count, "table_1", {{"Ruleset", ruleSet}, {"NumberOfRounds", "2"}, {"NumberOfPlayers", count}}});
  EXPECT_TRUE(app.RunUntil([&] {
    robot.Act();
    return app.Sees("ToLobbyButton");
  }));
  robot.SavePicture(game + "_end_" + count);
  app.Wait(0.5);
  app.Click("ToLobbyButton");
  EXPECT_TRUE(app.RunUntil([&] { return !app.Get<match::MatchScene>().GetServices() && app.Sees("HomeScreen"); }));
}
