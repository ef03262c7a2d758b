#pragma once

#include <filesystem>
#include <gtest/gtest.h>
#include <string>

#include "backend/test_surroundings.h"
#include "foundation/test_scene.h"
#include "interfaces/age_verification.h"
#include "interfaces/app_service.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "platform/local_preferences.h"
#include "shell/texts/localization.h"
#include "shell/widgets.h"

namespace shell {

class TestApp final : public interfaces::IAppService {
 public:
  void ReloadApp() override { ++reloads; }
  void SignOutAndReloadApp() override { ++signOuts; }
  base::Task<> DeleteAccountAndReloadApp() override {
    ++deletions;
    return base::Task<>::Done();
  }
  std::string GetAppVersion() const override { return "1.2.3"; }
  std::string GetFullAppVersion() const override { return "1.2.3"; }
  void MeasureBootTime() override {}
  float BootTime() const override { return 0; }
  float GetTimeSinceStartup() const override { return 0; }
  void InitWithUserPrefs() override {}
  bool BatterySaverEnabled() const override { return false; }
  void EnableBatterySaver(bool) override {}
  bool VibrationsEnabled() const override { return true; }
  void EnableVibrations(bool) override {}
  void OpenStorePage() override { ++storeVisits; }
  void RequestQuitGame() override {}
  void QuitGame() override { ++quits; }
  int reloads = 0;
  int signOuts = 0;
  int deletions = 0;
  int storeVisits = 0;
  int quits = 0;
};

class TestAgeRules final : public interfaces::IAgeVerificationService {
 public:
  bool AgeCheckRequired() const override { return true; }
  base::Task<bool> ShowAgeVerificationScreen() override { return base::Task<bool>::FromResult(true); }
  int GetMinAge() const override { return 18; }
  int GetMaxWrongTries() const override { return 2; }
  base::Duration GetWrongAnswerTimeout() const override { return std::chrono::hours{4}; }
};

// Opens the real views of this library, with German texts. A test binds what else its views need, then calls Start().
class ShellScreensTest : public testing::Test {
 protected:
  ShellScreensTest();
  void Start();
  void Open(const foundation::UiViewDefinition& view, foundation::AnyUiData data = {},
            const foundation::UiCanvasLayerDefinition& layer = interfaces::UiCanvasList::Popups);

  // For a desktop, a long phone with a notch, and a tablet.
  void SavePictures(const std::string& name);

  foundation::TestScene scene;
  platform::LocalPreferences preferences{std::filesystem::path{testing::TempDir()} / "screens_test.json"};
  LocalizationCatalog languages;
  interfaces::UiCatalog catalog;
  TestApp app;
  backend::NotedSteps tracker;
};

}  // namespace shell
