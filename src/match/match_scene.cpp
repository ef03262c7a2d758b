#include "match/match_scene.h"

#include "base/log.h"
#include "base/record.h"
#include "interfaces/game_config.h"
#include "match/connection/match_connection.h"
#include "match/matchmaking/matchmaking_state_chart.h"
#include "match/matchmaking/table_exit.h"
#include "match/open_popups.h"

namespace match {

base::Routine MatchScene::Load(const interfaces::MatchMakingInitValues& initValues) {
  base::LogInfo("{} CoreGame Context Initialized", base::NameOf(startScene->Get<interfaces::GameConfig>().GameId));
  matchMakingInitValues = initValues;
  services = std::make_unique<base::Container>(&*startScene);
  services->Instance(matchMakingInitValues);
  services->Single<MatchModel>();
  services->Single<MatchConnection>();
  services->Single<TableExit>();
  installGame(*services);
  // Services end in reverse order: when the popups close, the chart takes no more answers, and the rest still exists.
  services->Single<OpenPopups>();
  // Last, since its start is the start of the match.
  services->Single<MatchmakingStateChart>();
  services->Start();
  co_return;
}

base::Routine MatchScene::Unload() {
  // The code that led here may belong to the match, and is still running.
  co_await base::NextFrame();
  Dispose();
}

void MatchScene::Tick() {
  if (services) services->Tick();
}

void MatchScene::Dispose() {
  if (services) services->Stop();
  services.reset();
}

}  // namespace match
