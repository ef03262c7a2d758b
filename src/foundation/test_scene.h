#pragma once

#include <filesystem>
#include <thread>

#include "engine/pointer.h"
#include "engine/robot.h"
#include "engine/test_stage.h"
#include "engine/views/view_loader.h"
#include "foundation/message_bus.h"
#include "foundation/ui_system.h"

namespace foundation {

// A scene for tests that open real views: the stage, the view files of the project, and the services of this library.
// A test binds its own services and presenters before Start(), then opens, clicks and waits:
//   scene.widgets.Add<AlertPopupPresenter>();
//   scene.container.Single<OffersService, IOffersService>();
//   scene.Start();
//   scene.GetUi().Open(view, UiCanvasList::Popups);
//   scene.Wait(0.5);
//   scene.Click("OkButton");
class TestScene final : public engine::Robot {
 public:
  explicit TestScene(const std::filesystem::path& viewFolder = engine::TestStage::AssetFolder() / "views");

  void Start();
  IUiSystem& GetUi() { return container.Get<IUiSystem>(); }
  IMessageBus& GetBus() { return container.Get<IMessageBus>(); }

  engine::Finger GetFinger() override { return finger; }
  // The scene's clock stands still while a background thread works.
  void Step() override;

  engine::TestStage stage;
  engine::WidgetRegistry widgets;
  engine::ViewLoader views;
  engine::Pointer pointer{stage};
  engine::Finger finger{stage, pointer};
  base::Container container;
};

}  // namespace foundation
