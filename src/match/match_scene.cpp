#include "match/match_scene.h"

#include "base/log.h"
#include "base/record.h"
#include "foundation/ui_system.h"
#include "interfaces/game_config.h"
#include "interfaces/ui_canvas_list.h"
#include "match/connection/match_connection.h"
#include "match/matchmaking/matchmaking_state_chart.h"
#include "match/matchmaking/table_exit.h"

namespace match {
namespace {

// Closes what the match has opened, whichever way it ends. What popups call when they close belongs to the match.
class OpenPopups final {
 public:
  void Dispose() {
    using interfaces::UiCanvasList;
    for (const auto* layer : {&UiCanvasList::Chat, &UiCanvasList::Popups, &UiCanvasList::GameplayPopups,
                              &UiCanvasList::InteractiveTutorialPopups}) {
      uiSystem->UnloadAllByLayer(*layer);
    }
  }

 private:
  base::Inject<foundation::IUiSystem> uiSystem;
};

}  // namespace

base::Routine MatchScene::Load(const interfaces::MatchMakingInitValues& initValues) {
  base::LogInfo("{} CoreGame Context Initialized", base::NameOf(startScene->Get<interfaces::GameConfig>().GameId));
  matchMakingInitValues = initValues;
  services = std::make_unique<base::Container>(&*startScene);
  services->Instance(matchMakingInitValues);
  services->Single<MatchModel>();
  services->Single<MatchConnection>();
  services->Single<TableExit>();
  installGame(*services);
  // Services end in reverse order: the chart takes no more answers then, and the rest is still there.
  services->Single<OpenPopups>();
  // Last: its start is that of the match.
  services->Single<MatchmakingStateChart>();
  services->Start();
  co_return;
}

base::Routine MatchScene::Unload() {
  // Whoever asked for it is still at work.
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
