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
#include "foundation/message_bus.h"
#include "interfaces/ui_catalog.h"
#include "platform/social/local_social.h"

namespace backend {

// Answers from a list that the test fills; keeps what was sent.
class ScriptedHttpClient final : public platform::IHttpClient {
 public:
  base::Task<platform::HttpReply> Send(platform::HttpRequest request) override {
    requests.push_back(std::move(request));
    if (replies.empty()) throw std::logic_error("No reply prepared for " + requests.back().Url);
    auto reply = std::move(replies.front());
    replies.pop_front();
    return base::Task<platform::HttpReply>::FromResult(std::move(reply));
  }
  std::size_t CallsUnderWay() const override { return 0; }

  void Reply(int status, std::string body = "", platform::HttpHeaders headers = {}) {
    const auto outcome = status == 0    ? platform::HttpOutcome::ConnectionError
                         : status < 400 ? platform::HttpOutcome::Success
                                        : platform::HttpOutcome::ProtocolError;
    replies.push_back(
        {.Outcome = outcome, .ErrorText = "refused", .Status = status, .Headers = std::move(headers), .Body = body});
  }
  std::string HeaderOf(std::size_t request, const std::string& name) const {
    platform::HttpReply reader{.Headers = requests.at(request).Headers};
    const std::string* value = reader.FindHeader(name);
    return value ? *value : "";
  }

  std::deque<platform::HttpReply> replies;
  std::vector<platform::HttpRequest> requests;
};

// Somebody is signed in, and the test decides when his tokens come.
class ScriptedSignIn final : public platform::ISignInClient {
 public:
  ScriptedSignIn() { user.emplace().UserId = "anna"; }

  const std::optional<shared::SignedInUser>& CurrentUser() const override { return user; }
  const std::string& LostUserId() const override { return lostUserId; }
  base::Task<shared::SignedInUser> SignInAnonymously() override { return Refuse(); }
  base::Task<shared::SignedInUser> SignInWithCustomToken(std::string) override { return Refuse(); }
  base::Task<shared::SignedInUser> SignInWithCredential(platform::AuthCredential) override {
    if (!acceptsCredentials) return Refuse();
    providerCalls += "enter ";
    if (!user) user.emplace().UserId = "anna";
    return base::Task<shared::SignedInUser>::FromResult(*user);
  }
  void SignOut() override { Change(""); }
  base::Task<shared::SignedInUser> LinkWithCredential(platform::AuthCredential) override {
    return ChangeProviders("link ");
  }
  base::Task<shared::SignedInUser> UnlinkProvider(std::string) override { return ChangeProviders("unlink "); }
  base::Task<std::string> GetIdToken(bool) override {
    ++tokenRequests;
    if (!isSlow) return base::Task<std::string>::FromResult(token);
    return pending.emplace_back().GetTask();
  }

  void Change(const std::string& userId) {
    user.reset();
    if (!userId.empty()) user.emplace().UserId = userId;
    IdTokenChanged.Raise();
  }
  void Fail(std::size_t request) {
    pending.at(request).SetError(std::make_exception_ptr(platform::SignInError("out of reach", false)));
  }

  std::optional<shared::SignedInUser> user;
  std::string lostUserId;
  std::string token = "token";
  int tokenRequests = 0;
  // What happened to outside accounts, and why it is going to fail; an empty reason lets it pass.
  std::string providerCalls;
  std::deque<std::string> refusals;
  bool acceptsCredentials = false;
  // Each request waits in `pending` for the test to answer it.
  bool isSlow = false;
  std::deque<base::TaskSource<std::string>> pending;

