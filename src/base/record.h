#pragma once

#include <array>
#include <boost/describe.hpp>
#include <boost/mp11.hpp>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <tuple>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "base/time.h"

namespace base {

class FreeValue;
struct ValueType;

// What BOOST_DESCRIBE_STRUCT can't say about a member. A record lists these facts beside itself:
//   constexpr auto FactsOf(const CardData*) { return std::tuple{StoredAs<&CardData::Count>{"C"}}; }
// "Stored" is about the database, whose entries are called documents; "sent" is about JSON.

// The value that counts as "not there": JSON profiles without `writeDefaults` leave it out and restore it.
template <auto Member, class Value>
struct DeclaredDefault {
  Value value;
};
// Never in documents.
template <auto Member>
struct NotStored {};
// Another name in documents.
template <auto Member>
struct StoredAs {
  const char* name;
};
// Never in JSON.
template <auto Member>
struct NotSent {};
// Another name in JSON.
template <auto Member>
struct SentAs {
  const char* name;
};
// An enumeration that is written by its name instead of its number.
template <auto Member>
struct SentByName {};
// Written even if the profile leaves out nulls and defaults.
template <auto Member>
struct AlwaysSent {};

struct MemberType {
  const char* name = nullptr;
  std::size_t offset = 0;
  const ValueType* type = nullptr;
  // Null if the member is NotSent or NotStored.
  const char* sentAs = nullptr;
  const char* storedAs = nullptr;
  bool sentByName = false;
  bool alwaysSent = false;
  std::shared_ptr<const void> declaredDefault;

  const void* In(const void* record) const { return static_cast<const std::byte*>(record) + offset; }
  void* In(void* record) const { return static_cast<std::byte*>(record) + offset; }
};

// A described struct: its members in the order of declaration, those of its bases first.
struct RecordType {
  std::string name;
  std::vector<MemberType> members;
  // Null for records whose stored format has never changed, see UpgradableRecord.
  void (*upgrade)(void* record, std::uint32_t storedVersion) = nullptr;
  void (*downgrade)(void* record) = nullptr;

  const MemberType* FindSent(std::string_view memberName) const;
  const MemberType* FindStored(std::string_view memberName) const;
};

struct EnumType {
  std::string name;
  std::vector<std::pair<std::int64_t, const char*>> members;

  const char* NameOf(std::int64_t value) const;
  // Without regard to case.
  std::optional<std::int64_t> ValueOf(std::string_view memberName) const;
};

enum class ValueKind {
  Bool,
  Integer,
  Unsigned,
  Float,
  Double,
  Text,
  Enumeration,
  Time,
  Duration,
  Bytes,
  Free,
  Optional,
  List,
  Map,
  Record,
  Any
};

using EntryVisitor = std::function<void(const void* key, const void* value)>;

// What JSON, documents and log texts need to know about a C++ type: its kind, and how to read and write it untyped.
// That way each of them is implemented once per kind, not once per record.
struct ValueType {
  ValueKind kind;
  bool (*equal)(const void*, const void*) = nullptr;
  // Sets the value that a new object has.
  void (*reset)(void*) = nullptr;

  // Integer, Unsigned, Enumeration
  std::int64_t (*getInteger)(const void*) = nullptr;
  bool (*setInteger)(void*, std::int64_t) = nullptr;
  const EnumType& (*enumeration)() = nullptr;

  // Optional, List, Map: the type of the elements. Map: also that of the keys.
  const ValueType& (*item)() = nullptr;
  const ValueType& (*key)() = nullptr;

  // Optional (also shared_ptr): `get` returns the value or null, `emplace` creates one.
  const void* (*get)(const void*) = nullptr;
  void* (*emplace)(void*) = nullptr;

  // List
  std::size_t (*size)(const void*) = nullptr;
  const void* (*at)(const void*, std::size_t) = nullptr;
  // Appends an element that `read` fills. Null for an array, whose size is fixed.
  bool (*append)(void*, const std::function<void(void*)>& read) = nullptr;

  // Map
  void (*visit)(const void*, const EntryVisitor&) = nullptr;
  void (*insert)(void*, const std::function<void(void* key)>& readKey,
                 const std::function<void(void* value)>& readValue) = nullptr;

