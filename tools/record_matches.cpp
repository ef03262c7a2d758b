// Plays whole matches of Skat on the service's own table and keeps what each seat received, for the tests of the app:
//   record_matches src/games/skat/recordings
// Run it again when the service tells matches differently.
#include <array>
#include <fmt/format.h>
#include <set>

#include "base/random.h"
#include "rules/messages.h"
#include "rules/recorded_match.h"
#include "rules/skat/messages.h"
#include "rules/skat/state.h"
#include "service/hub/hosts.h"
#include "service/hub/match.h"
#include "shared/wire/hub.h"

namespace {

using namespace std::chrono_literals;
using skat::SimSkatPhase;
using Key = skat::SkatGameServerMessageKey;

struct Wanted {
  const char* File;
  const char* Ruleset;
  std::string AccountingMode;
  // The match is about this.
  const char* Message;
};
const std::array<Wanted, 4> Matches{{{"pub", skat::SkatRuleSet::KneipenSkat, "none", Key::AnnouncingReAction},
                                     {"tournament", skat::SkatRuleSet::TurnierSkat, "none", Key::BiddingAction},
                                     {"ramsch", skat::SkatRuleSet::KneipenSkat, "none", Key::RamschStartStarted},
                                     {"cent_skat", skat::SkatRuleSet::KneipenSkat, "cent-skat", Key::PlayStarted}}};
// Of so many deals the one that shows the most.
constexpr int Seeds = 20;

// Somebody who knows no more than what his app was told, and decides at random, so that everything happens.
class Player final : public service::TextPeer {
 public:
  Player(service::Match& match, service::Alarms& alarms, const std::string& id, std::uint32_t seed)
      : random(seed), session(*this, alarms, match.Connect(id)) {
    session.OnText(base::ToJson(shared::HubHandshake{}) + shared::HubRecordEnd);
    Call(rules::ICoreGameServer::ReadyToStart, -1);
  }

  void Act() {
    session.OnText(base::ToJson(shared::HubMessage{}) + shared::HubRecordEnd);
    if (turn.LegalActionsClientPrediction.empty()) return;
    rules::CoreGamePlayerMessage message{.PreviousStepIndex = recorded.Steps.back().Index, .Actions = Decide()};
    turn = {};
    Call(rules::ICoreGameServer::ApplyPlayerMessage, message);
  }

  rules::RecordedMatch recorded;
  std::multiset<std::string> messages;

 private:
  void Send(std::string text) override {
    for (std::size_t start = 0, end = 0; (end = text.find(shared::HubRecordEnd, start)) != text.npos; start = end + 1)
      OnRecord(base::FromJson<shared::HubMessage>(std::string_view{text}.substr(start, end - start)));
  }
  void Close(std::string reason) override { throw base::Error("The service hung up: " + reason); }

  void OnRecord(const shared::HubMessage& message) {
    if (message.error) throw base::Error(*message.error);
    if (message.target == rules::ICoreGameClient::ReceiveMatch)
      recorded.Match = base::FromJsonValue<shared::Match>(message.arguments->at(0));
    if (message.target == rules::ICoreGameClient::ReceiveAgentStep)
      OnStep(base::FromJsonValue<rules::CoreGameStep>(message.arguments->at(1)));
  }
  void OnStep(rules::CoreGameStep step) {
    for (const auto& bytes : step.Messages) {
      const auto told = skat::SkatGameServerMessageUtils::GetGameServerMessage(bytes);
      messages.insert(told.Key);
      if (const auto* next = dynamic_cast<const skat::ActionTimeoutMessageValue*>(told.Value.get())) turn = *next;
    }
    recorded.Steps.push_back(std::move(step));
  }

  template <class Argument>
  void Call(const char* method, const Argument& argument) {
    session.OnText(base::ToJson(shared::HubMessage{
                       .type = shared::HubMessageType::Invocation,
                       .target = method,
                       .arguments = std::vector{base::FreeValue(base::ParseJson(base::ToJson(argument)))}}) +
                   shared::HubRecordEnd);
  }

  // Takes an action out of those that are still to choose from.
  int Take(std::vector<int>& actions) {
    const int index = random.Next(static_cast<int>(actions.size()));
    const int taken = actions[static_cast<std::size_t>(index)];
    actions.erase(actions.begin() + index);
    return taken;
  }

