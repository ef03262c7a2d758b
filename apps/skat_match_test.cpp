// Plays whole matches of Skat in the app against the service's machine players.
#include <gtest/gtest.h>

#include "driven_player.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/skat_game.h"
#include "interfaces/tables.h"
#include "match/match_scene.h"

namespace {

using Messages = skat::SkatCoreGameMessages;
using skat::SimSkatPhase;

// Answers every question with yes, and plays the first card that is allowed.
class SkatPlayer final : public DrivenPlayer {
 public:
  explicit SkatPlayer(DrivenApp& drivenApp) : DrivenPlayer(drivenApp) {
    app.Get<foundation::IMessageBus>().Subscribe<Messages::GameModelUpdated>(
        *this, [this](const auto& update) { model = update.LocalModel; });
  }

  void Act() {
    if (!IsTimeToLook()) return;
    CloseCelebration();
    for (const char* button : {"ConfirmButton", "ContinueButton", "GameTypeClubsTabButton", "AnnounceButton"}) {
      ClickIfSeen(button);
    }
    if (!model || !model->IsLocalPlayersTurn()) return;
    phases.insert(model->Phase);
    if (model->Phase == SimSkatPhase::AnnouncingDiscardSkat) return PassSkatOn();
    if (model->Phase != SimSkatPhase::Play) return;
    SavePicture("play" + std::to_string(model->CardsOnHand.size()));
    if (const auto card = FindLegalCard()) Tap(*card);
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

  std::shared_ptr<const skat::SkatLocalModel> model;
};

TEST(SkatMatchTest, IsPlayedFromTheLobbyToTheLobby) {
  DrivenApp app{skat::SkatGame()};
  app.patience = std::chrono::seconds{240};
  SkatPlayer robot{app};
  ASSERT_TRUE(robot.EnterLobby());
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
