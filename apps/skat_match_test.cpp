// Plays whole matches of Skat in the app against the service's machine players.
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>

#include "backend/functions/meta_game_functions.h"
#include "driven_app.h"
#include "foundation/ui_presenter.h"
#include "games/skat/logic/install.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/skat_game.h"
#include "interfaces/fade_transition_service.h"
#include "interfaces/tables.h"
#include "match/gameplay/match_messages.h"
#include "match/gameplay/match_views.h"
#include "match/install.h"
#include "match/match_scene.h"
#include "rules/skat/helper.h"
#include "shell/widgets/buttons.h"

namespace {

using Messages = skat::SkatCoreGameMessages;
using skat::SimSkatPhase;

// Stand in for the screens of the table.
class TableScreen final : public foundation::UiPresenterWith<match::CoreGameScreenUiData> {
  void OnSetUiData() override { fadeTransitionService->StopTransition(); }
  bool BackButtonPressed() override { return true; }
  base::Inject<interfaces::IFadeTransitionService> fadeTransitionService;
  BOOST_DESCRIBE_CLASS(TableScreen, (), (), (), ())
};
template <class Data>
class ResultPopup : public foundation::UiPresenterWith<Data> {
 protected:
  void OnLoaded() override {
    ContinueButton->Clicked.Subscribe(*this, [this] { this->UiData->PressedContinueAction(); });
  }
  engine::Child<shell::GenericButton> ContinueButton;
};
class RoundResult final : public ResultPopup<skat::RoundResultPopupUiData> {
  BOOST_DESCRIBE_CLASS(RoundResult, (), (), (), (ContinueButton))
};
class FinalScore final : public ResultPopup<skat::FinalScorePopupUiData> {
  BOOST_DESCRIBE_CLASS(FinalScore, (), (), (), (ContinueButton))
};
class RamschStart final : public ResultPopup<skat::RamschStartPopupUiData> {
  BOOST_DESCRIBE_CLASS(RamschStart, (), (), (), (ContinueButton))
};
class MatchEnd final : public foundation::UiPresenterWith<match::MatchEndPopupUiData> {
  void OnLoaded() override {
    ToLobbyButton->Clicked.Subscribe(*this, [this] { UiData->PressedBackToLobbyAction(); });
  }
  engine::Child<shell::GenericButton> ToLobbyButton;
  BOOST_DESCRIBE_CLASS(MatchEnd, (), (), (), (ToLobbyButton))
};

games::Game SkatWithMatches() {
  games::Game game = skat::SkatGame();
  game.Install = [](base::Container& container, const std::filesystem::path& design) {
    skat::InstallSkat(container, design);
    match::InstallMatches(container, "Skat_", skat::InstallSkatMatch);
  };
  game.AddWidgets = [](engine::WidgetRegistry& registry) {
    skat::AddSkatWidgets(registry);
    registry.Add<TableScreen>("TableScreen");
    registry.Add<RoundResult>("RoundResult");
    registry.Add<FinalScore>("FinalScore");
    registry.Add<RamschStart>("RamschStart");
    registry.Add<MatchEnd>("MatchEnd");
  };
  return game;
}

void FillAssets(const std::filesystem::path& folder) {
  namespace fs = std::filesystem;
  fs::create_directories(folder);
  for (const auto& entry : fs::directory_iterator("assets")) {
    if (entry.path().filename() != "views") fs::create_symlink(fs::absolute(entry), folder / entry.path().filename());
  }
  fs::copy("assets/views", folder / "views", fs::copy_options::recursive);
  const auto write = [&](const char* view, const char* presenter, const char* button) {
    std::ofstream{folder / "views/skat" / view} << fmt::format(
        R"(<View presenter="{}"><Use view="kit/Felt"/><Use id="{}" view="kit/PrimaryButton" box="790 900 340 92"/></View>)",
        presenter, button);
  };
  write("CoreGameScreen.xml", "TableScreen", "Nothing");
  write("RoundResultPopup.xml", "RoundResult", "ContinueButton");
  write("FinalScorePopup.xml", "FinalScore", "ContinueButton");
  write("RamschStartPopup.xml", "RamschStart", "ContinueButton");
  write("MatchEndPopup.xml", "MatchEnd", "ToLobbyButton");
}

// Answers every question with yes, and plays the first card that is allowed.
class Robot final : public base::Owner {
 public:
  explicit Robot(DrivenApp& drivenApp) : app(drivenApp) {
    auto& bus = app.Get<foundation::IMessageBus>();
    bus.Subscribe<Messages::ShowAnnouncePopup>(*this, [this](const auto& show) {
      announce = [action = show.AnnouncePopupUiData.AnnounceAction] {
        action(skat::SimSkatAnnounceGameTypeAction::ClubsTrump, skat::SimSkatAnnounceMultiplierAction::Basic);
      };
    });
    bus.Subscribe<Messages::ShowDiscardSkatPopup>(
        *this, [this](const auto& show) { announce = show.DiscardSkatPopupUiData.DiscardAction; });
    bus.Subscribe<Messages::GameModelUpdated>(*this, [this](const auto& update) { model = update.LocalModel; });
    bus.Subscribe<Messages::PlayerActionSent>(*this, [this](const auto&) { ++actions; });
  }

  void Act() {
    for (const char* button : {"ConfirmButton", "ContinueButton"}) {
      if (app.Sees(button)) app.Click(button);
    }
    if (!model || !model->IsLocalPlayersTurn() || model->LegalActionsClientPrediction.empty()) return;
    phases.insert(model->Phase);
    if (announce) std::exchange(announce, nullptr)();
    if (model->Phase == SimSkatPhase::Play && decided != model->LastAppliedTimeStamp) {
      decided = model->LastAppliedTimeStamp;
      const int card = std::stoi(model->LegalActionsClientPrediction.begin()->first);
      if (skat::SimSkatHelper::IsCardAction(card))
        app.Get<foundation::IMessageBus>().Publish(Messages::PlayerMovedCardToLocation{.CardId = card});
    }
  }

  int actions = 0;
  std::set<SimSkatPhase> phases;

 private:
  DrivenApp& app;
  std::shared_ptr<const skat::SkatLocalModel> model;
  std::function<void()> announce;
  base::TimePoint decided = base::NoTime;
};

TEST(SkatMatchTest, IsPlayedFromTheLobbyToTheLobby) {
  DrivenApp app{SkatWithMatches()};
  app.patience = std::chrono::seconds{150};
  app.assetFolder = app.folder + "/assets";
  FillAssets(app.assetFolder);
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
  EXPECT_GT(robot.actions, 10);
  EXPECT_TRUE(robot.phases.contains(SimSkatPhase::Play));
  app.Wait(0.5);
  app.Click("ToLobbyButton");
  EXPECT_TRUE(app.RunUntil([&] { return !app.Get<match::MatchScene>().GetServices() && app.Sees("HomeScreen"); }));
}

}  // namespace
