#include "service/document_store.h"

#include <algorithm>
#include <boost/json/serialize.hpp>

#include "base/json.h"

namespace service {
namespace {

shared::DocumentMap Parse(const std::string& text) {
  return shared::FieldsFromJson(base::ParseJson(text));
}

std::string_view NameOf(std::string_view path) {
  return path.substr(path.rfind('/') + 1);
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

std::vector<Document> DocumentStore::ReadCollection(std::string_view path) const {
  auto rows = database.Prepare("SELECT name, fields FROM documents WHERE collection = ? ORDER BY name");
  rows.Bind(path);
  std::vector<Document> documents;
  while (rows.Step()) documents.push_back({std::string(path) + '/' + rows.Text(0), Parse(rows.Text(1))});
  return documents;
}

void DocumentStore::Write(std::string_view path, const shared::DocumentMap& fields) {
  database.Prepare("INSERT OR REPLACE INTO documents VALUES (?, ?, ?)")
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

void DocumentStore::Publish() {
  const auto paths = std::exchange(changed, {});
  if (paths.empty()) return;
  const auto informed = observers;
  for (DocumentObserver* observer : informed) observer->OnDocumentsChanged(paths);
}

Transaction::Transaction(DocumentStore& documentStore) : store(documentStore) {
  store.database.Run("BEGIN IMMEDIATE");
}

Transaction::~Transaction() {
  if (!open) return;
  store.changed.clear();
  try {
    store.database.Run("ROLLBACK");
  } catch (const DatabaseError&) {
    // The database has rolled back by itself; whatever broke it is on its way up already.
  }
}

void Transaction::Commit() {
  store.database.Run("COMMIT");
  open = false;
  store.Publish();
}

}  // namespace service
