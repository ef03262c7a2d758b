#include "base/json.h"

#include <boost/json/src.hpp>
#include <charconv>
#include <cmath>
#include <fmt/format.h>
#include <limits>

#include "base/codec.h"

namespace base {
namespace {

constexpr int MaxDepth = 64;
constexpr std::string_view TypeTag = "$type";

void AppendText(std::string& out, std::string_view text) {
  out += boost::json::serialize(boost::json::string_view{text.data(), text.size()});
}

// The shortest text that reads back as the same number, always with a point or an exponent.
template <class Number>
void AppendNumber(std::string& out, Number number) {
  if (!std::isfinite(number)) {
    AppendText(out, std::isnan(number) ? "NaN" : number > 0 ? "Infinity" : "-Infinity");
    return;
  }
  std::string text = fmt::format("{}", number);
  if (text.find_first_of(".e") == std::string::npos) text += ".0";
  out += text;
}

// Writes a value of any described type as JSON text.
class Writer {
 public:
  explicit Writer(const JsonProfile& jsonProfile) : profile(jsonProfile) {}

  void Write(const ValueType& type, const void* value, bool byName = false) {
    switch (type.kind) {
      case ValueKind::Bool:
        out += *static_cast<const bool*>(value) ? "true" : "false";
        return;
      case ValueKind::Integer:
        out += fmt::format_int(type.getInteger(value)).c_str();
        return;
      case ValueKind::Unsigned:
        out += fmt::format_int(*static_cast<const std::uint64_t*>(value)).c_str();
        return;
      case ValueKind::Float:
        AppendNumber(out, *static_cast<const float*>(value));
        return;
      case ValueKind::Double:
        AppendNumber(out, *static_cast<const double*>(value));
        return;
      case ValueKind::Text:
        AppendText(out, *static_cast<const std::string*>(value));
        return;
      case ValueKind::Enumeration:
        WriteEnumeration(type, value, byName);
        return;
      case ValueKind::Time:
        AppendText(out, FormatIsoTime(*static_cast<const TimePoint*>(value)));
        return;
      case ValueKind::Duration:
        AppendText(out, FormatDuration(*static_cast<const Duration*>(value)));
        return;
      case ValueKind::Bytes:
        AppendText(out, ToBase64(*static_cast<const std::vector<std::uint8_t>*>(value)));
        return;
      case ValueKind::Free:
        out += boost::json::serialize(*static_cast<const FreeValue*>(value));
        return;
      case ValueKind::Optional:
        WriteOptional(type, value, byName);
        return;
      case ValueKind::List:
        WriteList(type, value, byName);
        return;
      case ValueKind::Map:
        WriteMap(type, value, byName);
        return;
      case ValueKind::Record:
        WriteRecord(type.record(), value, {});
        return;
      case ValueKind::Any:
        WriteAny(type, value);
        return;
    }
  }

  std::string out;

 private:
  void WriteEnumeration(const ValueType& type, const void* value, bool byName) {
    const std::int64_t number = type.getInteger(value);
    const char* name = byName || profile.enumerationsByName ? type.enumeration().NameOf(number) : nullptr;
    if (name) {
      AppendText(out, name);
    } else {
      out += fmt::format_int(number).c_str();
    }
  }

  void WriteOptional(const ValueType& type, const void* value, bool byName) {
    const void* inner = type.get(value);
    if (inner) {
      Write(type.item(), inner, byName);
    } else {
      out += "null";
    }
  }

  void WriteList(const ValueType& type, const void* value, bool byName) {
    const std::size_t size = type.size(value);
    Open('[');
    for (std::size_t index = 0; index < size; ++index) {
      Next(index == 0);
      Write(type.item(), type.at(value, index), byName);
    }
    Close(']', size == 0);
  }

  void WriteMap(const ValueType& type, const void* value, bool byName) {
    bool first = true;
    Open('{');
    type.visit(value, [&](const void* key, const void* item) {
      Next(first);
      first = false;
      WriteKey(type.key(), key);
      Write(type.item(), item, byName);
    });
    Close('}', first);
  }

  void WriteKey(const ValueType& type, const void* key) {
    if (type.kind == ValueKind::Text) {
      AppendText(out, *static_cast<const std::string*>(key));
    } else if (type.kind == ValueKind::Enumeration) {
      WriteEnumeration(type, key, true);
    } else {
      AppendText(out, fmt::format_int(type.getInteger(key)).c_str());
    }
    out += profile.indented ? ": " : ":";
  }

