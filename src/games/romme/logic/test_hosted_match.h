#pragma once

#include <deque>

#include "games/romme/logic/test_match.h"
#include "service/hub/romme_host.h"
#include "service/hub/stepped_table.h"

namespace romme {

// The connection between the app and the host, with delays both ways. What is on its way when the line is cut is lost;
// afterwards the steps are sent again.
class SlowLine {
 public:
  SlowLine(int playersSeat, service::SteppedTable& playedTable, service::RommeHost& playingHost,
           rules::CoreGameRandom& chance)
      : seat(playersSeat), table(playedTable), host(playingHost), random(chance) {}

  void Send(rules::CoreGamePlayerMessage message) {
    if (!IsCut()) toHost.push_back({table.Now() + Delay(), std::move(message)});
  }
  // `receive` gets the steps that have arrived.
  void Pass(const std::function<void(rules::CoreGameStep)>& receive) {
    if (mended && table.Now() >= *mended) Mend();
    while (!toHost.empty() && toHost.front().first <= table.Now()) {
      const rules::CoreGamePlayerMessage message = std::move(toHost.front().second);
      toHost.pop_front();
      host.OnMove(seat, message.PreviousStepIndex, message.Actions.value());
    }
    const auto& steps = table.steps[static_cast<std::size_t>(seat)];
    for (; !IsCut() && sent < steps.size(); ++sent) toApp.push_back({table.Now() + Delay(), sent});
    while (!toApp.empty() && toApp.front().first <= table.Now()) {
      received = toApp.front().second;
      toApp.pop_front();
      rules::CoreGameStep step = steps[received];
      step.Index = static_cast<int>(received);
      step.MoveInstant = received++ < replayed;
      receive(std::move(step));
    }
  }

  void Cut(base::Duration length) {
    mended = table.Now() + length;
    toHost.clear();
    toApp.clear();
  }
  bool IsCut() const { return mended.has_value(); }
  bool IsQuiet() const {
    return !IsCut() && toHost.empty() && received == table.steps[static_cast<std::size_t>(seat)].size();
  }

 private:
  base::Duration Delay() { return std::chrono::milliseconds{20 + random.Next(300)}; }
  void Mend() {
    mended.reset();
    sent = received;
    replayed = table.steps[static_cast<std::size_t>(seat)].size();
    if (replayed > 0) host.OnReconnected(seat);
  }

  const int seat;
  service::SteppedTable& table;
  service::RommeHost& host;
  rules::CoreGameRandom& random;
  std::deque<std::pair<base::TimePoint, rules::CoreGamePlayerMessage>> toHost;
  std::deque<std::pair<base::TimePoint, std::size_t>> toApp;
  std::optional<base::TimePoint> mended;
  // How many steps.
  std::size_t sent = 0;
  std::size_t received = 0;
  std::size_t replayed = 0;
};

// A match run by the service's own host, on the player's real table.
class RommeHostedMatchTest : public RommeMatchTest {
 protected:
  static constexpr double FrameTime = 1.0 / 30;

  RommeHostedMatchTest(const shared::CoreGameDefinition& definition, int playersSeat)
      : seat(playersSeat), random(definition.RandomSeed), table(definition) {}

  void SetUp() override {
    RommeMatchTest::SetUp();
    shared::Match record;
    record.PlayerOrder = {"ben", "carla", "dana"};
    record.PlayerOrder.at(static_cast<std::size_t>(seat)) = User;
    SitDown(record, {.Data = {{shared::TicketDataConstants::RulesetKey, table.Definition().Ruleset}}});
    CatchUp();
    table.humans = {seat};
    host.Start();
  }

  void RunFrame() {
    for (rules::CoreGamePlayerMessage& message : TakeSent()) line.Send(std::move(message));
    CatchUp();
    line.Pass([this](rules::CoreGameStep step) { Apply(std::move(step)); });
    scene.Wait(FrameTime / 2);
  }
  void Run(double seconds) {
    for (double passed = 0; passed < seconds; passed += FrameTime) RunFrame();
  }

  // False when it takes too long.
  bool RunUntil(const std::function<bool()>& condition) {
    constexpr double Patience = 60;
    for (double passed = 0; !condition(); passed += FrameTime) {
      if (passed > Patience) return false;
      RunFrame();
    }
    return true;
  }

  const int seat;
  rules::CoreGameRandom random;
  service::SteppedTable table;
  service::RommeHost host{table};
  SlowLine line{seat, table, host, random};

 private:
  // Moves the host's clock on to the scene's, since scene.Wait() runs only the scene.
  void CatchUp() { table.Pass(scene.stage.GetClock().UtcNow() - table.Now()); }
  std::vector<rules::CoreGamePlayerMessage> TakeSent() {
    const std::string method = "ApplyPlayerMessage ";
    std::vector<rules::CoreGamePlayerMessage> sent;
    for (const std::string& told : std::exchange(hub.told, {})) {
      if (!told.starts_with(method)) continue;
      auto message = base::FromJson<rules::CoreGamePlayerMessage>(told.substr(method.size()));
      if (message.Actions) sent.push_back(std::move(message));
    }
    return sent;
  }
};

}  // namespace romme
