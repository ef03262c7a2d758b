#include "shared/wire/document_value.h"

#include "base/json.h"

namespace shared {
namespace {

constexpr std::string_view TimeKey = "$time";
constexpr std::string_view LinkKey = "$link";

boost::json::object Tagged(std::string_view key, std::string_view text) {
  boost::json::object object;
  object[key] = text;
  return object;
}

const boost::json::string* FindTagged(const boost::json::object& object, std::string_view key) {
  const auto* value = object.size() == 1 ? object.if_contains(key) : nullptr;
  return value ? value->if_string() : nullptr;
}

struct JsonWriter {
  boost::json::value operator()(std::monostate) const { return nullptr; }
  boost::json::value operator()(bool value) const { return value; }
  boost::json::value operator()(std::int64_t value) const { return value; }
  boost::json::value operator()(double value) const { return value; }
  boost::json::value operator()(const std::string& value) const { return boost::json::string(value); }
  boost::json::value operator()(base::TimePoint value) const { return Tagged(TimeKey, base::FormatIsoTime(value)); }
  boost::json::value operator()(const DocumentLink& value) const { return Tagged(LinkKey, value.Path); }
  boost::json::value operator()(const DocumentList& values) const {
    boost::json::array array;
    array.reserve(values.size());
    for (const DocumentValue& value : values) array.push_back(DocumentToJson(value));
    return array;
  }
  boost::json::value operator()(const DocumentMap& fields) const { return DocumentToJson(fields); }
};

DocumentValue ReadObject(const boost::json::object& object) {
  if (const auto* text = FindTagged(object, TimeKey)) {
    const auto time = base::ParseIsoTime(*text);
    if (!time) throw base::JsonError("not a time: " + std::string(*text));
    return *time;
  }
  if (const auto* path = FindTagged(object, LinkKey)) return DocumentLink{std::string(*path)};
  DocumentMap fields;
  for (const auto& [key, value] : object) {
    const std::string_view name = key;
    fields.emplace(name.starts_with("$$") ? name.substr(1) : name, DocumentFromJson(value));
  }
  return fields;
}

}  // namespace

const DocumentValue* FindField(const DocumentMap& fields, std::string_view path) {
  const auto dot = path.find('.');
  const auto found = fields.find(path.substr(0, dot));
  if (found == fields.end()) return nullptr;
  if (dot == std::string_view::npos) return &found->second;
  const auto* inner = found->second.As<DocumentMap>();
  return inner ? FindField(*inner, path.substr(dot + 1)) : nullptr;
}

void MergeFields(DocumentMap& fields, const DocumentMap& changes) {
  for (const auto& [name, change] : changes) {
    DocumentValue& field = fields[name];
    auto* inner = field.As<DocumentMap>();
    const auto* innerChanges = change.As<DocumentMap>();
    if (inner && innerChanges) {
      MergeFields(*inner, *innerChanges);
    } else {
      field = change;
    }
  }
}

boost::json::value DocumentToJson(const DocumentValue& value) {
  return std::visit(JsonWriter{}, static_cast<const DocumentValue::variant&>(value));
}

boost::json::object DocumentToJson(const DocumentMap& fields) {
  boost::json::object object;
  for (const auto& [name, value] : fields) object[name.starts_with('$') ? '$' + name : name] = DocumentToJson(value);
  return object;
}

DocumentValue DocumentFromJson(const boost::json::value& json) {
  switch (json.kind()) {
    case boost::json::kind::null:
      return {};
    case boost::json::kind::bool_:
      return json.get_bool();
    case boost::json::kind::int64:
      return json.get_int64();
    case boost::json::kind::uint64:
      return static_cast<double>(json.get_uint64());
    case boost::json::kind::double_:
      return json.get_double();
    case boost::json::kind::string:
      return std::string(json.get_string());
    case boost::json::kind::array: {
      DocumentList values;
      for (const boost::json::value& value : json.get_array()) values.push_back(DocumentFromJson(value));
      return values;
    }
    case boost::json::kind::object:
      return ReadObject(json.get_object());
  }
  return {};
}

DocumentMap FieldsFromJson(const boost::json::value& json) {
  if (!json.is_object()) throw base::JsonError("not an object");
  DocumentValue value = DocumentFromJson(json);
  auto* fields = value.As<DocumentMap>();
  if (!fields) throw base::JsonError("not the fields of a document");
  return std::move(*fields);
}

}  // namespace shared
