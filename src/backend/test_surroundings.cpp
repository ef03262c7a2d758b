#include "backend/test_surroundings.h"

namespace backend {
namespace {

class ScriptedSecondSignIn final : public platform::ISecondSignIn {
 public:
  platform::ISignInClient& Client() override { return client; }
  ScriptedSignIn client;
};

}  // namespace

base::Task<platform::HttpReply> ScriptedHttpClient::Send(platform::HttpRequest request) {
  requests.push_back(std::move(request));
  if (replies.empty()) throw std::logic_error("No reply prepared for " + requests.back().Url);
  auto reply = std::move(replies.front());
  replies.pop_front();
  return base::Task<platform::HttpReply>::FromResult(std::move(reply));
}

void ScriptedHttpClient::Reply(int status, std::string body, platform::HttpHeaders headers) {
  const auto outcome = status == 0    ? platform::HttpOutcome::ConnectionError
                       : status < 400 ? platform::HttpOutcome::Success
                                      : platform::HttpOutcome::ProtocolError;
  replies.push_back(
      {.Outcome = outcome, .ErrorText = "refused", .Status = status, .Headers = std::move(headers), .Body = body});
}

std::string ScriptedHttpClient::HeaderOf(std::size_t request, const std::string& name) const {
  platform::HttpReply reader{.Headers = requests.at(request).Headers};
  const std::string* value = reader.FindHeader(name);
  return value ? *value : "";
}

ScriptedSignIn::ScriptedSignIn() {
  user.emplace().UserId = "anna";
}

base::Task<shared::SignedInUser> ScriptedSignIn::SignInWithCredential(platform::AuthCredential) {
  if (!acceptsCredentials) return Refuse();
  providerCalls += "enter ";
  if (!user) user.emplace().UserId = "anna";
  return base::Task<shared::SignedInUser>::FromResult(*user);
}

base::Task<std::string> ScriptedSignIn::GetIdToken(bool) {
  ++tokenRequests;
  if (!isSlow) return base::Task<std::string>::FromResult(token);
  return pending.emplace_back().GetTask();
}

void ScriptedSignIn::Change(const std::string& userId) {
  user.reset();
  if (!userId.empty()) user.emplace().UserId = userId;
  IdTokenChanged.Raise();
}

void ScriptedSignIn::Fail(std::size_t request) {
  pending.at(request).SetError(std::make_exception_ptr(platform::SignInError("out of reach", false)));
}

base::Task<shared::SignedInUser> ScriptedSignIn::ChangeProviders(const char* call) {
  providerCalls += call;
  const std::string reason = refusals.empty() ? "" : refusals.front();
  if (!refusals.empty()) refusals.pop_front();
  if (!reason.empty()) throw platform::SignInError(reason, true);
  return base::Task<shared::SignedInUser>::FromResult(*user);
}

base::Task<shared::SignedInUser> ScriptedSignIn::Refuse() {
  throw platform::SignInError("refused", true);
}

base::Task<std::vector<platform::DocumentSnapshot>> ScriptedDocuments::Get(shared::DocumentRequest request,
                                                                           platform::Source) {
  std::vector<platform::DocumentSnapshot> found;
  for (const auto& [path, fields] : contents) {
    if (path.starts_with(request.Path + "/")) found.emplace_back(path, fields);
  }
  return base::Task<std::vector<platform::DocumentSnapshot>>::FromResult(std::move(found));
}

base::Task<platform::DocumentSnapshot> ScriptedDocuments::GetDocument(std::string path, platform::Source) {
  return pendingRead ? pendingRead->GetTask() : base::Task<platform::DocumentSnapshot>::FromResult(Find(path));
}

std::unique_ptr<platform::ListenerRegistration> ScriptedDocuments::Listen(shared::DocumentRequest request,
                                                                          Listener listener, Refusal refusal) {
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

base::Task<> ScriptedDocuments::Merge(std::string path, shared::DocumentMap fields) {
  ++writes;
  if (isWriteRefused) throw base::Error("refused");
  auto& kept = contents[path];
  for (auto& [name, value] : fields) kept[name] = value;
  return pendingWrite ? pendingWrite->GetTask() : base::Task<>::Done();
}

platform::DocumentSnapshot ScriptedDocuments::Find(const std::string& path) const {
  const auto found = contents.find(path);
  return platform::DocumentSnapshot(path, found == contents.end() ? std::nullopt : std::optional{found->second});
}

void ScriptedDocuments::Deliver(const std::string& path) {
  const auto now = listeners;
  for (const auto& [id, listener] : now) {
    if (listener.first == path && listeners.contains(id)) {
      listener.second({{Find(path)}, platform::FindChanges({}, {Find(path)})});
    }
  }
}

void ScriptedDocuments::DeliverCollection(const std::string& path) {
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

void ScriptedDocuments::DeliverAll() {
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

void NotedViews::Open(const View& view, const Layer&, foundation::AnyUiData viewData) {
  opened.push_back(view.UiViewName);
  data.push_back(std::move(viewData));
}

ScriptedBackend::ScriptedBackend(base::Clock& clock) : serverClock(clock) {
  gameConfig.GameId = shared::GameId::Skat;
  gameConfig.EnvironmentId = shared::EnvironmentId::Production;
}

void ScriptedBackend::Install(base::Container& container) {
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
  container.Instance<FixedDevice, platform::IDeviceIdentity>(device);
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

BackendTest::BackendTest() : ScriptedBackend(clock) {
  container.Instance<NotedViews, foundation::IUiSystem>(views);
  container.Single<foundation::MainThreadDispatcher, foundation::IMainThreadDispatcher>();
  container.Single<foundation::MessageBus, foundation::IMessageBus>();
  Install(container);
}

BackendTest::~BackendTest() {
  container.Stop();
}

void BackendTest::Step(double seconds) {
  clock.Step(base::FromSeconds(seconds));
  loop.RunFrame();
}

}  // namespace backend