  const RecordType& (*record)() = nullptr;

  // Any: a pointer to a polymorphic record, told apart by a type tag.
  const void* (*getAny)(const void*, std::type_index& type) = nullptr;
  std::type_index (*family)() = nullptr;
};

template <class T>
const ValueType& TypeOf();

template <class T>
concept DescribedRecord = boost::describe::has_describe_members<T>::value && std::is_class_v<T>;

// A record whose stored format has changed. A new one has the current version `V`; Upgrade() moves the content of old
// members into new ones after an older record was read, Downgrade() fills the old ones for older readers before a
// write.
template <class T>
concept UpgradableRecord = requires(T& record) {
  record.V;
  record.IsUpgraded = true;
  record.Upgrade(std::uint32_t{});
  record.Downgrade();
};

template <class T>
const RecordType& RecordOf();
template <class T>
const EnumType& EnumOf();

// The name of an enumeration's member, or its number as text.
template <class Enumeration>
std::string NameOf(Enumeration value) {
  const char* name = EnumOf<Enumeration>().NameOf(static_cast<std::int64_t>(value));
  return name ? name : std::to_string(static_cast<std::int64_t>(value));
}

template <class Enumeration>
std::optional<Enumeration> ValueOf(std::string_view name) {
  const auto value = EnumOf<Enumeration>().ValueOf(name);
  return value ? std::optional{static_cast<Enumeration>(*value)} : std::nullopt;
}

namespace detail {

template <class T>
std::string BareTypeName();

template <class>
struct MemberOwner;
template <class Class, class Value>
struct MemberOwner<Value Class::*> {
  using type = Class;
};

template <class T>
struct IsVector : std::false_type {};
template <class T>
struct IsVector<std::vector<T>> : std::true_type {};
template <class T>
struct IsVector<std::deque<T>> : std::true_type {};
template <class T>
struct IsSet : std::false_type {};
template <class T>
struct IsSet<std::set<T>> : std::true_type {};
template <class T>
struct IsArray : std::false_type {};
template <class T, std::size_t N>
struct IsArray<std::array<T, N>> : std::true_type {};
template <class T>
struct IsMap : std::false_type {};
template <class K, class V, class C>
struct IsMap<std::map<K, V, C>> : std::true_type {};
template <class K, class V>
struct IsMap<std::unordered_map<K, V>> : std::true_type {};
template <class T>
struct IsOptional : std::false_type {};
template <class T>
struct IsOptional<std::optional<T>> : std::true_type {};
template <class T>
struct IsPointer : std::false_type {};
template <class T>
struct IsPointer<std::shared_ptr<T>> : std::true_type {};

template <class T>
const T& As(const void* value) {
  return *static_cast<const T*>(value);
}
template <class T>
T& As(void* value) {
  return *static_cast<T*>(value);
}

template <auto Pointer, class T>
std::size_t OffsetOf() {
  alignas(T) static std::byte storage[sizeof(T)];
  const auto* record = reinterpret_cast<const T*>(storage);
  return static_cast<std::size_t>(reinterpret_cast<const std::byte*>(&(record->*Pointer)) - storage);
}

template <auto Pointer>
struct FactReader {
  MemberType& member;

