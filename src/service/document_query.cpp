#include "service/document_query.h"

#include <algorithm>
#include <optional>

namespace service {
namespace {

// Numbers compare with numbers of either kind, other values only with their own kind.
std::optional<std::partial_ordering> Compare(const shared::DocumentValue& left, const shared::DocumentValue& right) {
  const auto number = [](const shared::DocumentValue& value) -> std::optional<double> {
    if (const auto* whole = value.As<std::int64_t>()) return static_cast<double>(*whole);
    if (const auto* real = value.As<double>()) return *real;
    return std::nullopt;
  };
  if (const auto first = number(left), second = number(right); first && second) return *first <=> *second;
  if (left.index() != right.index()) return std::nullopt;
  if (const auto* text = left.As<std::string>()) return *text <=> *right.As<std::string>();
  if (const auto* time = left.As<base::TimePoint>()) return *time <=> *right.As<base::TimePoint>();
  if (left == right) return std::partial_ordering::equivalent;
  return std::nullopt;
}

struct Condition {
  std::string field;
  shared::FieldComparison comparison;
  shared::DocumentValue value;

  bool Holds(const shared::DocumentMap& fields) const {
    const auto* found = shared::FindField(fields, field);
    const auto order = found ? Compare(*found, value) : std::nullopt;
    if (!order) return false;
    switch (comparison) {
      case shared::FieldComparison::Equal:
        return *order == 0;
      case shared::FieldComparison::Greater:
        return *order > 0;
      case shared::FieldComparison::Less:
        return *order < 0;
    }
    return false;
  }
};

void OrderDescending(std::vector<Document>& documents, const std::string& field) {
  std::erase_if(documents, [&](const Document& document) { return !shared::FindField(document.fields, field); });
  std::stable_sort(documents.begin(), documents.end(), [&](const Document& left, const Document& right) {
    const auto order = Compare(*shared::FindField(left.fields, field), *shared::FindField(right.fields, field));
    return order && *order > 0;
  });
}

}  // namespace

std::vector<shared::DocumentContent> Find(const DocumentStore& store, const shared::DocumentRequest& request) {
  if (IsDocumentPath(request.Path)) {
    const auto fields = store.Read(request.Path);
    if (!fields) return {{request.Path, std::nullopt}};
    return {{request.Path, base::FreeValue(shared::DocumentToJson(*fields))}};
  }

  std::vector<Condition> conditions;
  for (const auto& [field, comparison, value] : request.Conditions)
    conditions.push_back({field, comparison, shared::DocumentFromJson(value)});
  std::vector<Document> documents = store.ReadCollection(request.Path);
  std::erase_if(documents, [&](const Document& document) {
    return !std::all_of(conditions.begin(), conditions.end(),
                        [&](const Condition& condition) { return condition.Holds(document.fields); });
  });
  if (!request.OrderByDescending.empty()) OrderDescending(documents, request.OrderByDescending);
  if (request.Limit > 0 && documents.size() > static_cast<std::size_t>(request.Limit))
    documents.resize(static_cast<std::size_t>(request.Limit));

  std::vector<shared::DocumentContent> found;
  for (const Document& document : documents)
    found.push_back({document.path, base::FreeValue(shared::DocumentToJson(document.fields))});
  return found;
}

bool Concerns(const shared::DocumentRequest& request, const std::set<std::string>& changedPaths) {
  if (IsDocumentPath(request.Path)) return changedPaths.contains(request.Path);
  const std::string start = request.Path + '/';
  for (auto path = changedPaths.lower_bound(start); path != changedPaths.end() && path->starts_with(start); ++path)
    if (ParentOf(*path) == request.Path) return true;
  return false;
}

}  // namespace service