  void WriteAny(const ValueType& type, const void* value) {
    std::type_index dynamicType = typeid(void);
    const void* record = type.getAny(value, dynamicType);
    if (!record) {
      out += "null";
      return;
    }
    const auto* entry = profile.types ? profile.types->FindType(type.family(), dynamicType) : nullptr;
    if (!entry) throw JsonError(fmt::format("{} has no type tag", BareName(dynamicType)));
    WriteRecord(entry->record(), record, dynamicType == type.family() ? std::string_view{} : entry->tag);
  }

  void WriteRecord(const RecordType& record, const void* value, std::string_view tag) {
    bool first = true;
    Open('{');
    const auto name = [&](std::string_view text) {
      Next(first);
      first = false;
      AppendText(out, text);
      out += profile.indented ? ": " : ":";
    };
    if (!tag.empty()) {
      name(TypeTag);
      AppendText(out, tag);
    }
    for (const MemberType& member : record.members) {
      if (!member.sentAs || !IsWritten(member, member.In(value))) continue;
      name(member.sentAs);
      Write(*member.type, member.In(value), member.sentByName);
    }
    Close('}', first);
  }

  bool IsWritten(const MemberType& member, const void* value) const {
    if (member.alwaysSent) return true;
    if (!profile.writeNulls && IsNull(*member.type, value)) return false;
    if (profile.writeDefaults) return true;
    if (member.declaredDefault) return !member.type->equal(value, member.declaredDefault.get());
    return !IsEmpty(*member.type, value);
  }

  static bool IsNull(const ValueType& type, const void* value) {
    std::type_index ignored = typeid(void);
    if (type.kind == ValueKind::Optional) return !type.get(value);
    if (type.kind == ValueKind::Any) return !type.getAny(value, ignored);
    return type.kind == ValueKind::Free && static_cast<const FreeValue*>(value)->is_null();
  }

  // What counts as the default of a member that declares none: 0, false, null and NoTime, but not "" or [].
  static bool IsEmpty(const ValueType& type, const void* value) {
    switch (type.kind) {
      case ValueKind::Bool:
        return !*static_cast<const bool*>(value);
      case ValueKind::Integer:
      case ValueKind::Unsigned:
      case ValueKind::Enumeration:
        return type.getInteger(value) == 0;
      case ValueKind::Float:
        return *static_cast<const float*>(value) == 0;
      case ValueKind::Double:
        return *static_cast<const double*>(value) == 0;
      case ValueKind::Time:
        return *static_cast<const TimePoint*>(value) == NoTime;
      case ValueKind::Duration:
        return *static_cast<const Duration*>(value) == Duration{};
      default:
        return IsNull(type, value);
    }
  }

  void Open(char bracket) {
    out += bracket;
    ++depth;
  }
  void Next(bool first) {
    if (!first) out += ',';
    if (profile.indented) Break();
  }
  void Close(char bracket, bool empty) {
    --depth;
    if (profile.indented && !empty) Break();
    out += bracket;
  }
  void Break() {
    out += '\n';
    out.append(static_cast<std::size_t>(depth) * 2, ' ');
  }

  const JsonProfile& profile;
  int depth = 0;
};

// Reads JSON into a value of any described type, and says where something does not fit.
class Reader {
 public:
  explicit Reader(const JsonProfile& jsonProfile) : profile(jsonProfile) {}

  void Read(const ValueType& type, void* value, const boost::json::value& json) {
    switch (type.kind) {
      case ValueKind::Bool:
        ReadBool(value, json);
        return;
      case ValueKind::Integer:
        ReadInteger(type, value, json);
        return;
      case ValueKind::Unsigned:
        ReadUnsigned(value, json);
        return;
      case ValueKind::Float:
        *static_cast<float*>(value) = static_cast<float>(ReadNumber(json));
        return;
      case ValueKind::Double:
        *static_cast<double*>(value) = ReadNumber(json);
        return;
      case ValueKind::Text:
        ReadText(value, json);
        return;
      case ValueKind::Enumeration:
        ReadEnumeration(type, value, json);
        return;
      case ValueKind::Time:
        ReadParsed<TimePoint>(value, json, ParseIsoTime, "not a time");
        return;
      case ValueKind::Duration:
        ReadParsed<Duration>(value, json, ParseDuration, "not a duration");
        return;
      case ValueKind::Bytes:
        ReadParsed<std::vector<std::uint8_t>>(value, json, FromBase64, "not Base64");
        return;
      case ValueKind::Free:
        *static_cast<FreeValue*>(value) = FreeValue(json);
        return;
      case ValueKind::Optional:
        ReadOptional(type, value, json);
        return;
      case ValueKind::List:
        ReadList(type, value, json);
        return;
      case ValueKind::Map:
        ReadMap(type, value, json);
        return;
      case ValueKind::Record:
        ReadRecord(type.record(), value, json);
        return;
      case ValueKind::Any:
        ReadAny(type, value, json);
        return;
    }
  }

