#pragma once

#include <boost/describe.hpp>
#include <boost/json/value.hpp>
#include <cstdint>
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "base/time.h"

namespace shared {

class DocumentValue;
using DocumentList = std::vector<DocumentValue>;
using DocumentMap = std::map<std::string, DocumentValue, std::less<>>;

// A field that names another document, such as the board that a player's group is ranked on.
struct DocumentLink {
  std::string Path;
  bool operator==(const DocumentLink&) const = default;
};
BOOST_DESCRIBE_STRUCT(DocumentLink, (), (Path))

// What a field of a document can hold. Null is a value, too: the field exists.
class DocumentValue : public std::variant<std::monostate, bool, std::int64_t, double, std::string, base::TimePoint,
                                          DocumentLink, DocumentList, DocumentMap> {
 public:
  using variant::variant;
  DocumentValue() = default;
  DocumentValue(const char* text) : variant(std::string(text)) {}
  DocumentValue(int number) : variant(std::int64_t{number}) {}

  bool IsNull() const { return index() == 0; }
  template <class T>
  const T* As() const {
    return std::get_if<T>(this);
  }
  template <class T>
  T* As() {
    return std::get_if<T>(this);
  }
  bool operator==(const DocumentValue&) const = default;
};

// The field's value, or null. `path` may lead through maps: "Assignment.MatchId".
const DocumentValue* FindField(const DocumentMap& fields, std::string_view path);

// Merges `changes` into `fields`, map by map; other values are replaced.
void MergeFields(DocumentMap& fields, const DocumentMap& changes);

// On the wire a document is JSON. Types that JSON lacks become an object with one member, {"$time": "..."} or
// {"$link": "..."}; field names that begin with "$" get another "$".
boost::json::value DocumentToJson(const DocumentValue& value);
boost::json::object DocumentToJson(const DocumentMap& fields);
DocumentValue DocumentFromJson(const boost::json::value& json);
// Throws base::JsonError for anything but the fields of a document.
DocumentMap FieldsFromJson(const boost::json::value& json);

}  // namespace shared
