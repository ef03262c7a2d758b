#pragma once

#include <functional>
#include <memory>

#include "base/container.h"
#include "interfaces/match_scene.h"

namespace match {

// The services that live as long as one match, in a container of their own below the start scene's.
class MatchScene final : public interfaces::IMatchScene, public base::Owner {
 public:
  // Binds what the game itself brings to a match, at least its IGameplayStateChart.
  using Installer = std::function<void(base::Container& match)>;

  explicit MatchScene(Installer gameInstaller) : installGame(std::move(gameInstaller)) {}

  void Tick();
  void Dispose();

  base::Routine Load(const interfaces::MatchMakingInitValues& initValues) override;
  base::Routine Unload() override;

  // Null between matches.
  base::Container* GetServices() const { return services.get(); }

 private:
  Installer installGame;
  interfaces::MatchMakingInitValues matchMakingInitValues;
  std::unique_ptr<base::Container> services;
  base::Inject<base::Container> startScene;
};

}  // namespace match
