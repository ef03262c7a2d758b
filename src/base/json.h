#pragma once

#include <boost/json/value.hpp>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>

#include "base/error.h"
#include "base/record.h"

namespace base {

// Any JSON value, for members whose type is not known here.
class FreeValue : public boost::json::value {
 public:
  using boost::json::value::value;
  FreeValue() = default;
  FreeValue(boost::json::value other) : boost::json::value(std::move(other)) {}
};

// JSON that doesn't fit its type; the message names the place, such as "Levels[3].Reward: not a number".
class JsonError : public Error {
 public:
  using Error::Error;
};

// The record types that a pointer to their common base can hold, by type tag. Any other tag is an error.
class TypeRegistry {
 public:
  template <class Family, class... Records>
  TypeRegistry& Add() {
    (AddOne<Family, Records>(BareName(typeid(Records))), ...);
    return *this;
  }

  struct Entry {
    std::string tag;
    const RecordType& (*record)();
    // Stores a new record in the family's shared pointer and returns its address.
    void* (*emplace)(void* pointer);
  };
  const Entry* FindTag(std::type_index family, std::string_view tag) const;
  const Entry* FindType(std::type_index family, std::type_index type) const;

 private:
  template <class Family, class Record>
  void AddOne(std::string tag) {
    entries[typeid(Family)].emplace_back(typeid(Record), Entry{std::move(tag), &RecordOf<Record>, [](void* pointer) {
                                                                 auto made = std::make_shared<Record>();
                                                                 void* record = made.get();
                                                                 *static_cast<std::shared_ptr<Family>*>(pointer) =
                                                                     std::move(made);
                                                                 return record;
                                                               }});
  }
  std::unordered_map<std::type_index, std::vector<std::pair<std::type_index, Entry>>> entries;
};

// How a peer writes its JSON.
struct JsonProfile {
  bool indented = false;
  bool writeNulls = true;
  // False: members that have their default value are left out, and declared defaults are restored when missing.
  bool writeDefaults = true;
  // Writes every enumeration by name, not only members marked SentByName. Names and numbers are both read.
  bool enumerationsByName = false;
  // For data that people write: an unknown member is an error, since it is probably misspelt.
  bool refuseUnknownMembers = false;
  const TypeRegistry* types = nullptr;
};

std::string WriteJson(const ValueType& type, const void* value, const JsonProfile& profile);
void ReadJson(const ValueType& type, void* value, const boost::json::value& json, const JsonProfile& profile);

// Throws a JsonError for malformed text and for more than 64 levels of nesting.
boost::json::value ParseJson(std::string_view text);

template <class T>
std::string ToJson(const T& value, const JsonProfile& profile = {}) {
  return WriteJson(TypeOf<T>(), &value, profile);
}

template <class T>
T FromJsonValue(const boost::json::value& json, const JsonProfile& profile = {}) {
  T value{};
  ReadJson(TypeOf<T>(), &value, json, profile);
  return value;
}

template <class T>
T FromJson(std::string_view text, const JsonProfile& profile = {}) {
  return FromJsonValue<T>(ParseJson(text), profile);
}

}  // namespace base
