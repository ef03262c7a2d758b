// Lets the machines sleep for a night at all moments of a match: the app's and the service's, or only the service's.
#include <gtest/gtest.h>

#include "match/connection/match_model.h"
#include "maumau_player.h"
#include "romme_player.h"
#include "rules/maumau/rule_set.h"
#include "skat_player.h"
#include "tarot_player.h"

namespace {

enum class Pause { AppWakesFirst, ServiceWakesFirst, ServiceAlone };

void Make(Pause pause, DrivenApp& app) {
  constexpr std::chrono::hours Night{9};
  if (pause == Pause::ServiceAlone) app.timeLostByService = app.timeLostByService.load() + Night;
  app.clock.Step(Night);
  if (pause == Pause::ServiceWakesFirst) app.service->DoWhatIsDue();
  app.RunFrame();
}

template <class Player>
void SleepThroughMatch(games::Game game, const shared::TicketData& table) {
  DrivenApp app{std::move(game)};
  Player player{app};
  player.takesPictures = false;
  ASSERT_TRUE(player.EnterLobby());
  app.Get<interfaces::ITablesService>().PlayTableWithTicketData(table);
  const auto isOver = [&app] {
    const auto* services = app.Get<match::MatchScene>().GetServices();
    return services && services->Get<match::MatchModel>().Match.GameStatus.GameOver;
  };
  std::string trouble;
  const auto isInTrouble = [&] {
    for (const char* view : {"ReconnectTimeoutContainer", "IamBackButton", "CoreGameKickedOutPopup", "AlertPopup"})
      if (app.Sees(view)) trouble = view;
    return !trouble.empty();
  };
  int nights = 0;
  for (; !isOver(); ++nights) {
    ASSERT_LT(nights, 300);
    const double bedtime = app.clock.UnscaledTime() + 7;
    ASSERT_TRUE(app.RunUntil([&] {
      player.Act();
      return isOver() || isInTrouble() || app.clock.UnscaledTime() > bedtime;
    }));
    ASSERT_EQ(trouble, "") << "after " << nights << " nights";
    Make(static_cast<Pause>(nights % 3), app);
  }
  EXPECT_GT(nights, 3);
}

shared::TicketData OneRoundOf(const char* ruleSet) {
  return {"FixedEntry_3", "table_1", {{"Ruleset", ruleSet}, {"NumberOfRounds", "1"}, {"NumberOfPlayers", "3"}}};
}

TEST(SleptMatchTest, OfSkatGoesOn) {
  SleepThroughMatch<SkatPlayer>(skat::SkatGame(), SkatPlayer::Table());
}

TEST(SleptMatchTest, OfMauMauGoesOn) {
  SleepThroughMatch<MauMauPlayer>(maumau::MauMauGame(), OneRoundOf(maumau::MauMauRuleSet::German32));
}

TEST(SleptMatchTest, OfRommeGoesOn) {
  SleepThroughMatch<RommePlayer>(romme::RommeGame(), OneRoundOf("romme-classic"));
}

TEST(SleptMatchTest, OfTarotGoesOn) {
  shared::TicketData table = OneRoundOf("tarot-classic");
  table.Data["NumberOfRounds"] = "4";
  SleepThroughMatch<TarotPlayer>(tarot::TarotGame(), table);
}

}  // namespace
