#include "foundation/test_scene.h"

namespace foundation {

TestScene::TestScene(const std::filesystem::path& viewFolder) : views(viewFolder, widgets) {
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
