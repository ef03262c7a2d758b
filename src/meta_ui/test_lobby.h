#pragma once

#include <gtest/gtest.h>

#include "backend/config/feature_flags_service.h"
#include "backend/integrations/notification_service.h"
#include "backend/test_surroundings.h"
#include "foundation/test_scene.h"
#include "interfaces/inventory.h"
#include "interfaces/main_state.h"
#include "interfaces/player_profile.h"
#include "interfaces/test_sounds.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/user_prefs.h"
#include "meta_ui/test_game.h"
#include "shared/domains/matchmaking.h"
#include "shared/firebase/document_record.h"
#include "shell/screens/test_screens.h"

namespace meta_ui {

// What the device would show while the app is closed, by id.
class NotedReminders final : public backend::INotificationService {
 public:
  struct Reminder {
    std::string Title;
    base::Duration Delay;
  };
  bool IsRunning() const override { return true; }
  base::Task<> RequestPushNotificationConsent() override { return base::Task<>::Done(); }
  bool PushNotificationsEnabled() const override { return true; }
  void Start() override {}
  void ScheduleLocalNotification(int id, const std::string& title, const std::string&, base::Duration delay) override;
  void CancelNotification(int id) override { scheduled.erase(id); }
  void CancelAllNotifications() override { scheduled.clear(); }

  std::map<int, Reminder> scheduled;
};

// Notes the matches that would start, and the screens of the lobby that players would come back to.
class NotedMatches final : public interfaces::IMainState {
 public:
  class Event final : public statechart::IFsmEvent {
   public:
    std::string ToString() const override { return "start"; }
    int GetId() const override { return 1; }
    void Trigger() override {}
    std::shared_ptr<IFsmEvent> CopyWith(std::any data, DataText) override;
    void Dispose() override {}
    std::vector<shared::TicketData> tickets;
    std::vector<std::string> lobbies;
  };
  void SetupStateChart(const statechart::FsmCreateArgs&) override {}
  statechart::IFsmEvent& StartCoreGameEvent() const override { return event; }
  statechart::IFsmEvent& SwitchToMetaGameEvent() const override { return event; }
  mutable Event event;
};

// A lobby with its real services and views. The test plays the service: it writes the player's documents. Libraries
// above this one add their own parts.
class LobbyTest : public testing::Test {
 protected:
  explicit LobbyTest(const TestGame& game = {});
  ~LobbyTest() override;

  template <class T>
  T& Get() {
    return scene.container.Get<T>();
  }

  // What the service writes reaches the app at once.
  void SetProfile(const shared::PublicProfile& profile);
  void SetInventory(std::vector<shared::Item> items);
  void Write(const std::string& path, shared::DocumentMap fields);
  // The service has other tables than the app brought along, as JSON.
  void SetTableGroups(const std::string& tableGroups);

  void Start(const shared::PublicProfile& profile, std::vector<shared::Item> items);

  bool Sees(const std::string& name) { return scene.Sees(name); }
  std::string TextOf(const std::string& name);

  void ShowOn(const std::string& name, int width, int height);
  // On phones of all widths.
  void Picture(const std::string& name);

  static constexpr const char* Root = "Default/v1";
  static constexpr const char* User = "anna";
  // The player's folder. Each test process has its own.
  const std::filesystem::path folder =
      std::filesystem::path{testing::TempDir()} / ("lobby_test_" + std::to_string(getpid()));
  foundation::TestScene scene;
  backend::ScriptedBackend backend{scene.stage.GetClock()};
  NotedMatches matches;
  NotedReminders reminders;
  shell::TestApp app;
};

}  // namespace meta_ui
