#pragma once

#include <filesystem>
#include <fmt/format.h>
#include <functional>
#include <string>
#include <thread>

#include "engine/finger.h"
#include "engine/pointer.h"
#include "engine/test_stage.h"
#include "engine/views/view_loader.h"
#include "foundation/coroutine_provider.h"
#include "foundation/main_thread_dispatcher.h"
#include "foundation/message_bus.h"
#include "foundation/ui_system.h"
#include "foundation/view_loader.h"
#include "foundation/widgets.h"

namespace foundation {

// A scene for tests that open real views: the stage, the view files of the project, and the services of this room.
// A test binds its own services and presenters before Start(), then opens, clicks and waits:
//   scene.widgets.Add<AlertPopupPresenter>("AlertPopupPresenter");
//   scene.container.Single<OffersService, IOffersService>();
//   scene.Start();
//   scene.GetUi().Open(view, UiCanvasList::Popups);
//   scene.Wait(0.5);
//   scene.Click("OkButton");
class TestScene {
 public:
  explicit TestScene(const std::filesystem::path& viewFolder = engine::TestStage::AssetFolder() / "views")
      : views(viewFolder, widgets) {
    engine::AddEngineWidgets(widgets);
    AddFoundationWidgets(widgets);
    container.Instance<engine::Stage>(stage);
    container.Instance(views);
    container.Instance(pointer);
    container.Single<FileViews, IViewLoader>();
    container.Single<MainThreadDispatcher, IMainThreadDispatcher>();
    container.Single<MessageBus, IMessageBus>();
    container.Single<CoroutineProvider, ICoroutineProvider, statechart::IFsmCoroutineRunner>();
    container.Single<UiSystem, IUiSystem>();
  }

  void Start() {
    container.Start();
    stage.RunFrame();
  }
  IUiSystem& GetUi() { return container.Get<IUiSystem>(); }
  IMessageBus& GetBus() { return container.Get<IMessageBus>(); }

  // Runs frames for as long as a player would see.
  void Wait(double seconds) {
    for (double waited = 0; waited < seconds; waited += Frame) Step();
  }
  // False when it did not come true in time.
  bool WaitUntil(const std::function<bool()>& condition, double seconds = 10) {
    for (double waited = 0; !condition(); waited += Frame) {
      if (waited > seconds) return false;
      Step();
    }
    return true;
  }

  // The node that was opened last, among all of that name that can be seen.
  engine::Node& Find(const std::string& name) {
    engine::Node* found = finger.Find(name);
    if (!found) throw base::Error(fmt::format("Nobody sees {}", name));
    return *found;
  }
  // With the pointer, as a player: what lies in front gets the click.
  void Click(const std::string& name) { finger.Tap(Find(name)); }

  engine::TestStage stage;
  engine::WidgetRegistry widgets;
  engine::ViewLoader views;
  engine::Pointer pointer{stage};
  engine::Finger finger{stage, pointer};
  base::Container container;

 private:
  static constexpr double Frame = 1.0 / 30;

  // Time stands still while a thread is at work.
  void Step() {
    while (stage.GetLoop().HasBackgroundWork()) std::this_thread::yield();
    stage.Step(Frame);
    container.Tick();
  }
};

}  // namespace foundation
