// Plays whole matches on the service's own tables and keeps what each seat received, for the tests of the apps:
//   record_matches skat|maumau|romme|tarot src/games/GAME/recordings
// Run it again when the service's messages have changed.
#include <fmt/format.h>

#include "minds.h"
#include "rules/maumau/rule_set.h"
#include "service/hub/hosts.h"

namespace {

using namespace std::chrono_literals;
using tools::RecordedPlayer;

template <class Mind>
std::unique_ptr<tools::Mind> Make(std::uint32_t seed) {
  return std::make_unique<Mind>(seed);
}

struct Wanted {
  const char* File;
  const char* Ruleset;
  // The kind of message that the recording is made for.
  const char* Message;
  std::unique_ptr<tools::Mind> (*MakeMind)(std::uint32_t seed);
  int Rounds = 3;
  int Seats = 3;
  // The others are played by the service.
  int Humans = 3;
  const char* AccountingMode = "none";
  const char* FtueType = shared::FtueType::None;
};

std::vector<Wanted> MatchesOf(std::string_view game) {
  if (game == "skat") {
    using Key = skat::SkatGameServerMessageKey;
    using Rules = skat::SkatRuleSet;
    const auto mind = Make<tools::SkatMind>;
    return {{"pub", Rules::KneipenSkat, Key::AnnouncingReAction, mind},
            {"tournament", Rules::TurnierSkat, Key::BiddingAction, mind},
            {"ramsch", Rules::KneipenSkat, Key::RamschStartStarted, mind},
            {"cent_skat", Rules::KneipenSkat, Key::PlayStarted, mind, 3, 3, 3, "cent-skat"}};
  }
  if (game == "maumau") {
    using Rules = maumau::MauMauRuleSet;
    const auto mind = Make<tools::MauMauMind>;
    return {{"german32", Rules::German32, "ForgotAnnounceLastCard", mind, 2, 4, 4},
            {"german52", Rules::German52, "HasNoDraw2CardsOption", mind, 1, 3, 2},
            {"crazyeights", Rules::CrazyEights, "NominateSuit", mind, 2, 2, 2},
            {"reshuffled", Rules::German32, "ReshuffleVisualization", Make<tools::MauMauHoarder>, 1, 3, 1},
            {"played_out", Rules::German32, "RoundOver", Make<tools::MauMauMiser>, 2, 2, 2},
            {"first", Rules::German32, "GameReady", mind, 1, 2, 1, "none", shared::FtueType::Game0}};
  }
  if (game == "romme") {
    using Key = romme::RommeGameServerMessageKey;
    using Rules = romme::RommeRuleSet;
    const auto mind = Make<tools::RommeMind>;
    return {{"classic", Rules::Classic, Key::BoardRevoked, mind, 2},
            {"casual", Rules::Casual, Key::MeldExtended, mind, 1, 2, 2},
            {"agents", Rules::Classic, Key::MeldExtended, mind, 1, 3, 1},
            {"reshuffled", Rules::Casual, Key::DrawPileReshuffled, Make<tools::RommeHoarder>, 1, 2, 2},
            {"lesson", Rules::Classic, Key::MeldExtended, Make<tools::RommePupil>, 1, 3, 1, "none",
             shared::FtueType::InteractiveTutorial}};
  }
  if (game == "tarot") {
    using Key = tarot::TarotGameServerMessageKey;
    const auto mind = Make<tools::TarotMind>;
    return {{"three", tarot::TarotRuleSet::Classic, Key::DogTurnStarted, mind, 1, 3, 3},
            {"four", tarot::TarotRuleSet::Classic, Key::RoundSetup, mind, 2, 4, 1},
            {"five", tarot::TarotRuleSet::Classic, Key::CallKingTurnStarted, mind, 1, 5, 5}};
  }
  throw base::Error("No such game");
}
// Plays this many deals and keeps the one that shows the most.
constexpr int Seeds = 12;
// Tarot shows its last tricks when the result is already known.
constexpr int SecondsAfterTheEnd = 180;

using Players = std::vector<std::unique_ptr<RecordedPlayer>>;

Players Play(const Wanted& wanted, int seed) {
  static const std::vector<std::string> names{"Anna", "Ben", "Carla", "Dana", "Emil"};
  static const std::vector<std::string> ids{"anna", "ben", "carla", "dana", "emil"};
  base::SteppedClock clock;
  service::Alarms alarms{clock};
  shared::Match record{.Id = fmt::format("{}-{}", wanted.File, seed),
                       .Created = clock.UtcNow(),
                       .HumanIds = {ids.begin(), ids.begin() + wanted.Humans},
                       .PlayerOrder = {ids.begin(), ids.begin() + wanted.Seats},
                       .PlayerNames = {names.begin(), names.begin() + wanted.Seats}};
  record.GameDefinition = shared::CoreGameDefinition{.Ruleset = wanted.Ruleset,
                                                     .NumberOfRounds = wanted.Rounds,
                                                     .NumberOfPlayers = wanted.Seats,
                                                     .RandomSeed = seed,
                                                     .FtueType = wanted.FtueType};
  for (const auto& id : record.PlayerOrder)
    record.GameStatus.PlayerStatus[id] = static_cast<int>(rules::CoreGamePlayerStatus::AgentFromBeginning);
  for (const auto& id : record.HumanIds)
    record.GameStatus.PlayerStatus[id] = static_cast<int>(rules::CoreGamePlayerStatus::HumanActive);

  const auto match = std::make_shared<service::Match>(
      record, std::nullopt, service::AllHosts(), clock, alarms, [](const shared::Match&) {},
      [](const shared::Match&, const std::string&) {});
  Players players;
  for (const auto& id : record.HumanIds) {
    const auto mindSeed = static_cast<std::uint32_t>(seed) * 3 + static_cast<std::uint32_t>(players.size());
    players.push_back(std::make_unique<RecordedPlayer>(*match, alarms, id, wanted.MakeMind(mindSeed)));
  }
  for (int secondsLeft = SecondsAfterTheEnd; secondsLeft > 0;) {
    clock.Step(1s);
    alarms.Ring();
    for (const auto& player : players) {
      player->Ping();
      if (!match->Record().GameStatus.GameOver) player->Act();
    }
    if (match->Record().GameStatus.GameOver) --secondsLeft;
  }
  return players;
}

std::size_t KindsOf(const RecordedPlayer& player) {
  return std::set<std::string>{player.Messages().begin(), player.Messages().end()}.size();
}

// The more kinds of messages the better; the wanted one counts most.
std::size_t Interest(const RecordedPlayer& player, const Wanted& wanted) {
  return KindsOf(player) + 5 * std::min<std::size_t>(player.Messages().count(wanted.Message), 2);
}

void Record(const Wanted& wanted, const std::filesystem::path& folder) {
  int best = 0;
  std::size_t interest = 0;
  for (int seed = 0; seed < Seeds; ++seed) {
    const std::size_t found = Interest(*Play(wanted, seed).front(), wanted);
    if (found > interest) std::tie(best, interest) = std::tuple{seed, found};
  }
  const Players players = Play(wanted, best);
  for (std::size_t seat = 0; seat < players.size(); ++seat) {
    rules::RecordedMatch& match = players[seat]->recorded;
    match.TicketData.Data = {{shared::TicketDataConstants::RulesetKey, wanted.Ruleset},
                             {shared::TicketDataConstants::AccountingModeKey, wanted.AccountingMode}};
    rules::WriteRecordedMatch(folder / fmt::format("{}_{}.match", wanted.File, seat), match);
  }
  fmt::print("{}: seed {}, {} steps, {} kinds of messages, {} times {}\n", wanted.File, best,
             players.front()->recorded.Steps.size(), KindsOf(*players.front()),
             players.front()->Messages().count(wanted.Message), wanted.Message);
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    fmt::print(stderr, "record_matches skat|maumau|romme|tarot FOLDER\n");
    return 2;
  }
  try {
    for (const Wanted& wanted : MatchesOf(arguments[1])) Record(wanted, arguments[2]);
    return 0;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
