#include "shared/firebase/document_record.h"

#include <cmath>
#include <fmt/format.h>

#include "base/json.h"
#include "base/text.h"

namespace shared {
namespace {

using base::MemberType;
using base::RecordType;
using base::ValueKind;
using base::ValueType;

constexpr std::string_view VersionKey = "V";

DocumentValue ToDocumentValue(const ValueType& type, void* value);
void FromDocumentValue(const ValueType& type, void* value, const DocumentValue& stored);

template <class Work>
void At(const std::string& place, const Work& work) {
  try {
    work();
  } catch (const DocumentError& error) {
    throw error.Below(place);
  }
}

bool IsLink(const ValueType& type) {
  return type.kind == ValueKind::Record && &type.record() == &base::RecordOf<DocumentLink>();
}

// Stored numbers are 64 bits wide and older documents hold some as text, so numbers and texts convert into each other.
std::int64_t ToInteger(const DocumentValue& stored) {
  if (const auto* number = stored.As<std::int64_t>()) return *number;
  if (const auto* flag = stored.As<bool>()) return *flag ? 1 : 0;
  if (const auto* number = stored.As<double>(); number && std::abs(*number) < 9e18) {
    return static_cast<std::int64_t>(std::nearbyint(*number));
  }
  const auto* text = stored.As<std::string>();
  const auto parsed = text ? base::ReadNumber<std::int64_t>(*text) : std::nullopt;
  if (!parsed) throw DocumentError("not a whole number");
  return *parsed;
}

double ToDouble(const DocumentValue& stored) {
  if (const auto* number = stored.As<double>()) return *number;
  const auto* text = stored.As<std::string>();
  if (const auto parsed = text ? base::ReadNumber<double>(*text) : std::nullopt) return *parsed;
  return static_cast<double>(ToInteger(stored));
}

bool ToBool(const DocumentValue& stored) {
  if (const auto* flag = stored.As<bool>()) return *flag;
  if (const auto* text = stored.As<std::string>()) {
    if (*text == "True" || *text == "true") return true;
    if (*text == "False" || *text == "false") return false;
  }
  return ToDouble(stored) != 0;
}

std::string ToText(const DocumentValue& stored) {
  if (const auto* text = stored.As<std::string>()) return *text;
  if (const auto* number = stored.As<std::int64_t>()) return std::to_string(*number);
  if (const auto* number = stored.As<double>()) return fmt::format("{}", *number);
  if (const auto* flag = stored.As<bool>()) return *flag ? "True" : "False";
  throw DocumentError("not a text");
}

std::string KeyToText(const ValueType& type, const void* key) {
  if (type.kind == ValueKind::Text) return *static_cast<const std::string*>(key);
  const std::int64_t number = type.getInteger(key);
  const char* name = type.kind == ValueKind::Enumeration ? type.enumeration().NameOf(number) : nullptr;
  return name ? name : std::to_string(number);
}

void KeyFromText(const ValueType& type, void* key, const std::string& text) {
  if (type.kind == ValueKind::Text) {
    *static_cast<std::string*>(key) = text;
    return;
  }
  const auto named = type.kind == ValueKind::Enumeration ? type.enumeration().ValueOf(text) : std::nullopt;
  if (!type.setInteger(key, named ? *named : ToInteger(text))) throw DocumentError("number out of range");
}

DocumentList StoreList(const ValueType& type, const void* value) {
  DocumentList list;
  const std::size_t size = type.size(value);
  list.reserve(size);
  for (std::size_t index = 0; index < size; ++index) {
    At(fmt::format("[{}]", index),
       [&] { list.push_back(ToDocumentValue(type.item(), const_cast<void*>(type.at(value, index)))); });
  }
  return list;
}

DocumentMap StoreMap(const ValueType& type, const void* value) {
  DocumentMap map;
  type.visit(value, [&](const void* key, const void* item) {
    std::string name = KeyToText(type.key(), key);
    At(name, [&] { map.emplace(name, ToDocumentValue(type.item(), const_cast<void*>(item))); });
  });
  return map;
}

void ReadList(const ValueType& type, void* value, const DocumentList& list) {
  type.reset(value);
  if (!type.append && list.size() != type.size(value)) {
    throw DocumentError(fmt::format("not {} elements", type.size(value)));
  }
  for (std::size_t index = 0; index < list.size(); ++index) {
    At(fmt::format("[{}]", index), [&] {
      const auto read = [&](void* item) { FromDocumentValue(type.item(), item, list[index]); };
      if (type.append) {
        type.append(value, read);
      } else {
        read(const_cast<void*>(type.at(value, index)));
      }
    });
  }
}

void ReadMap(const ValueType& type, void* value, const DocumentMap& fields) {
  type.reset(value);
  for (const auto& [name, field] : fields) {
    At(name, [&] {
      type.insert(
          value, [&](void* key) { KeyFromText(type.key(), key, name); },
          [&](void* item) { FromDocumentValue(type.item(), item, field); });
    });
  }
}

template <class T>
const T& Expect(const DocumentValue& stored, std::string_view problem) {
  if (const T* found = stored.As<T>()) return *found;
  throw DocumentError(std::string{problem});
}

DocumentValue ToDocumentValue(const ValueType& type, void* value) {
  switch (type.kind) {
    case ValueKind::Bool:
      return *static_cast<bool*>(value);
    case ValueKind::Integer:
    case ValueKind::Unsigned:
    case ValueKind::Enumeration:
      return type.getInteger(value);
    case ValueKind::Float:
      return double{*static_cast<float*>(value)};
    case ValueKind::Double:
      return *static_cast<double*>(value);
    case ValueKind::Text:
      return *static_cast<std::string*>(value);
    case ValueKind::Time:
      return *static_cast<base::TimePoint*>(value);
    case ValueKind::Free:
      return DocumentFromJson(*static_cast<base::FreeValue*>(value));
    case ValueKind::Optional: {
      const void* inner = type.get(value);
      return inner ? ToDocumentValue(type.item(), const_cast<void*>(inner)) : DocumentValue{};
    }
    case ValueKind::List:
      return StoreList(type, value);
    case ValueKind::Map:
      return StoreMap(type, value);
    case ValueKind::Record:
      if (IsLink(type)) return *static_cast<DocumentLink*>(value);
      return WriteDocument(type.record(), value);
    case ValueKind::Duration:
    case ValueKind::Bytes:
    case ValueKind::Any:
      break;
  }
  throw DocumentError("documents hold no such value");
}

void FromDocumentValue(const ValueType& type, void* value, const DocumentValue& stored) {
  if (stored.IsNull()) {
    type.reset(value);
    return;
  }
  switch (type.kind) {
    case ValueKind::Bool:
      *static_cast<bool*>(value) = ToBool(stored);
      return;
    case ValueKind::Integer:
    case ValueKind::Unsigned:
    case ValueKind::Enumeration:
      if (!type.setInteger(value, ToInteger(stored))) throw DocumentError("number out of range");
      return;
    case ValueKind::Float:
      *static_cast<float*>(value) = static_cast<float>(ToDouble(stored));
      return;
    case ValueKind::Double:
      *static_cast<double*>(value) = ToDouble(stored);
      return;
    case ValueKind::Text:
      *static_cast<std::string*>(value) = ToText(stored);
      return;
    case ValueKind::Time:
      *static_cast<base::TimePoint*>(value) = Expect<base::TimePoint>(stored, "not a time");
      return;
    case ValueKind::Free:
      *static_cast<base::FreeValue*>(value) = DocumentToJson(stored);
      return;
    case ValueKind::Optional:
      FromDocumentValue(type.item(), type.emplace(value), stored);
      return;
    case ValueKind::List:
      ReadList(type, value, Expect<DocumentList>(stored, "not a list"));
      return;
    case ValueKind::Map:
      ReadMap(type, value, Expect<DocumentMap>(stored, "not a map"));
      return;
    case ValueKind::Record:
      if (IsLink(type)) {
        *static_cast<DocumentLink*>(value) = Expect<DocumentLink>(stored, "not a link");
      } else {
        ReadDocument(type.record(), value, Expect<DocumentMap>(stored, "not a record"));
      }
      return;
    case ValueKind::Duration:
    case ValueKind::Bytes:
    case ValueKind::Any:
      break;
  }
  throw DocumentError("documents hold no such value");
}

}  // namespace

DocumentMap WriteDocument(const RecordType& record, void* value) {
  if (record.downgrade) record.downgrade(value);
  DocumentMap fields;
  for (const MemberType& member : record.members) {
    if (!member.storedAs) continue;
    At(member.storedAs, [&] {
      const bool added = fields.emplace(member.storedAs, ToDocumentValue(*member.type, member.In(value))).second;
      if (!added) {
        throw base::Error(fmt::format("Duplicate FirestoreData property name: '{}'", member.storedAs));
      }
    });
  }
  return fields;
}

void ReadDocument(const RecordType& record, void* value, const DocumentMap& fields) {
  for (const auto& [name, field] : fields) {
    const MemberType* member = record.FindStored(name);
    if (!member || (record.upgrade && name == VersionKey)) continue;
    At(name, [&] { FromDocumentValue(*member->type, member->In(value), field); });
  }
  if (!record.upgrade) return;
  std::uint16_t storedVersion = 0;
  if (const DocumentValue* version = FindField(fields, VersionKey))
    FromDocumentValue(base::TypeOf<std::uint16_t>(), &storedVersion, *version);
  record.upgrade(value, storedVersion);
}

}  // namespace shared