 private:
  // Adds a step to the path in error messages while its value is read.
  class Step {
   public:
    Step(Reader& stepReader, std::string_view name, std::size_t index = 0) : reader(stepReader) {
      reader.places.push_back({name, index});
    }
    ~Step() { reader.places.pop_back(); }

   private:
    Reader& reader;
  };

  [[noreturn]] void Fail(std::string_view problem) const {
    std::string path;
    for (const auto& [name, index] : places) {
      if (name.empty()) {
        path += fmt::format("[{}]", index);
      } else {
        path += fmt::format("{}{}", path.empty() ? "" : ".", name);
      }
    }
    throw JsonError(path.empty() ? std::string{problem} : fmt::format("{}: {}", path, problem));
  }

  void ReadBool(void* value, const boost::json::value& json) const {
    if (!json.is_bool()) Fail("not true or false");
    *static_cast<bool*>(value) = json.get_bool();
  }

  void ReadInteger(const ValueType& type, void* value, const boost::json::value& json) const {
    std::int64_t number = 0;
    if (json.is_int64()) {
      number = json.get_int64();
    } else if (json.is_double() && std::abs(json.get_double()) < 9e15 &&
               json.get_double() == std::trunc(json.get_double())) {
      number = static_cast<std::int64_t>(json.get_double());
    } else if (!json.is_string() || !ParseInteger(json.get_string(), number)) {
      Fail("not a whole number");
    }
    if (!type.setInteger(value, number)) Fail("number out of range");
  }

  static bool ParseInteger(std::string_view text, std::int64_t& number) {
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), number);
    return problem == std::errc{} && end == text.data() + text.size() && !text.empty();
  }

  void ReadUnsigned(void* value, const boost::json::value& json) const {
    if (json.is_uint64()) {
      *static_cast<std::uint64_t*>(value) = json.get_uint64();
    } else if (json.is_int64() && json.get_int64() >= 0) {
      *static_cast<std::uint64_t*>(value) = static_cast<std::uint64_t>(json.get_int64());
    } else {
      Fail("not a positive whole number");
    }
  }

  double ReadNumber(const boost::json::value& json) const {
    if (json.is_double()) return json.get_double();
    if (json.is_int64()) return static_cast<double>(json.get_int64());
    if (json.is_uint64()) return static_cast<double>(json.get_uint64());
    if (json.is_string()) {
      const std::string_view text = json.get_string();
      if (text == "NaN") return std::numeric_limits<double>::quiet_NaN();
      if (text == "Infinity") return std::numeric_limits<double>::infinity();
      if (text == "-Infinity") return -std::numeric_limits<double>::infinity();
    }
    Fail("not a number");
  }

  // Null is read as an empty text; where the difference matters, the member is optional.
  void ReadText(void* value, const boost::json::value& json) const {
    auto& text = *static_cast<std::string*>(value);
    if (json.is_null()) {
      text.clear();
      return;
    }
    if (!json.is_string()) Fail("not a text");
    text = std::string_view{json.get_string()};
  }

  void ReadEnumeration(const ValueType& type, void* value, const boost::json::value& json) const {
    if (!json.is_string()) {
      ReadInteger(type, value, json);
      return;
    }
    std::int64_t number = 0;
    const std::string_view text = json.get_string();
    if (const auto known = type.enumeration().ValueOf(text)) {
      number = *known;
    } else if (!ParseInteger(text, number)) {
      Fail(fmt::format("unknown value \"{}\"", text.substr(0, 40)));
    }
    if (!type.setInteger(value, number)) Fail("number out of range");
  }

  template <class T, class Parse>
  void ReadParsed(void* value, const boost::json::value& json, Parse parse, std::string_view problem) const {
    if (json.is_null()) {
      *static_cast<T*>(value) = T{};
      return;
    }
    const auto parsed = json.is_string() ? parse(std::string_view{json.get_string()}) : std::nullopt;
    if (!parsed) Fail(problem);
    *static_cast<T*>(value) = *parsed;
  }

  void ReadOptional(const ValueType& type, void* value, const boost::json::value& json) {
    if (json.is_null()) {
      type.reset(value);
    } else {
      Read(type.item(), type.emplace(value), json);
    }
  }