  template <class Fact>
  void operator()(const Fact&) const {}
  template <class Value>
  void operator()(const DeclaredDefault<Pointer, Value>& fact) const {
    using Type = std::remove_cvref_t<decltype(std::declval<typename MemberOwner<decltype(Pointer)>::type>().*Pointer)>;
    member.declaredDefault = std::make_shared<const Type>(static_cast<Type>(fact.value));
  }
  void operator()(const NotStored<Pointer>&) const { member.storedAs = nullptr; }
  void operator()(const StoredAs<Pointer>& fact) const { member.storedAs = fact.name; }
  void operator()(const NotSent<Pointer>&) const { member.sentAs = nullptr; }
  void operator()(const SentAs<Pointer>& fact) const { member.sentAs = fact.name; }
  void operator()(const SentByName<Pointer>&) const { member.sentByName = true; }
  void operator()(const AlwaysSent<Pointer>&) const { member.alwaysSent = true; }
};

template <auto Pointer, class T>
MemberType DescribeMember(const char* name) {
  using Owner = typename MemberOwner<decltype(Pointer)>::type;
  using Value = std::remove_cvref_t<decltype(std::declval<T&>().*Pointer)>;
  MemberType member;
  member.name = member.sentAs = member.storedAs = name;
  member.offset = OffsetOf<Pointer, T>();
  member.type = &TypeOf<Value>();
  if constexpr (requires { FactsOf(static_cast<const Owner*>(nullptr)); }) {
    std::apply([&](const auto&... facts) { (FactReader<Pointer>{member}(facts), ...); },
               FactsOf(static_cast<const Owner*>(nullptr)));
  }
  return member;
}

template <class T>
void MakeSimple(ValueType& type) {
  type.equal = [](const void* left, const void* right) {
    // Only plain values have declared defaults; a container claims to be comparable even where its items are not.
    if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string> ||
                  std::is_same_v<T, TimePoint> || std::is_same_v<T, Duration>) {
      return As<T>(left) == As<T>(right);
    } else {
      return false;
    }
  };
  type.reset = [](void* value) { As<T>(value) = T{}; };
}

template <class T>
void MakeInteger(ValueType& type) {
  type.getInteger = [](const void* value) { return static_cast<std::int64_t>(As<T>(value)); };
  type.setInteger = [](void* value, std::int64_t number) {
    As<T>(value) = static_cast<T>(number);
    return static_cast<std::int64_t>(As<T>(value)) == number;
  };
}

template <class T>
void MakeList(ValueType& type) {
  using Item = typename T::value_type;
  type.item = &TypeOf<Item>;
  type.size = [](const void* list) -> std::size_t { return As<T>(list).size(); };
  type.at = [](const void* list, std::size_t index) -> const void* {
    if constexpr (std::is_same_v<T, std::vector<bool>>) {
      static constexpr bool values[] = {false, true};
      return &values[As<T>(list)[index] ? 1 : 0];
    } else {
      return &*std::next(As<T>(list).begin(), static_cast<std::ptrdiff_t>(index));
    }
  };
  type.append = [](void* list, const std::function<void(void*)>& read) {
    Item item{};
    read(&item);
    if constexpr (IsSet<T>::value) {
      As<T>(list).insert(std::move(item));
    } else {
      As<T>(list).push_back(std::move(item));
    }
    return true;
  };
}

template <class T>
void MakeArray(ValueType& type) {
  // An array has no `append`: readers check the number of elements and fill them in place.
  type.item = &TypeOf<typename T::value_type>;
  type.size = [](const void*) -> std::size_t { return std::tuple_size_v<T>; };
  type.at = [](const void* list, std::size_t index) -> const void* { return &As<T>(list)[index]; };
}

template <class T>
void MakeMap(ValueType& type) {
  type.key = &TypeOf<typename T::key_type>;
  type.item = &TypeOf<typename T::mapped_type>;
  type.size = [](const void* map) -> std::size_t { return As<T>(map).size(); };
  type.visit = [](const void* map, const EntryVisitor& visitor) {
    for (const auto& [key, value] : As<T>(map)) visitor(&key, &value);
  };
  type.insert = [](void* map, const std::function<void(void*)>& readKey, const std::function<void(void*)>& readValue) {
    typename T::key_type key{};
    readKey(&key);
    typename T::mapped_type value{};
    readValue(&value);
    As<T>(map).insert_or_assign(std::move(key), std::move(value));
  };
}

template <class T>
void MakePointer(ValueType& type) {
  using Item = typename T::element_type;
  if constexpr (std::is_polymorphic_v<Item>) {
    type.kind = ValueKind::Any;
    type.family = [] { return std::type_index{typeid(std::remove_const_t<Item>)}; };
    type.getAny = [](const void* pointer, std::type_index& dynamicType) -> const void* {
      const auto* item = As<T>(pointer).get();
      if (!item) return nullptr;
      dynamicType = typeid(*item);
      return dynamic_cast<const void*>(item);
    };
  } else {
    type.kind = ValueKind::Optional;
    type.item = &TypeOf<std::remove_const_t<Item>>;
    type.get = [](const void* pointer) -> const void* { return As<T>(pointer).get(); };
    type.emplace = [](void* pointer) -> void* {
      auto made = std::make_shared<std::remove_const_t<Item>>();
      void* item = made.get();
      As<T>(pointer) = std::move(made);
      return item;
    };
  }
}

template <class T>
ValueType MakeValueType() {
  ValueType type{};
  MakeSimple<T>(type);
  if constexpr (std::is_same_v<T, bool>) {
    type.kind = ValueKind::Bool;
  } else if constexpr (std::is_enum_v<T>) {
    type.kind = ValueKind::Enumeration;
    MakeInteger<T>(type);
    type.enumeration = &EnumOf<T>;
  } else if constexpr (std::is_integral_v<T>) {
    type.kind = std::is_same_v<T, std::uint64_t> ? ValueKind::Unsigned : ValueKind::Integer;
    MakeInteger<T>(type);
  } else if constexpr (std::is_same_v<T, float>) {
    type.kind = ValueKind::Float;
  } else if constexpr (std::is_same_v<T, double>) {
    type.kind = ValueKind::Double;
  } else if constexpr (std::is_same_v<T, std::string>) {
    type.kind = ValueKind::Text;
  } else if constexpr (std::is_same_v<T, TimePoint>) {
    type.kind = ValueKind::Time;
  } else if constexpr (std::is_same_v<T, Duration>) {
    type.kind = ValueKind::Duration;
  } else if constexpr (std::is_same_v<T, std::vector<std::uint8_t>>) {
    type.kind = ValueKind::Bytes;
  } else if constexpr (std::is_same_v<T, FreeValue>) {
    type.kind = ValueKind::Free;
  } else if constexpr (IsOptional<T>::value) {
    type.kind = ValueKind::Optional;
    type.item = &TypeOf<typename T::value_type>;
    type.get = [](const void* value) -> const void* { return As<T>(value) ? &*As<T>(value) : nullptr; };
    type.emplace = [](void* value) -> void* { return &As<T>(value).emplace(); };
  } else if constexpr (IsPointer<T>::value) {
    MakePointer<T>(type);
  } else if constexpr (IsVector<T>::value || IsSet<T>::value) {
    type.kind = ValueKind::List;
    MakeList<T>(type);
  } else if constexpr (IsArray<T>::value) {
    type.kind = ValueKind::List;
    MakeArray<T>(type);
  } else if constexpr (IsMap<T>::value) {
    type.kind = ValueKind::Map;
    MakeMap<T>(type);
  } else {
    static_assert(DescribedRecord<T>, "Describe this type with BOOST_DESCRIBE_STRUCT");
    type.kind = ValueKind::Record;
    type.record = &RecordOf<T>;
  }
  return type;
}

}  // namespace detail

