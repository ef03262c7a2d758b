#include "platform/documents/document_snapshot.h"

#include <map>

namespace platform {

DocumentSnapshot::DocumentSnapshot(std::string documentPath, std::optional<shared::DocumentMap> documentFields,
                                   bool fromCache)
    : path(std::move(documentPath)), isFromCache(fromCache) {
  if (documentFields) fields = std::make_shared<const shared::DocumentMap>(std::move(*documentFields));
}

DocumentSnapshot DocumentSnapshot::FromCache() const {
  DocumentSnapshot copy = *this;
  copy.isFromCache = true;
  return copy;
}

const shared::DocumentMap& DocumentSnapshot::ToDictionary() const {
  static const shared::DocumentMap nothing;
  return fields ? *fields : nothing;
}

bool DocumentSnapshot::operator==(const DocumentSnapshot& other) const {
  return path == other.path && Exists() == other.Exists() &&
         (fields == other.fields || ToDictionary() == other.ToDictionary());
}

std::vector<DocumentChange> FindChanges(const std::vector<DocumentSnapshot>& before,
                                        const std::vector<DocumentSnapshot>& after) {
  using Type = DocumentChange::Type;
  std::map<std::string_view, int> oldPlaces;
  for (const DocumentSnapshot& document : before) {
    oldPlaces.emplace(document.Path(), static_cast<int>(oldPlaces.size()));
  }

  std::vector<DocumentChange> changes;
  for (int place = 0; place < static_cast<int>(after.size()); ++place) {
    const DocumentSnapshot& document = after[static_cast<std::size_t>(place)];
    const auto old = oldPlaces.extract(document.Path());
    if (old.empty()) {
      changes.push_back({Type::Added, document, -1, place});
    } else if (document != before[static_cast<std::size_t>(old.mapped())]) {
      changes.push_back({Type::Modified, document, old.mapped(), place});
    }
  }

  std::vector<DocumentChange> removed;
  for (const auto& [path, place] : oldPlaces) {
    removed.push_back({Type::Removed, before[static_cast<std::size_t>(place)], place, -1});
  }
  changes.insert(changes.begin(), removed.begin(), removed.end());
  return changes;
}

}  // namespace platform
