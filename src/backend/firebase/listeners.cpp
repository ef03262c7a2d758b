#include "backend/firebase/listeners.h"

#include "base/log.h"

namespace backend {

FirestoreListener::~FirestoreListener() {
  // Safe even when the Firebase service is gone: it stops all listeners when it ends.
  StopListen();
}

void FirestoreListener::StopListen() {
  if (!registration) return;
  base::LogInfo("Stop listen for path updates: {}", description);
  registration.reset();
  firebaseService->UnregisterFirestoreListener(*this);
  if (const auto waiting = std::exchange(firstDelivery, nullptr)) waiting->TryCancel();
}

bool FirestoreListener::CanStart() const {
  if (registration) base::LogInfo("Already listening for updates");
  return !registration;
}

void FirestoreListener::Started(std::unique_ptr<platform::ListenerRegistration> newRegistration,
                                std::string newDescription) {
  registration = std::move(newRegistration);
  description = std::move(newDescription);
  firstDelivery = std::make_shared<base::TaskSource<>>();
  firebaseService->RegisterFirestoreListener(*this);
}

void FirestoreListener::Count(const platform::DocumentSnapshot& document) {
  ++firebaseService->FirestoreReads;
  if (document.IsFromCache()) ++firebaseService->FirestoreReadsFromCache;
}

void FirestoreListener::Deliver(const std::function<void()>& callback) {
  // The callback may stop this listener and start it anew.
  const auto waiting = firstDelivery;
  try {
    callback();
    waiting->TrySetResult();
  } catch (...) {
    if (!waiting->TrySetError(std::current_exception())) throw;
  }
}

base::Task<> FirestoreListener::FirstDelivery() const {
  if (firstDelivery) return firstDelivery->GetTask();
  base::TaskSource<> refused;
  refused.TryCancel();
  return refused.GetTask();
}

platform::IDocumentClient::Refusal FirestoreListener::OnRefused() {
  return
      [this](const std::string& reason) { firstDelivery->TrySetError(std::make_exception_ptr(base::Error(reason))); };
}

void DocumentListener::StartListen(const platform::DocumentReference& documentReference, Action action,
                                   Predicate predicate) {
  if (!documentReference) return base::LogError("No DocumentReference set");
  if (!action) return base::LogError("No callback set");
  if (!CanStart()) return;
  base::LogInfo("Start listen for path updates: {}", documentReference.Path());
  auto hear = [this, action = std::move(action), predicate = std::move(predicate)](const auto& document) {
    if (predicate && !predicate(document)) return;
    Count(document);
    Deliver([&] { action(document); });
  };
  Started(documentReference.Listen(std::move(hear), OnRefused()), documentReference.Path());
}

base::Task<> DocumentListener::StartListenAsync(const platform::DocumentReference& documentReference, Action action,
                                                Predicate predicate) {
  StartListen(documentReference, std::move(action), std::move(predicate));
  return FirstDelivery();
}

void QueryListener::StartListen(const platform::Query& query, Action action, const std::string& queryName) {
  if (!query) return base::LogError("No query set");
  if (!CanStart()) return;
  const std::string description = query.ToString() + " " + queryName;
  base::LogInfo("Start listen for query updates: {}", description);
  auto hear = [this, action = std::move(action)](const platform::QuerySnapshot& result) {
    for (const platform::DocumentChange& change : result.Changes) Count(change.Document);
    Deliver([&] { action(result); });
  };
  Started(query.Listen(std::move(hear), OnRefused()), description);
}

base::Task<> QueryListener::StartListenAsync(const platform::Query& query, Action action,
                                             const std::string& queryName) {
  StartListen(query, std::move(action), queryName);
  return FirstDelivery();
}

}  // namespace backend
