#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/log.h"
#include "service/database.h"
#include "shared/wire/document_value.h"

namespace service {

// Everything that apps can see is below this document.
inline constexpr std::string_view Root = "Default/v1";

struct Document {
  std::string path;
  shared::DocumentMap fields;
};

// Is told of all changed documents after their transaction has committed.
class DocumentObserver {
 public:
  virtual void OnDocumentsChanged(const std::set<std::string>& paths) = 0;

 protected:
  ~DocumentObserver() = default;
};

// All documents by their path: an odd number of names is a collection, an even one a document.
class DocumentStore {
 public:
  explicit DocumentStore(Database& storeDatabase);

  std::optional<shared::DocumentMap> Read(std::string_view path) const;
  // True even if the document can't be read.
  bool Contains(std::string_view path) const;
  // The documents right below `path` whose names begin with `nameStart`, in order. What can't be read is left out.
  std::vector<Document> ReadCollection(std::string_view path, std::string_view nameStart = {}) const;

  // Only within a transaction.
  void Write(std::string_view path, const shared::DocumentMap& fields);
  void Remove(std::string_view path);
  // For a document that can't be read: it is gone for everybody, but stays in the database, below "Damaged/1" or the
  // next free number, until somebody mends it by hand.
  void PutAside(std::string_view path);
  // Whether an error has undone the running transaction: what is written from now on would be saved without the rest.
  bool HasLostTransaction() const { return openTransactions > 0 && !database.IsInTransaction(); }

  void Add(DocumentObserver& observer) { observers.push_back(&observer); }
  void Remove(DocumentObserver& observer) { std::erase(observers, &observer); }

 private:
  friend class Transaction;
  void Publish();

  Database& database;
  std::set<std::string> changed;
  std::vector<DocumentObserver*> observers;
  int openTransactions = 0;
};

// Everything written during its life takes effect at Commit(), or not at all. A nested one is a part of the outer one.
class Transaction {
 public:
  explicit Transaction(DocumentStore& documentStore);
  Transaction(const Transaction&) = delete;
  Transaction& operator=(const Transaction&) = delete;
  ~Transaction();
  void Commit();

 private:
  DocumentStore& store;
  const bool isPart;
  bool open = true;
};

// Does `work` for one record among many: a failure is undone and logged, and doesn't stop the others unless it has
// undone them, too.
template <class Work>
bool Attempt(DocumentStore& store, std::string_view what, Work work) try {
  Transaction transaction(store);
  work();
  transaction.Commit();
  return true;
} catch (const std::exception&) {
  base::LogException(std::current_exception(), what);
  if (store.HasLostTransaction()) throw;
  return false;
}

bool IsDocumentPath(std::string_view path);
// No empty names, and no slash at either end.
bool IsPath(std::string_view path);
std::string_view ParentOf(std::string_view path);
std::string_view NameOf(std::string_view path);

}  // namespace service
