#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "shared/firebase/document_record.h"
#include "shared/wire/documents.h"

namespace platform {

// A document as it was at one moment. Copies are cheap.
class DocumentSnapshot {
 public:
  // Without fields: there is no such document.
  explicit DocumentSnapshot(std::string documentPath, std::optional<shared::DocumentMap> documentFields = {},
                            bool fromCache = false);

  const std::string& Path() const { return path; }
  // The last part of the path.
  std::string Id() const { return path.substr(path.rfind('/') + 1); }
  bool Exists() const { return fields != nullptr; }
  // Seen earlier, and perhaps out of date: the service could not be reached.
  bool IsFromCache() const { return isFromCache; }
  DocumentSnapshot FromCache() const;

  // Empty for a missing document.
  const shared::DocumentMap& ToDictionary() const;
  // None for a missing document. Throws a shared::DocumentError when the fields don't fit.
  template <class Record>
  std::optional<Record> ConvertTo() const {
    return fields ? std::optional{shared::FromDocument<Record>(*fields)} : std::nullopt;
  }

  // Whether path and content are the same.
  bool operator==(const DocumentSnapshot& other) const;

 private:
  std::string path;
  std::shared_ptr<const shared::DocumentMap> fields;
  bool isFromCache;
};

struct DocumentChange {
  enum class Type { Added, Modified, Removed };

  Type ChangeType = Type::Added;
  // The new state; for a removed document the last one.
  DocumentSnapshot Document;
  // Places in the results before and after; -1 for none.
  int OldIndex = -1;
  int NewIndex = -1;
};

// The documents that fit a query at one moment.
struct QuerySnapshot {
  std::vector<DocumentSnapshot> Documents;
  // Compared with the previous result; in the first one everything is new.
  std::vector<DocumentChange> Changes;
};

// Changes come in this order: removed, then added and modified by their new place.
std::vector<DocumentChange> FindChanges(const std::vector<DocumentSnapshot>& before,
                                        const std::vector<DocumentSnapshot>& after);

}  // namespace platform
