#pragma once

#include <functional>
#include <memory>
#include <string>

#include "backend/firebase/firebase_service.h"
#include "base/container.h"
#include "base/task.h"
#include "platform/documents/firestore.h"

namespace backend {

// What the two listeners below share: they start once, wait for the first delivery, count what was read, and stop with
// their owner or with the scene.
class FirestoreListener {
 public:
  FirestoreListener(const FirestoreListener&) = delete;
  FirestoreListener& operator=(const FirestoreListener&) = delete;
  ~FirestoreListener();

  // Nothing is delivered after this. A caller that still waits for the first delivery gets Cancelled.
  void StopListen();

 protected:
  FirestoreListener() = default;

  // False, with a line in the log, when it listens already.
  bool CanStart() const;
  void Started(std::unique_ptr<platform::ListenerRegistration> newRegistration, std::string newDescription);
  void Count(const platform::DocumentSnapshot& document);
  // Runs the callback. The first time, its end or its exception also ends the wait for the first delivery.
  void Deliver(const std::function<void()>& callback);
  // Done after the first delivery; cancelled when nothing listens.
  base::Task<> FirstDelivery() const;
  // Fails the wait for the first delivery.
  platform::IDocumentClient::Refusal OnRefused();

 private:
  base::Inject<IFirebaseService> firebaseService;
  std::unique_ptr<platform::ListenerRegistration> registration;
  std::shared_ptr<base::TaskSource<>> firstDelivery;
  std::string description;
};

// Listens to one document, even while it does not exist. A service that needs it has a member:
//   DocumentListener listener;
//   co_await listener.StartListenAsync(reference, [this](const auto& document) { OnChanged(document); });
class DocumentListener final : public FirestoreListener {
 public:
  using Action = std::function<void(const platform::DocumentSnapshot&)>;
  using Predicate = std::function<bool(const platform::DocumentSnapshot&)>;

  // Snapshots that the predicate refuses are ignored.
  void StartListen(const platform::DocumentReference& documentReference, Action action, Predicate predicate = {});
  base::Task<> StartListenAsync(const platform::DocumentReference& documentReference, Action action,
                                Predicate predicate = {});
};

// Listens to the documents that match a query. The name is for the log.
class QueryListener final : public FirestoreListener {
 public:
  using Action = platform::IDocumentClient::Listener;

  void StartListen(const platform::Query& query, Action action, const std::string& queryName);
  base::Task<> StartListenAsync(const platform::Query& query, Action action, const std::string& queryName);
};

}  // namespace backend