template <class T>
const ValueType& TypeOf() {
  static const ValueType type = detail::MakeValueType<T>();
  return type;
}

template <class T>
const RecordType& RecordOf() {
  static const RecordType record = [] {
    using Members = boost::describe::describe_members<T, boost::describe::mod_public | boost::describe::mod_inherited>;
    RecordType made;
    made.name = detail::BareTypeName<T>();
    if constexpr (UpgradableRecord<T>) {
      made.upgrade = [](void* record, std::uint32_t storedVersion) {
        auto& upgraded = detail::As<T>(record);
        if (storedVersion >= upgraded.V) return;
        upgraded.Upgrade(storedVersion);
        upgraded.IsUpgraded = true;
      };
      made.downgrade = [](void* record) { detail::As<T>(record).Downgrade(); };
    }
    boost::mp11::mp_for_each<Members>([&](auto description) {
      made.members.push_back(detail::DescribeMember<decltype(description)::pointer, T>(description.name));
    });
    return made;
  }();
  return record;
}

template <class T>
const EnumType& EnumOf() {
  static const EnumType enumeration = [] {
    EnumType made;
    made.name = detail::BareTypeName<T>();
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>([&](auto description) {
      made.members.emplace_back(static_cast<std::int64_t>(description.value), description.name);
    });
    return made;
  }();
  return enumeration;
}

// The class name without namespaces, as type tags use it.
std::string BareName(std::type_index type);

template <class T>
std::string detail::BareTypeName() {
  return BareName(typeid(T));
}

}  // namespace base