 private:
  base::Task<shared::SignedInUser> ChangeProviders(const char* call) {
    providerCalls += call;
    const std::string reason = refusals.empty() ? "" : refusals.front();
    if (!refusals.empty()) refusals.pop_front();
    if (!reason.empty()) throw platform::SignInError(reason, true);
    return base::Task<shared::SignedInUser>::FromResult(*user);
  }
  static base::Task<shared::SignedInUser> Refuse() { throw platform::SignInError("refused", true); }
};

class ScriptedSecondSignIn final : public platform::ISecondSignIn {
 public:
  platform::ISignInClient& Client() override { return client; }
  ScriptedSignIn client;
};

// Documents in memory; listeners hear at once of what the test puts there.
class ScriptedDocuments final : public platform::IDocumentClient {
 public:
  // All documents of a collection, whatever the conditions are.
  base::Task<std::vector<platform::DocumentSnapshot>> Get(shared::DocumentRequest request, platform::Source) override {
    std::vector<platform::DocumentSnapshot> found;
    for (const auto& [path, fields] : contents) {
      if (path.starts_with(request.Path + "/")) found.emplace_back(path, fields);
    }
    return base::Task<std::vector<platform::DocumentSnapshot>>::FromResult(std::move(found));
  }
  base::Task<platform::DocumentSnapshot> GetDocument(std::string path, platform::Source) override {
    return base::Task<platform::DocumentSnapshot>::FromResult(Find(path));
  }
  std::unique_ptr<platform::ListenerRegistration> Listen(shared::DocumentRequest request, Listener listener,
                                                         Refusal refusal) override {
    struct Registration final : platform::ListenerRegistration {
      explicit Registration(ScriptedDocuments& owner, int registrationId) : documents(owner), id(registrationId) {}
      ~Registration() override { documents.listeners.erase(id); }
      ScriptedDocuments& documents;
      int id;
    };
    listeners[++lastId] = {request.Path, std::move(listener)};
    refusals[lastId] = std::move(refusal);
    return std::make_unique<Registration>(*this, lastId);
  }
  base::Task<> Merge(std::string path, shared::DocumentMap fields) override {
    ++writes;
    if (isWriteRefused) throw base::Error("refused");
    auto& kept = contents[path];
    for (auto& [name, value] : fields) kept[name] = value;
    return pendingWrite ? pendingWrite->GetTask() : base::Task<>::Done();
  }
  void EnableNetwork() override {}
  void DisableNetwork() override {}

  platform::DocumentSnapshot Find(const std::string& path) const {
    const auto found = contents.find(path);
    return platform::DocumentSnapshot(path, found == contents.end() ? std::nullopt : std::optional{found->second});
  }
  // Tells the listeners of the path how it is now.
  void Deliver(const std::string& path) {
    const auto now = listeners;
    for (const auto& [id, listener] : now) {
      if (listener.first == path && listeners.contains(id)) {
        listener.second({{Find(path)}, platform::FindChanges({}, {Find(path)})});
      }
    }
  }

  // Tells the listeners of a collection what lies there now.
  void DeliverCollection(const std::string& path) {
    std::vector<platform::DocumentSnapshot> found;
    for (const auto& [documentPath, fields] : contents) {
      if (documentPath.starts_with(path + "/")) found.emplace_back(documentPath, fields);
    }
    const auto changes = platform::FindChanges(std::exchange(delivered[path], found), found);
    const auto now = listeners;
    for (const auto& [id, listener] : now) {
      if (listener.first == path && listeners.contains(id)) listener.second({found, changes});
    }
  }

  // Tells all listeners; a query finds nothing.
  void DeliverAll() {
    const auto now = listeners;
    for (const auto& [id, listener] : now) {
      const bool isDocument = std::count(listener.first.begin(), listener.first.end(), '/') % 2 == 1;
      if (!listeners.contains(id)) continue;
      if (isDocument) {
        Deliver(listener.first);
      } else {
        listener.second({});
      }
    }
  }

