#pragma once

#include <functional>
#include <memory>

#include "engine/app_loop.h"
#include "engine/sound/audio.h"
#include "engine/views/view_loader.h"
#include "games/common/game.h"
#include "games/common/outside_accounts.h"
#include "interfaces/game_config.h"
#include "platform/net/network.h"
#include "shared/wire/service_info.h"
#include "shell/app/app_service.h"
#include "shell/start/launcher_loading_screen.h"

namespace games {

struct AppOptions {
  games::Game Game;
  // Finds the service that answers the app's calls. Called again at each reload.
  std::function<shared::ServiceInfo()> FindService;
  // One for each player, so that several can share a machine. Each game keeps its sign-in and settings below it.
  std::filesystem::path PlayerFolder;
  std::filesystem::path AssetFolder = "assets";
  interfaces::BuildTimeSettings BuildTimeSettings;
  OutsideAccounts Accounts;
  shared::EnvironmentId EnvironmentId = shared::EnvironmentId::Production;
  // "de_DE.UTF-8"
  std::string DeviceLocale;
};

// A running app: the window, the network and the few other things that outlive a reload, and the game's scene.
class App final : private shell::ISceneHost, private shell::ILauncherLoadingScreen, public base::Owner {
 public:
  App(engine::Screen& screen, base::MainLoop& loop, AppOptions appOptions);
  ~App();

  void Run();
  engine::AppLoop& GetLoop() { return appLoop; }
  engine::Stage& GetStage() { return stage; }
  base::Container& GetScene() { return *scene; }

 private:
  void ReloadScene() override;
  void StartGame() override { SwitchTo(Scene::Game); }
  void Quit() override { appLoop.Quit(); }
  void SetFrameRate(int framesPerSecond) override { appLoop.SetFrameRate(framesPerSecond); }
  int GetFrameRate() const override { return appLoop.GetFrameRate(); }
  void Destroy() override;

  void FinishSaving();
  std::filesystem::path GetPlayerFolder() const { return options.PlayerFolder / options.Game.ViewFolder; }

  enum class Scene { DevLauncher, Game };
  void SwitchTo(Scene next);
  void LoadScene(Scene which);
  void FindService();
  base::Task<> TellThatNobodyServes();
  void Install(base::Container& container);
  template <class Message>
  void Publish(Message message) {
    scene->Get<foundation::IMessageBus>().Publish(std::move(message));
  }

  AppOptions options;
  engine::Stage stage;
  engine::AppLoop appLoop{stage};
  engine::AudioMixer mixer;
  engine::AudioClips clips;
  engine::WidgetRegistry widgets;
  engine::ViewLoader views;
  platform::Network network;
  interfaces::GameConfig gameConfig;
  shell::AppStartTime startTime;
  base::ServerClock serverClock;
  // What the screen shows until the first view is open.
  engine::Handle<engine::Node> launcherPicture;
  // None when it can't be started, such as on a full disk: the player is asked to try again.
  std::optional<shared::ServiceInfo> service;
  std::unique_ptr<base::Container> scene;
};

}  // namespace games
