// Plays whole matches of Skat in the app against the service's machine players.
#include <gtest/gtest.h>
#include <set>

#include "backend/functions/meta_game_functions.h"
#include "driven_app.h"
#include "engine/nodes/node.h"
#include "engine/test_stage.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/skat_game.h"
#include "interfaces/tables.h"
#include "match/match_scene.h"

namespace {

using Messages = skat::SkatCoreGameMessages;
using skat::SimSkatPhase;

// Looks once a second, answers every question with yes, and plays the first card that is allowed. All with a finger.
class Robot final : public base::Owner {
 public:
  explicit Robot(DrivenApp& drivenApp) : app(drivenApp) {
    app.Get<foundation::IMessageBus>().Subscribe<Messages::GameModelUpdated>(
        *this, [this](const auto& update) { model = update.LocalModel; });
  }

  void Act() {
    if (app.clock.UnscaledTime() < nextLook) return;
    nextLook = app.clock.UnscaledTime() + 1;
    for (const char* button : {"ConfirmButton", "ContinueButton", "GameTypeClubsTabButton", "AnnounceButton"}) {
      if (!app.Sees(button)) continue;
      SavePicture(button);
      app.Click(button);
    }
    if (!model || !model->IsLocalPlayersTurn()) return;
    phases.insert(model->Phase);
    if (model->Phase == SimSkatPhase::AnnouncingDiscardSkat) return PassSkatOn();
    if (model->Phase != SimSkatPhase::Play) return;
    SavePicture("play" + std::to_string(model->CardsOnHand.size()));
    if (const auto card = FindLegalCard()) Tap(*card);
  }
  void SavePicture(const std::string& name) {
    if (pictures.insert(name).second) engine::SaveTestPicture(app.Screen(), "match_" + name);
  }

  std::set<SimSkatPhase> phases;

 private:
  bool IsLegal(int card) const { return model->LegalActionsClientPrediction.contains(std::to_string(card)); }
  std::optional<int> FindLegalCard() const {
    for (const auto card : model->CardsOnHand) {
      const int id = static_cast<int>(card);
      const auto& skat = model->SkatPreviewCards;
      if (IsLegal(id) && std::find(skat.begin(), skat.end(), id) == skat.end()) return id;
    }
    return std::nullopt;
  }
  // In Ramsch no jacks may be passed on.
  void PassSkatOn() {
    for (const int card : model->SkatPreviewCards)
      if (!IsLegal(card)) return Tap(card);
    if (model->SkatPreviewCards.size() == skat::NumCardsInSkat) {
      if (app.Sees("DiscardButton")) app.Click("DiscardButton");
    } else if (const auto card = FindLegalCard()) {
      Tap(*card);
    }
  }
  // On its upper left corner, which no other card covers.
  void Tap(int card) {
    if (const engine::Node* node = FindCard(app.app->GetStage().GetRoot(), fmt::format("({})", card)))
      app.GetFinger().Tap(node->ToWorld({-90, 120}));
  }
  static const engine::Node* FindCard(const engine::Node& node, const std::string& ending) {
    if (node.GetName().ends_with(ending)) return &node;
    for (const auto& child : node.GetChildren())
      if (const engine::Node* found = FindCard(*child, ending)) return found;
    return nullptr;
  }

  DrivenApp& app;
  std::shared_ptr<const skat::SkatLocalModel> model;
  double nextLook = 0;
  std::set<std::string> pictures;
};

TEST(SkatMatchTest, IsPlayedFromTheLobbyToTheLobby) {
  DrivenApp app{skat::SkatGame()};
  app.patience = std::chrono::seconds{240};
  app.Start();
  ASSERT_TRUE(app.WaitFor("GuestButton"));
  app.Wait(0.5);
  app.Click("GuestButton");
  ASSERT_TRUE(app.WaitFor("HomeScreen"));
  const auto gift = app.Get<backend::MetaGameFunctions>().BuyPack("pack_welcome_gift", "", "");
  ASSERT_TRUE(app.RunUntil([&] { return gift.IsDone(); }));
  app.Wait(1);

  Robot robot{app};
  app.Get<interfaces::ITablesService>().PlayTableWithTicketData(
      {"FixedEntryKneipenSkat", "table_1", {{"NumberOfRounds", "2"}, {"NumberOfPlayers", "3"}}});
  EXPECT_TRUE(app.RunUntil([&] {
    robot.Act();
    return app.Sees("ToLobbyButton");
  }));
  EXPECT_TRUE(robot.phases.contains(SimSkatPhase::Play));
  robot.SavePicture("end");
  app.Wait(0.5);
  app.Click("ToLobbyButton");
  EXPECT_TRUE(app.RunUntil([&] { return !app.Get<match::MatchScene>().GetServices() && app.Sees("HomeScreen"); }));
}

}  // namespace
