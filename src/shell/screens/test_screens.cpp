#include "shell/screens/test_screens.h"

namespace shell {

ShellScreensTest::ShellScreensTest() {
  AddShellWidgets(scene.widgets);
  scene.container.Instance<platform::ILocalPreferences>(preferences);
  scene.container.Instance(languages);
  scene.container.Instance<interfaces::IAppService>(app);
  scene.container.Instance<backend::ITracker>(tracker);
  scene.container.Single<LocalizationService, interfaces::ILocalizationService>(
      engine::TestStage::AssetFolder() / "texts", interfaces::SystemLanguage::German);
  scene.container.Single<L10N>();
}

void ShellScreensTest::Start() {
  scene.Start();
  const auto texts = scene.container.Get<interfaces::ILocalizationService>().Init();
  scene.WaitUntil([&] { return texts.IsDone(); });
}

void ShellScreensTest::Open(const foundation::UiViewDefinition& view, foundation::AnyUiData data,
                            const foundation::UiCanvasLayerDefinition& layer) {
  scene.GetUi().Open(view, layer, std::move(data));
  scene.Wait(0.5);
}

void ShellScreensTest::SavePictures(const std::string& name) {
  engine::Screen& screen = scene.stage.GetScreen();
  const auto save = [&](const std::string& suffix, int width, int height, std::optional<engine::Rect> safeArea) {
    screen.Resize(width, height);
    screen.SetSafeArea(safeArea);
    scene.Wait(0.1);
    scene.stage.SavePicture(name + suffix);
  };
  save("_phone", 2400, 1080, engine::Rect{110, 40, 2180, 1040});
  save("_tablet", 1600, 1200, {});
  save("", 1920, 1080, {});
}

}  // namespace shell