  void ReadList(const ValueType& type, void* value, const boost::json::value& json) {
    type.reset(value);
    if (json.is_null()) return;
    if (!json.is_array()) Fail("not a list");
    const auto& array = json.get_array();
    if (!type.append && array.size() != type.size(value)) Fail(fmt::format("not {} elements", type.size(value)));
    for (std::size_t index = 0; index < array.size(); ++index) {
      const Step step{*this, {}, index};
      if (type.append) {
        type.append(value, [&](void* item) { Read(type.item(), item, array[index]); });
      } else {
        Read(type.item(), const_cast<void*>(type.at(value, index)), array[index]);
      }
    }
  }

  void ReadMap(const ValueType& type, void* value, const boost::json::value& json) {
    type.reset(value);
    if (json.is_null()) return;
    if (!json.is_object()) Fail("not an object");
    for (const auto& entry : json.get_object()) {
      const Step step{*this, entry.key()};
      type.insert(
          value, [&](void* key) { Read(type.key(), key, boost::json::value(entry.key())); },
          [&](void* item) { Read(type.item(), item, entry.value()); });
    }
  }

  void ReadRecord(const RecordType& record, void* value, const boost::json::value& json) {
    if (!json.is_object()) Fail("not an object");
    if (!profile.writeDefaults) RestoreDefaults(record, value);
    for (const auto& entry : json.get_object()) {
      const MemberType* member = record.FindSent(entry.key());
      if (!member && !profile.refuseUnknownMembers) continue;
      const Step step{*this, entry.key()};
      if (!member) Fail("unknown member");
      Read(*member->type, member->In(value), entry.value());
    }
  }

  static void RestoreDefaults(const RecordType& record, void* value) {
    for (const MemberType& member : record.members) {
      if (!member.declaredDefault) continue;
      // Only plain values declare a default.
      if (member.type->setInteger) {
        member.type->setInteger(member.In(value), member.type->getInteger(member.declaredDefault.get()));
      } else if (member.type->kind == ValueKind::Bool) {
        *static_cast<bool*>(member.In(value)) = *static_cast<const bool*>(member.declaredDefault.get());
      } else if (member.type->kind == ValueKind::Text) {
        *static_cast<std::string*>(member.In(value)) = *static_cast<const std::string*>(member.declaredDefault.get());
      }
    }
  }

  void ReadAny(const ValueType& type, void* value, const boost::json::value& json) {
    type.reset(value);
    if (json.is_null()) return;
    if (!json.is_object()) Fail("not an object");
    const auto* tag = json.get_object().if_contains(TypeTag);
    if (tag && !tag->is_string()) Fail("unreadable type tag");
    const std::string name = tag ? std::string{tag->get_string()} : BareName(type.family());
    const auto* entry = profile.types ? profile.types->FindTag(type.family(), name) : nullptr;
    if (!entry) Fail(fmt::format("unknown type \"{}\"", name.substr(0, 40)));
    ReadRecord(entry->record(), entry->emplace(value), json);
  }

  struct Place {
    std::string_view name;
    std::size_t index;
  };
  const JsonProfile& profile;
  std::vector<Place> places;
};

}  // namespace

const TypeRegistry::Entry* TypeRegistry::FindTag(std::type_index family, std::string_view tag) const {
  const auto found = entries.find(family);
  if (found == entries.end()) return nullptr;
  for (const auto& [type, entry] : found->second) {
    if (entry.tag == tag) return &entry;
  }
  return nullptr;
}

const TypeRegistry::Entry* TypeRegistry::FindType(std::type_index family, std::type_index wanted) const {
  const auto found = entries.find(family);
  if (found == entries.end()) return nullptr;
  for (const auto& [type, entry] : found->second) {
    if (type == wanted) return &entry;
  }
  return nullptr;
}

std::string WriteJson(const ValueType& type, const void* value, const JsonProfile& profile) {
  Writer writer{profile};
  writer.Write(type, value);
  return std::move(writer.out);
}

void ReadJson(const ValueType& type, void* value, const boost::json::value& json, const JsonProfile& profile) {
  Reader{profile}.Read(type, value, json);
}

boost::json::value ParseJson(std::string_view text) {
  boost::json::parse_options options;
  options.max_depth = MaxDepth;
  boost::system::error_code problem;
  boost::json::value json = boost::json::parse({text.data(), text.size()}, problem, {}, options);
  if (problem) throw JsonError(fmt::format("Not JSON: {}", problem.message()));
  return json;
}

}  // namespace base
