#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <gtest/gtest.h>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "backend/appengine/backend_service.h"
#include "backend/appengine/tracker.h"
#include "foundation/message_bus.h"
#include "interfaces/ui_catalog.h"
#include "platform/social/local_social.h"

namespace backend {

// Answers from a list that the test fills; keeps what was sent.
class ScriptedHttpClient final : public platform::IHttpClient {
 public:
  base::Task<platform::HttpReply> Send(platform::HttpRequest request) override;
  std::size_t CallsUnderWay() const override { return 0; }

  void Reply(int status, std::string body = "", platform::HttpHeaders headers = {});
  std::string HeaderOf(std::size_t request, const std::string& name) const;

  std::deque<platform::HttpReply> replies;
  std::vector<platform::HttpRequest> requests;
};

// Somebody is signed in, and the test decides when his tokens come.
class ScriptedSignIn final : public platform::ISignInClient {
 public:
  ScriptedSignIn();

  const std::optional<shared::SignedInUser>& CurrentUser() const override { return user; }
  const std::string& LostUserId() const override { return lostUserId; }
  base::Task<shared::SignedInUser> SignInAnonymously() override { return Refuse(); }
  base::Task<shared::SignedInUser> SignInWithCustomToken(std::string) override { return Refuse(); }
  base::Task<shared::SignedInUser> SignInWithCredential(platform::AuthCredential) override;
  void SignOut() override { Change(""); }
  base::Task<shared::SignedInUser> LinkWithCredential(platform::AuthCredential) override {
    return ChangeProviders("link ");
  }
  base::Task<shared::SignedInUser> UnlinkProvider(std::string) override { return ChangeProviders("unlink "); }
  base::Task<std::string> GetIdToken(bool) override;

  void Change(const std::string& userId);
  void Fail(std::size_t request);

  std::optional<shared::SignedInUser> user;
  std::string lostUserId;
  std::string token = "token";
  int tokenRequests = 0;
  // The calls that changed outside accounts, and why the next ones fail; an empty reason lets one pass.
  std::string providerCalls;
  std::deque<std::string> refusals;
  bool acceptsCredentials = false;
  // Each request waits in `pending` for the test to answer it.
  bool isSlow = false;
  std::deque<base::TaskSource<std::string>> pending;

 private:
  base::Task<shared::SignedInUser> ChangeProviders(const char* call);
  static base::Task<shared::SignedInUser> Refuse();
};

// Documents in memory; listeners hear at once of what the test puts there.
class ScriptedDocuments final : public platform::IDocumentClient {
 public:
  // All documents of a collection, whatever the conditions are.
  base::Task<std::vector<platform::DocumentSnapshot>> Get(shared::DocumentRequest request, platform::Source) override;
  base::Task<platform::DocumentSnapshot> GetDocument(std::string path, platform::Source) override;
  std::unique_ptr<platform::ListenerRegistration> Listen(shared::DocumentRequest request, Listener listener,
                                                         Refusal refusal) override;
  base::Task<> Merge(std::string path, shared::DocumentMap fields) override;
  void EnableNetwork() override {}
  void DisableNetwork() override {}

  platform::DocumentSnapshot Find(const std::string& path) const;
  // Tells the listeners of the path what is there now.
  void Deliver(const std::string& path);
  // Tells the listeners of a collection which documents it holds now.
  void DeliverCollection(const std::string& path);
  // Tells all listeners; a query finds nothing.
  void DeliverAll();

  std::map<std::string, shared::DocumentMap> contents;
  std::map<int, std::pair<std::string, Listener>> listeners;
  std::map<int, Refusal> refusals;
  // What each collection's listeners were told last.
  std::map<std::string, std::vector<platform::DocumentSnapshot>> delivered;
  int lastId = 0;
  int writes = 0;
  bool isWriteRefused = false;
  std::optional<base::TaskSource<>> pendingWrite;
  std::optional<base::TaskSource<platform::DocumentSnapshot>> pendingRead;
};

// Notes which views would open and close.
class NotedViews : public foundation::IUiSystem {
 public:
  using View = foundation::UiViewDefinition;
  using Layer = foundation::UiCanvasLayerDefinition;
  using Views = foundation::UiViewList;