  rules::ByteLists Decide() {
    std::vector<int> legal;
    std::vector<int> cards;
    for (const auto& [action, prediction] : turn.LegalActionsClientPrediction) {
      legal.push_back(std::stoi(action));
      if (legal.back() < skat::NumCards) cards.push_back(legal.back());
    }
    // Mostly he plays on.
    const bool endsEarly = random.Next(12) == 0;
    std::vector<int> chosen{Take(cards.empty() || endsEarly ? legal : cards)};
    // The skat, the game and what he adds to it are one decision. What isn't asked for is left out by the table.
    const bool laysDown = turn.Phase == SimSkatPhase::AnnouncingDiscardSkat;
    if (laysDown) chosen.push_back(Take(cards));
    if (laysDown || turn.Phase == SimSkatPhase::AnnouncingGameType) {
      chosen.push_back(static_cast<int>(skat::SimSkatAnnounceGameTypeAction::DiamondsTrump) + random.Next(6));
      chosen.push_back(static_cast<int>(random.Next(3) == 0 ? skat::SimSkatAnnounceMultiplierAction::Ouvert
                                                            : skat::SimSkatAnnounceMultiplierAction::Basic));
    }
    rules::ByteLists encoded;
    for (const int action : chosen) encoded.push_back(rules::EncodeAction({action}));
    return encoded;
  }

  base::Random random;
  skat::ActionTimeoutMessageValue turn;
  service::HubSession session;
};

using Seats = std::vector<std::unique_ptr<Player>>;

Seats Play(const Wanted& wanted, int seed) {
  base::SteppedClock clock;
  service::Alarms alarms{clock};
  shared::Match record{.Id = fmt::format("{}-{}", wanted.File, seed),
                       .Created = clock.UtcNow(),
                       .HumanIds = {"anna", "ben", "carla"},
                       .PlayerOrder = {"anna", "ben", "carla"},
                       .PlayerNames = {"Anna", "Ben", "Carla"}};
  record.GameDefinition = shared::CoreGameDefinition{
      .Ruleset = wanted.Ruleset, .NumberOfRounds = 3, .NumberOfPlayers = skat::NumPlayers, .RandomSeed = seed};
  for (const auto& id : record.HumanIds)
    record.GameStatus.PlayerStatus[id] = static_cast<int>(rules::CoreGamePlayerStatus::HumanActive);

  const auto match =
      std::make_shared<service::Match>(record, service::AllHosts(), clock, alarms, [](const shared::Match&) {});
  Seats seats;
  for (const auto& id : record.HumanIds)
    seats.push_back(std::make_unique<Player>(*match, alarms, id, static_cast<std::uint32_t>(seed) * 3 + seats.size()));
  while (!match->Record().GameStatus.GameOver) {
    clock.Step(1s);
    alarms.Ring();
    for (const auto& seat : seats) seat->Act();
  }
  return seats;
}

// The more kinds of messages the better; what the match is about counts most.
std::size_t Interest(const Seats& seats, const Wanted& wanted) {
  const auto& messages = seats.front()->messages;
  const std::set<std::string> kinds{messages.begin(), messages.end()};
  return kinds.size() + 5 * std::min<std::size_t>(messages.count(wanted.Message), 2);
}

void Record(const Wanted& wanted, const std::filesystem::path& folder) {
  int best = 0;
  std::size_t interest = 0;
  for (int seed = 0; seed < Seeds; ++seed) {
    const std::size_t found = Interest(Play(wanted, seed), wanted);
    if (found > interest) std::tie(best, interest) = std::tuple{seed, found};
  }
  const Seats seats = Play(wanted, best);
  for (std::size_t seat = 0; seat < seats.size(); ++seat) {
    rules::RecordedMatch& match = seats[seat]->recorded;
    match.TicketData.Data = {{shared::TicketDataConstants::RulesetKey, wanted.Ruleset},
                             {shared::TicketDataConstants::AccountingModeKey, wanted.AccountingMode}};
    rules::WriteRecordedMatch(folder / fmt::format("{}_{}.match", wanted.File, seat), match);
  }
  const auto& messages = seats.front()->messages;
  fmt::print("{}: seed {}, {} steps, {} kinds of messages\n", wanted.File, best, seats.front()->recorded.Steps.size(),
             std::set<std::string>{messages.begin(), messages.end()}.size());
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    fmt::print(stderr, "record_matches FOLDER\n");
    return 2;
  }
  try {
    for (const Wanted& wanted : Matches) Record(wanted, arguments[1]);
    return 0;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
