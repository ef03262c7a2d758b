#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "base/task.h"
#include "platform/documents/document_snapshot.h"

namespace platform {

// Where a document may come from. Default: the service, or the cache when it can't be reached.
enum class Source { Default, Server, Cache };

// A running listener. It stops with this object.
class ListenerRegistration {
 public:
  virtual ~ListenerRegistration() = default;
};

// Access to the documents of the game. Main thread only.
class IDocumentClient {
 public:
  using Listener = std::function<void(const QuerySnapshot&)>;
  // The service has refused the request: the listener hears nothing more.
  using Refusal = std::function<void(const std::string& reason)>;

  virtual ~IDocumentClient() = default;
  // `request` names a collection and conditions. Both calls fail when neither the service nor the cache has an answer.
  virtual base::Task<std::vector<DocumentSnapshot>> Get(shared::DocumentRequest request, Source source) = 0;
  virtual base::Task<DocumentSnapshot> GetDocument(std::string path, Source source) = 0;
  // Calls `listener` with the first result, even an empty one, and then after each change. Never inside this call.
  virtual std::unique_ptr<ListenerRegistration> Listen(shared::DocumentRequest request, Listener listener,
                                                       Refusal refusal = {}) = 0;
  // Ends when the service has saved the document.
  virtual base::Task<> Merge(std::string path, shared::DocumentMap fields) = 0;

  virtual void EnableNetwork() = 0;
  // From now on callers get only what is in the cache.
  virtual void DisableNetwork() = 0;
};

// One document, whether it exists or not.
class DocumentReference {
 public:
  // Refers to nothing.
  DocumentReference() = default;
  DocumentReference(IDocumentClient& documentClient, std::string documentPath)
      : client(&documentClient), path(std::move(documentPath)) {}

  explicit operator bool() const { return client != nullptr; }
  const std::string& Path() const { return path; }
  std::string Id() const { return path.substr(path.rfind('/') + 1); }

  base::Task<DocumentSnapshot> GetSnapshotAsync(Source source = Source::Default) const {
    return client->GetDocument(path, source);
  }
  std::unique_ptr<ListenerRegistration> Listen(std::function<void(const DocumentSnapshot&)> callback,
                                               IDocumentClient::Refusal refusal = {}) const {
    const auto first = [callback = std::move(callback)](const QuerySnapshot& result) {
      callback(result.Documents.front());
    };
    return client->Listen({.Path = path}, first, std::move(refusal));
  }
  // Fields that aren't named keep their values.
  base::Task<> MergeAsync(shared::DocumentMap fields) const { return client->Merge(path, std::move(fields)); }

  bool operator==(const DocumentReference&) const = default;

 private:
  IDocumentClient* client = nullptr;
  std::string path;
};

// Documents of one collection. Each condition returns a new query and leaves this one unchanged.
class Query {
 public:
  // Asks for nothing.
  Query() = default;
  Query(IDocumentClient& documentClient, std::string collectionPath)
      : client(&documentClient), request{.Path = std::move(collectionPath)} {}

  explicit operator bool() const { return client != nullptr; }

  Query WhereEqualTo(const std::string& field, const shared::DocumentValue& value) const {
    return Where(field, shared::FieldComparison::Equal, value);
  }
  Query WhereGreaterThan(const std::string& field, const shared::DocumentValue& value) const {
    return Where(field, shared::FieldComparison::Greater, value);
  }
  Query WhereLessThan(const std::string& field, const shared::DocumentValue& value) const {
    return Where(field, shared::FieldComparison::Less, value);
  }
  Query OrderByDescending(const std::string& field) const {
    Query changed = *this;
    changed.request.OrderByDescending = field;
    return changed;
  }
  Query Limit(int count) const {
    Query changed = *this;
    changed.request.Limit = count;
    return changed;
  }

  base::Task<std::vector<DocumentSnapshot>> GetSnapshotAsync(Source source = Source::Default) const {
    return client->Get(request, source);
  }
  std::unique_ptr<ListenerRegistration> Listen(IDocumentClient::Listener callback,
                                               IDocumentClient::Refusal refusal = {}) const {
    return client->Listen(request, std::move(callback), std::move(refusal));
  }

  // For log lines.
  std::string ToString() const { return base::ToJson(request, {.writeNulls = false, .writeDefaults = false}); }

 protected:
  const std::string& Path() const { return request.Path; }
  IDocumentClient* client = nullptr;

 private:
  Query Where(const std::string& field, shared::FieldComparison comparison, const shared::DocumentValue& value) const {
    Query changed = *this;
    changed.request.Conditions.push_back({field, comparison, shared::DocumentToJson(value)});
    return changed;
  }

  shared::DocumentRequest request;
};

class CollectionReference final : public Query {
 public:
  using Query::Path;
  using Query::Query;
  DocumentReference Document(const std::string& name) const { return {*client, Path() + "/" + name}; }
};

// The documents of one game.
class FirebaseFirestore {
 public:
  explicit FirebaseFirestore(IDocumentClient& documentClient) : client(documentClient) {}

  CollectionReference Collection(std::string path) const { return {client, std::move(path)}; }
  DocumentReference Document(std::string path) const { return {client, std::move(path)}; }
  void EnableNetwork() const { client.EnableNetwork(); }
  void DisableNetwork() const { client.DisableNetwork(); }

 private:
  IDocumentClient& client;
};

}  // namespace platform
