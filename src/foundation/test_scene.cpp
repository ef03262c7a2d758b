#include "foundation/test_scene.h"

#include "foundation/install.h"
#include "foundation/widgets.h"

namespace foundation {

TestScene::TestScene(const std::filesystem::path& viewFolder) : views(viewFolder, widgets) {
  engine::AddEngineWidgets(widgets);
  AddFoundationWidgets(widgets);
  container.Instance<engine::Stage>(stage);
  container.Instance(views);
  container.Instance(pointer);
  InstallFoundation(container);
}

void TestScene::Start() {
  container.Start();
  stage.RunFrame();
}

void TestScene::Step() {
  while (stage.GetLoop().HasBackgroundWork()) std::this_thread::yield();
  stage.Step(1.0 / 30);
  container.Tick();
}

}  // namespace foundation