  std::map<std::string, shared::DocumentMap> contents;
  std::map<int, std::pair<std::string, Listener>> listeners;
  std::map<int, Refusal> refusals;
  // By collection, at the last time.
  std::map<std::string, std::vector<platform::DocumentSnapshot>> delivered;
  int lastId = 0;
  int writes = 0;
  bool isWriteRefused = false;
  std::optional<base::TaskSource<>> pendingWrite;
};

// Notes which views would open and close.
class NotedViews : public foundation::IUiSystem {
 public:
  using View = foundation::UiViewDefinition;
  using Layer = foundation::UiCanvasLayerDefinition;
  using Views = foundation::UiViewList;

  void Open(const View& view, const Layer&, foundation::AnyUiData viewData) override {
    opened.push_back(view.UiViewName);
    data.push_back(std::move(viewData));
  }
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

class FixedDevice final : public platform::IDeviceIdentity {
 public:
  std::string GetDeviceId() override { return "device"; }
  std::optional<std::int32_t> GetSignatureHash() override { return {}; }
};

// The outside world of an app's backend client, played by the test.
class ScriptedBackend {
 public:
  explicit ScriptedBackend(base::Clock& clock) : serverClock(clock) {
    gameConfig.GameId = shared::GameId::Skat;
    gameConfig.EnvironmentId = shared::EnvironmentId::Production;
  }

  // Left to the test: the UI system, the dispatcher and the message bus.
  void Install(base::Container& container) {
    container.Instance<ScriptedHttpClient, platform::IHttpClient>(http);
    container.Instance<ScriptedSignIn, platform::ISignInClient>(signIn);
    container.Single<ScriptedSecondSignIn, platform::ISecondSignIn>();
    container.Instance<ScriptedDocuments, platform::IDocumentClient>(documents);
    container.Instance<CountedBlocker, interfaces::IInteractionBlockService>(blocker);
    container.Instance(gameConfig);
    container.Instance(buildTimeSettings);
    container.Instance(serverClock);
    container.Instance(firebaseSettings);
    container.Instance(backendSettings);
    container.Single<FixedDevice, platform::IDeviceIdentity>();
    container.Single<platform::LocalPlayGames, platform::IPlayGames>();
    container.Single<platform::LocalAnalytics, platform::IAnalytics>();
    container.Single<interfaces::UiCatalog>();
    container.Single<DummyFacebookService, IFacebookService>();
    container.Single<FacebookIntegrationSettings>(FacebookIntegrationSettings{.AppId = "app"});
    container.Single<ClientIdentity>();
    container.Single<BlockingCallView, IBlockingCallView>();
    container.Single<BackendVersionAffinityService>();
    container.Single<IdTokenCache>();
    container.Single<FirebaseService, IFirebaseService>();
    container.Single<BackendService, IBackendService>();
  }

  base::ServerClock serverClock;
  interfaces::GameConfig gameConfig;
  interfaces::BuildTimeSettings buildTimeSettings;
  FirebaseSettings firebaseSettings{"skt-prod", "http://{serviceName}host/{urlRequest}", "Default/v1", ""};
  BackendSettings backendSettings{shared::GameId::Skat};
  ScriptedHttpClient http;
  ScriptedSignIn signIn;
  ScriptedDocuments documents;
  CountedBlocker blocker;
};

struct SteppedTime {
  base::SteppedClock clock;
  base::MainLoop loop{clock};
};

// All that the client's way to the backend stands on. Views are only noted.
class BackendTest : public testing::Test, protected SteppedTime, protected ScriptedBackend {
 protected:
  BackendTest() : ScriptedBackend(clock) {
    container.Instance<NotedViews, foundation::IUiSystem>(views);
    container.Single<foundation::MainThreadDispatcher, foundation::IMainThreadDispatcher>();
    container.Single<foundation::MessageBus, foundation::IMessageBus>();
    Install(container);
  }
  ~BackendTest() override { container.Stop(); }

  void Step(double seconds) {
    clock.Step(base::FromSeconds(seconds));
    loop.RunFrame();
  }

  NotedViews views;
  base::Container container;
};

}  // namespace backend
