// Closes the app, or reconnects, while a match asks the player something.
#include <gtest/gtest.h>

#include "games/tarot/tarot_game.h"
#include "match/connection/match_connection.h"
#include "maumau_player.h"
#include "romme_player.h"
#include "rules/maumau/rule_set.h"
#include "skat_player.h"

namespace {

// Only looks on: the service plays for him.
class TarotPlayer final : public DrivenPlayer {
 public:
  using DrivenPlayer::DrivenPlayer;
  void Act() {}
};

// Presses "Neu verbinden" (reconnect), which restarts the app, and waits for its first question.
void Reconnect(DrivenApp& app, const std::string& firstQuestion) {
  app.Get<match::MatchScene>().GetServices()->Get<match::MatchConnection>().ShowConnectionPopup();
  ASSERT_TRUE(app.WaitFor("ReloadButton"));
  app.Wait(0.5);
  app.Click("ReloadButton");
  ASSERT_TRUE(app.RunUntil([&] { return !app.Sees("CoreGameScreen"); }));
  EXPECT_TRUE(app.WaitFor(firstQuestion));
}

template <class Player>
void BreakOffAt(const std::string& question, games::Game game, const shared::TicketData& table) {
  DrivenApp app{std::move(game)};
  std::optional<Player> player{std::in_place, app};
  const auto playUntilAsked = [&] {
    return app.RunUntil([&] {
      if (app.Sees(question)) return true;
      player->Act();
      return false;
    });
  };
  ASSERT_TRUE(player->EnterLobby());
  app.Get<interfaces::ITablesService>().PlayTableWithTicketData(table);
  ASSERT_TRUE(playUntilAsked());
  // The app is closed, and opened again.
  player.reset();
  player.emplace(app);
  ASSERT_TRUE(app.WaitFor("ConfirmButton"));
  app.Wait(0.5);
  app.Click("ConfirmButton");
  ASSERT_TRUE(playUntilAsked());
  Reconnect(app, "ConfirmButton");
}

shared::TicketData ThreeRoundsOf(const char* ruleSet) {
  return {"FixedEntry_3", "table_1", {{"Ruleset", ruleSet}, {"NumberOfRounds", "3"}, {"NumberOfPlayers", "3"}}};
}

TEST(BrokenOffMatchTest, ClosesTheResultOfARoundOfSkat) {
  shared::TicketData table = SkatPlayer::Table();
  table.Data["NumberOfRounds"] = "3";
  BreakOffAt<SkatPlayer>("RoundResultPopup", skat::SkatGame(), table);
}

TEST(BrokenOffMatchTest, ClosesTheResultOfARoundOfMauMau) {
  BreakOffAt<MauMauPlayer>("RoundResultPopup", maumau::MauMauGame(), ThreeRoundsOf(maumau::MauMauRuleSet::German32));
}

TEST(BrokenOffMatchTest, ClosesTheResultOfARoundOfRomme) {
  BreakOffAt<RommePlayer>("RoundResultPopup", romme::RommeGame(), ThreeRoundsOf("romme-classic"));
}

TEST(BrokenOffMatchTest, ClosesTheBidsOfTarot) {
  BreakOffAt<TarotPlayer>("BiddingPopup", tarot::TarotGame(), ThreeRoundsOf("tarot-classic"));
}

TEST(BrokenOffMatchTest, ClosesTheFirstRules) {
  DrivenApp app{maumau::MauMauGame(), true};
  MauMauPlayer player{app};
  for (const char* button : {"GuestButton", "GermanySimplifiedFourColorButton"}) {
    ASSERT_TRUE(app.WaitFor(button));
    app.Wait(0.5);
    app.Click(button);
  }
  ASSERT_TRUE(app.WaitFor("CoreGameRulesOnboardingPopup"));
  app.Wait(0.5);
  app.Click("ContinueButton");
  ASSERT_TRUE(app.WaitFor("GameRulesPopup"));
  Reconnect(app, "CoreGameRulesOnboardingPopup");
}

}  // namespace
