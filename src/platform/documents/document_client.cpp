#include "platform/documents/document_client.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

#include "base/log.h"
#include "platform/device_identity.h"
#include "shared/wire/backend_response.h"

namespace platform {
namespace {

// The longest delays in seconds after the first, the second and every later failure. They stay short, since a player
// whose connection is back is waiting. Half of each delay is random, so that apps that have lost the service together
// don't all return at the same moment.
constexpr std::array<double, 3> Delays{1, 2, 5};
// After this many failures in a row the service counts as unreachable.
constexpr std::size_t PatientAttempts = 3;
constexpr base::JsonProfile Profile{.writeNulls = false};

std::string CacheKey(shared::DocumentRequest request) {
  request.Id = 0;
  return base::ToJson(request, Profile);
}

std::vector<DocumentSnapshot> ReadDocuments(const shared::DocumentAnswer& answer) {
  std::vector<DocumentSnapshot> documents;
  for (const shared::DocumentContent& content : answer.Documents) {
    documents.emplace_back(content.Path,
                           content.Fields ? std::optional{shared::FieldsFromJson(*content.Fields)} : std::nullopt);
  }
  return documents;
}

}  // namespace

class DocumentClient::Registration final : public ListenerRegistration {
 public:
  Registration(std::weak_ptr<DocumentClient*> documentClient, int questionId)
      : client(std::move(documentClient)), id(questionId) {}
  ~Registration() override {
    const auto running = client.lock();
    if (!running || (*running)->questions.erase(id) == 0) return;
    if ((*running)->socket) (*running)->Send({.Id = id, .Operation = shared::DocumentOperation::Stop});
  }

