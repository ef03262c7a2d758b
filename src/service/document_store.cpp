#include "service/document_store.h"

#include <algorithm>
#include <boost/json/serialize.hpp>

#include "base/json.h"

namespace service {
namespace {

shared::DocumentMap Parse(const std::string& text) {
  return shared::FieldsFromJson(base::ParseJson(text));
}

}  // namespace

bool IsDocumentPath(std::string_view path) {
  return std::count(path.begin(), path.end(), '/') % 2 == 1;
}

bool IsPath(std::string_view path) {
  return !path.empty() && path.size() <= 1000 && path.front() != '/' && path.back() != '/' &&
         path.find("//") == std::string_view::npos;
}

std::string_view ParentOf(std::string_view path) {
  return path.substr(0, path.rfind('/'));
}

std::string_view NameOf(std::string_view path) {
  return path.substr(path.rfind('/') + 1);
}

DocumentStore::DocumentStore(Database& storeDatabase) : database(storeDatabase) {
  database.Run(
      "CREATE TABLE IF NOT EXISTS documents (collection TEXT, name TEXT, fields TEXT,"
      " PRIMARY KEY (collection, name)) WITHOUT ROWID");
}

std::optional<shared::DocumentMap> DocumentStore::Read(std::string_view path) const {
  auto rows = database.Prepare("SELECT fields FROM documents WHERE collection = ? AND name = ?");
  if (!rows.Bind(ParentOf(path)).Bind(NameOf(path)).Step()) return std::nullopt;
  return Parse(rows.Text(0));
}

bool DocumentStore::Contains(std::string_view path) const {
  auto rows = database.Prepare("SELECT 1 FROM documents WHERE collection = ? AND name = ?");
  return rows.Bind(ParentOf(path)).Bind(NameOf(path)).Step();
}

std::vector<Document> DocumentStore::ReadCollection(std::string_view path, std::string_view nameStart) const {
  // All names that begin with `nameStart`: no character sorts after 1114111, the last one of Unicode.
  auto rows = database.Prepare(
      "SELECT name, fields FROM documents WHERE collection = ? AND name BETWEEN ? AND ? || char(1114111) ORDER BY "
      "name");
  rows.Bind(path).Bind(nameStart).Bind(nameStart);
  std::vector<Document> documents;
  while (rows.Step()) {
    std::string documentPath = std::string(path) + '/' + rows.Text(0);
    try {
      documents.push_back({documentPath, Parse(rows.Text(1))});
    } catch (const base::JsonError&) {
      base::LogException(std::current_exception(), documentPath);
    }
  }
  return documents;
}

void DocumentStore::Write(std::string_view path, const shared::DocumentMap& fields) {
  // An unchanged document isn't written again, since that would need room on the disk.
  database
      .Prepare(
          "INSERT INTO documents VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET fields = excluded.fields"
          " WHERE fields IS NOT excluded.fields")
      .Bind(ParentOf(path))
      .Bind(NameOf(path))
      .Bind(boost::json::serialize(shared::DocumentToJson(fields)))
      .Run();
  changed.emplace(path);
}

void DocumentStore::Remove(std::string_view path) {
  database.Prepare("DELETE FROM documents WHERE collection = ? AND name = ?")
      .Bind(ParentOf(path))
      .Bind(NameOf(path))
      .Run();
  changed.emplace(path);
}

void DocumentStore::PutAside(std::string_view path) {
  std::string aside;
  int number = 0;
  do {
    aside = "Damaged/" + std::to_string(++number) + '/' + std::string(path);
  } while (Contains(aside));
  database.Prepare("UPDATE documents SET collection = ? WHERE collection = ? AND name = ?")
      .Bind(ParentOf(aside))
      .Bind(ParentOf(path))
      .Bind(NameOf(path))
      .Run();
  changed.emplace(path);
  // Each game has a database of its own.
  auto files = database.Prepare("PRAGMA database_list");
  files.Step();
  base::LogError("{} can't be read, and begins anew. The old one now lies in {} as {}.", path, files.Text(2), aside);
}

void DocumentStore::Publish() {
  const auto paths = std::exchange(changed, {});
  if (paths.empty()) return;
  const auto informed = observers;
  for (DocumentObserver* observer : informed) {
    try {
      observer->OnDocumentsChanged(paths);
    } catch (const std::exception&) {
      base::LogException(std::current_exception(), "Listener");
    }
  }
}

Transaction::Transaction(DocumentStore& documentStore) : store(documentStore), isPart(store.openTransactions > 0) {
  store.database.Run(isPart ? "SAVEPOINT part" : "BEGIN IMMEDIATE");
  ++store.openTransactions;
}

Transaction::~Transaction() {
  if (!open) return;
  --store.openTransactions;
  // A part that is rolled back leaves its paths in `changed`: observers then find nothing new, which does no harm.
  if (!isPart) store.changed.clear();
  // After some errors, as on a full disk, the database has done so by itself.
  if (!store.database.IsInTransaction()) return;
  try {
    store.database.Run(isPart ? "ROLLBACK TO part; RELEASE part" : "ROLLBACK");
  } catch (const DatabaseError&) {
    // The original error is on its way to the caller.
  }
}

void Transaction::Commit() {
  store.database.Run(isPart ? "RELEASE part" : "COMMIT");
  --store.openTransactions;
  open = false;
  if (!isPart) store.Publish();
}

}  // namespace service