  void Open(const View& view, const Layer&, foundation::AnyUiData viewData) override;
  base::Routine OpenAsync(const View&, const Layer&, foundation::AnyUiData) override { return {}; }
  base::Routine PreloadAsync(const View&, const Layer&) override { return {}; }
  base::Routine OpenMultipleAsync(Views, const Layer&) override { return {}; }
  void Preload(const View&, const Layer&) override {}
  void OpenMultipleCloseAllOthers(const Views&, const Layer&, const std::vector<foundation::AnyUiData>&) override {}
  void Close(const View& view, const Layer&) override { closed.push_back(view.UiViewName); }
  void CloseAllByLayer(const Layer&) override {}
  void CloseAllByLayerExcept(const Layer&, const Views&) override {}
  void CloseAllExceptLayers(const foundation::UiLayerList&) override {}
  void CloseAll() override {}
  void Unload(const View&, const Layer&) override {}
  void UnloadAllByLayer(const Layer&) override {}
  void UnloadAll() override {}
  bool IsAnyOpen(const foundation::UiLayerList&) const override { return false; }
  void SetLayerVisibility(const Layer&, bool) override {}
  bool BackButtonPressed() override { return false; }

  std::vector<std::string> opened, closed;
  std::vector<foundation::AnyUiData> data;
};

class CountedBlocker final : public interfaces::IInteractionBlockService {
 public:
  void ShowBlocker() override {
    ++count;
    ++shown;
  }
  void HideBlocker() override { --count; }
  void Reset() override { count = 0; }
  int count = 0;
  int shown = 0;
};

// Notes what the game's statistics would hear of the player, a line each.
class NotedSteps final : public ITracker {
 public:
  void ActivateApp(bool) override {}
  void EnterScreen(const std::string& screen, const std::string&) override { steps += screen + "\n"; }
  void ScreenAction(const std::string& screen, const std::string& action) override {
    steps += screen + ": " + action + "\n";
  }
  void SetUserInteractionDuringLoadingStep() override {}
  void LoadingStep(const std::string&) override {}
  void Ftue(const std::string& stepId, const shared::FtueValues&) override { steps += stepId + "\n"; }
  void FlushPreLoginEvents() override {}
  std::string steps;
};

struct FixedDevice final : platform::IDeviceIdentity {
  std::string GetDeviceId() override { return "device"; }
  std::optional<std::int32_t> GetSignatureHash() override { return signer; }
  std::optional<std::int32_t> signer;
};

// The outside world of an app's backend client, played by the test.
class ScriptedBackend {
 public:
  explicit ScriptedBackend(base::Clock& clock);

  // Left to the test: the UI system, the dispatcher and the message bus.
  void Install(base::Container& container);

  base::ServerClock serverClock;
  interfaces::GameConfig gameConfig;
  interfaces::BuildTimeSettings buildTimeSettings;
  FirebaseSettings firebaseSettings{"skt-prod", "http://{serviceName}host/{urlRequest}", "Default/v1", ""};
  BackendSettings backendSettings{shared::GameId::Skat};
  ScriptedHttpClient http;
  ScriptedSignIn signIn;
  ScriptedDocuments documents;
  CountedBlocker blocker;
  FixedDevice device;
};

struct SteppedTime {
  base::SteppedClock clock;
  base::MainLoop loop{clock};
};

// All that the backend's client needs around it. Views are only noted.
class BackendTest : public testing::Test, protected SteppedTime, protected ScriptedBackend {
 protected:
  BackendTest();
  ~BackendTest() override;

  void Step(double seconds);

  NotedViews views;
  base::Container container;
};

}  // namespace backend
