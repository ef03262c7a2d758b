// Sets the clock of app and service wrong and right again: in the lobby, during the search, and all through a match.
#include <gtest/gtest.h>

#include "match/connection/match_connection.h"
#include "maumau_player.h"
#include "romme_player.h"
#include "rules/maumau/rule_set.h"
#include "skat_player.h"
#include "tarot_player.h"

namespace {

using namespace std::chrono_literals;

template <class Player>
void PlayWithWrongClock(games::Game game, const shared::TicketData& table) {
  DrivenApp app{std::move(game)};
  app.clock.SetAhead(40s);
  Player player{app};
  player.takesPictures = false;
  ASSERT_TRUE(player.EnterLobby());
  app.clock.SetAhead({});
  app.Get<interfaces::ITablesService>().PlayTableWithTicketData(table);
  ASSERT_TRUE(app.WaitFor("MatchmakingPopup"));
  app.clock.SetAhead(-5s);
  ASSERT_TRUE(app.RunUntil([&] { return app.Get<match::MatchScene>().GetServices() != nullptr; }));

  std::string trouble;
  struct Listener final : base::Owner {
  } listener;
  const auto& services = *app.Get<match::MatchScene>().GetServices();
  services.Get<match::MatchConnection>().StepConsumed.Subscribe(listener, [&](const rules::CoreGameStep& step) {
    // Old steps are shown without their notices.
    const base::Duration age = app.Get<base::ServerClock>().UtcServer() - step.TimeStamp;
    if (std::chrono::abs(age) > 1s) trouble = fmt::format("step {} is {:.0f} s old", step.Index, base::ToSeconds(age));
  });
  app.Get<foundation::IMessageBus>().Subscribe<match::CoreGameMessages::LocalPlayerTimedOut>(
      listener, [&](const auto&) { trouble = "a turn ended early"; });

  const auto& match = services.Get<match::MatchModel>().Match;
  constexpr std::array<std::chrono::seconds, 8> Errors{40s, 0s, 5s, 0s, 10min, 0s, 5h, 0s};
  std::size_t leaps = 0;
  for (; !match.GameStatus.GameOver; ++leaps) {
    ASSERT_LT(leaps, 300u);
    const double nextLeap = app.clock.UnscaledTime() + 7;
    ASSERT_TRUE(app.RunUntil([&] {
      player.Act();
      if (app.Sees("IamBackButton")) trouble = "a turn was missed";
      return match.GameStatus.GameOver || !trouble.empty() || app.clock.UnscaledTime() > nextLeap;
    }));
    ASSERT_EQ(trouble, "") << "after " << leaps << " leaps";
    app.clock.SetAhead(Errors[leaps % Errors.size()]);
  }
  EXPECT_GT(leaps, 3u);
}

shared::TicketData OneRoundOf(const char* ruleSet) {
  return {"FixedEntry_3", "table_1", {{"Ruleset", ruleSet}, {"NumberOfRounds", "1"}, {"NumberOfPlayers", "3"}}};
}

TEST(WrongClockMatchTest, OfSkatGoesOn) {
  PlayWithWrongClock<SkatPlayer>(skat::SkatGame(), SkatPlayer::Table());
}

TEST(WrongClockMatchTest, OfMauMauGoesOn) {
  PlayWithWrongClock<MauMauPlayer>(maumau::MauMauGame(), OneRoundOf(maumau::MauMauRuleSet::German32));
}

TEST(WrongClockMatchTest, OfRommeGoesOn) {
  PlayWithWrongClock<RommePlayer>(romme::RommeGame(), OneRoundOf("romme-classic"));
}

TEST(WrongClockMatchTest, OfTarotGoesOn) {
  shared::TicketData table = OneRoundOf("tarot-classic");
  table.Data["NumberOfRounds"] = "4";
  PlayWithWrongClock<TarotPlayer>(tarot::TarotGame(), table);
}

}  // namespace