 private:
  std::weak_ptr<DocumentClient*> client;
  int id;
};

void DocumentClient::Initialize() {
  signIn->IdTokenChanged.Subscribe(*this, [this] { OnIdTokenChanged(); });
}

void DocumentClient::Dispose() {
  self.reset();
  socket.reset();
  questions.clear();
}

base::Task<std::vector<DocumentSnapshot>> DocumentClient::Get(shared::DocumentRequest request, Source source) {
  const std::string key = CacheKey(request);
  std::string problem = "Never seen before";
  if (source != Source::Cache) {
    try {
      co_return co_await AskOnce(std::move(request));
    } catch (const DocumentsUnavailable& error) {
      if (source == Source::Server) throw;
      problem = error.what();
    }
  }
  const auto known = cache.find(key);
  if (known == cache.end()) throw DocumentsUnavailable(problem);
  Documents documents;
  for (const DocumentSnapshot& document : known->second) documents.push_back(document.FromCache());
  co_return documents;
}

base::Task<DocumentSnapshot> DocumentClient::GetDocument(std::string path, Source source) {
  co_return (co_await Get({.Path = std::move(path)}, source)).at(0);
}

std::unique_ptr<ListenerRegistration> DocumentClient::Listen(shared::DocumentRequest request, Listener listener,
                                                             Refusal refusal) {
  request.Operation = shared::DocumentOperation::Listen;
  const int id = Ask({.request = std::move(request), .listener = std::move(listener), .refusal = std::move(refusal)});
  return std::make_unique<Registration>(self, id);
}

base::Task<> DocumentClient::Merge(std::string path, shared::DocumentMap fields) {
  co_await AskOnce({.Operation = shared::DocumentOperation::Write,
                    .Path = std::move(path),
                    .Fields = base::FreeValue(shared::DocumentToJson(fields))});
}

void DocumentClient::EnableNetwork() {
  isNetworkEnabled = true;
  ConnectWhenNeeded();
}

void DocumentClient::DisableNetwork() {
  isNetworkEnabled = false;
  connecting.Stop();
  socket.reset();
  GiveUp("The network is switched off");
}

std::size_t DocumentClient::CallsUnderWay() const {
  return static_cast<std::size_t>(
      std::count_if(questions.begin(), questions.end(), [](const auto& entry) { return !entry.second->lastAnswer; }));
}

base::Task<std::vector<DocumentSnapshot>> DocumentClient::AskOnce(shared::DocumentRequest request) {
  base::TaskSource<Documents> outcome;
  const auto answer = outcome.GetTask();
  Ask({.request = std::move(request), .outcome = std::move(outcome)});
  return answer;
}

int DocumentClient::Ask(Question question) {
  const int id = question.request.Id = ++lastId;
  const auto asked = questions.emplace(id, std::make_shared<Question>(std::move(question))).first->second;
  if (socket) {
    Send(asked->request);
  } else {
    ConnectWhenNeeded();
  }
  return id;
}

void DocumentClient::Send(const shared::DocumentRequest& request) const {
  socket->Send(base::ToJson(request, Profile));
}

void DocumentClient::ConnectWhenNeeded() {
  if (!isNetworkEnabled) return GiveUp("The network is switched off");
  if (!signIn->CurrentUser()) return GiveUp("Nobody is signed in");
  if (socket || questions.empty() || !connecting.IsDone()) return;
  connecting = Connect();
}

base::Routine DocumentClient::Connect() {
  std::string token;
  while (token.empty()) {
    if (failures > 0)
      co_await base::RealSeconds(Delays[std::min(failures, Delays.size()) - 1] * (1 - random.NextDouble() / 2));
    if (!signIn->CurrentUser()) co_return;
    connectedUser = signIn->CurrentUser()->UserId;
    try {
      // The last connection may have ended because its token had expired.
      token = co_await signIn->GetIdToken(failures > 0);
    } catch (const base::Error& error) {
      if (++failures >= PatientAttempts) GiveUp(error.what());
    }
    // Starts over when somebody else has signed in meanwhile.
    if (!signIn->CurrentUser() || signIn->CurrentUser()->UserId != connectedUser) token.clear();
  }
  socket = sockets->Connect(
      {.Url = address + "/" + shared::DocumentsRoute,
       .Headers = {{"Authorization", "Bearer " + token}, {shared::HttpHeaderKeys::SessionId, SessionId()}}},
      {.OnOpened = {},
       .OnMessage = [this](const std::string& message) { OnMessage(message); },
       .OnClosed = [this](const std::string& reason, int) { OnClosed(reason); }});
  for (const auto& [id, question] : questions) Send(question->request);
}

void DocumentClient::OnIdTokenChanged() {
  const auto& user = signIn->CurrentUser();
  if (socket && (!user || user->UserId != connectedUser)) socket.reset();
  ConnectWhenNeeded();
}

void DocumentClient::OnClosed(const std::string& reason) {
  base::LogInfo("Documents: {}", reason);
  socket.reset();
  if (++failures >= PatientAttempts) GiveUp(reason);
  ConnectWhenNeeded();
}

void DocumentClient::OnMessage(const std::string& message) {
  failures = 0;
  const auto answer = base::FromJson<shared::DocumentAnswer>(message);
  const auto found = questions.find(answer.Id);
  if (found == questions.end()) return;

  const auto question = found->second;
  if (question->outcome || !answer.Error.empty()) questions.erase(found);
  if (answer.Error.empty()) return OnAnswer(question, ReadDocuments(answer));
  if (question->outcome) {
    question->outcome->TrySetError(std::make_exception_ptr(base::Error(answer.Error)));
  } else {
    base::LogError("Nothing is heard of {} any more: {}", question->request.Path, answer.Error);
    if (question->refusal) question->refusal(answer.Error);
  }
}

void DocumentClient::OnAnswer(const std::shared_ptr<Question>& question, Documents documents) {
  if (question->request.Operation != shared::DocumentOperation::Write) {
    shared::DocumentRequest request = question->request;
    request.Operation = shared::DocumentOperation::Get;
    cache[CacheKey(std::move(request))] = documents;
  }
  if (question->outcome) {
    question->outcome->TrySetResult(std::move(documents));
    return;
  }
  QuerySnapshot snapshot{documents, FindChanges(question->lastAnswer.value_or(Documents{}), documents)};
  // After a lost connection the same answer comes again.
  const bool isNews = !question->lastAnswer || !snapshot.Changes.empty();
  question->lastAnswer = std::move(documents);
  if (isNews) question->listener(snapshot);
}

void DocumentClient::GiveUp(const std::string& reason) {
  std::vector<std::shared_ptr<Question>> waiting;
  for (auto entry = questions.begin(); entry != questions.end();) {
    if (entry->second->outcome) waiting.push_back(entry->second);
    entry = entry->second->outcome ? questions.erase(entry) : std::next(entry);
  }
  for (const auto& question : waiting) {
    question->outcome->TrySetError(std::make_exception_ptr(DocumentsUnavailable(reason)));
  }
}

}  // namespace platform
