#pragma once

#include <boost/describe.hpp>
#include <boost/mp11.hpp>
#include <fmt/format.h>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "base/error.h"
#include "engine/nodes/node.h"

namespace engine {

// A part makes itself known to this while its component is constructed: one that the component's class forgets to list
// in BOOST_DESCRIBE_CLASS would otherwise stay empty without a word.
class PartsUnderConstruction {
 public:
  PartsUnderConstruction();
  ~PartsUnderConstruction();
  PartsUnderConstruction(const PartsUnderConstruction&) = delete;
  PartsUnderConstruction& operator=(const PartsUnderConstruction&) = delete;

  static void Add(const void* part, std::type_index kind);

  struct Listed {
    const void* part;
    const char* name;
  };
  bool IsEmpty() const { return parts.empty(); }
  void RefuseUnlisted(const std::vector<Listed>& listed, std::type_index component) const;

 private:
  struct Part {
    const void* place;
    std::type_index kind;
  };
  std::vector<Part> parts;
  PartsUnderConstruction* outer;
};

// A part of a view that a component works with, found by the member's name when the view loads: a component, or the
// node itself. A part that the view file lacks is an error at load.
template <class T>
class Child {
 public:
  Child() { PartsUnderConstruction::Add(this, typeid(T)); }
  Child(const Child&) = delete;
  Child& operator=(const Child&) = delete;

  T* Get() const { return part; }
  T* operator->() const { return part; }
  T& operator*() const { return *part; }

 protected:
  friend class PartBinder;
  T* part = nullptr;
};

// A part that a view file may leave out.
template <class T>
class OptionalChild : public Child<T> {
 public:
  explicit operator bool() const { return this->part != nullptr; }
};

// All parts named like the member with a number behind: "Star1", "Star2" and so on for `Star`.
template <class T>
class Children {
 public:
  Children() { PartsUnderConstruction::Add(this, typeid(T)); }
  Children(const Children&) = delete;
  Children& operator=(const Children&) = delete;

  std::size_t size() const { return parts.size(); }
  bool empty() const { return parts.empty(); }
  T& operator[](std::size_t index) const { return *parts[index]; }
  auto begin() const { return parts.begin(); }
  auto end() const { return parts.end(); }

 private:
  friend class PartBinder;
  std::vector<T*> parts;
};

// Makes components, and fills their described parts from the nodes below their own.
class PartBinder {
 public:
  template <class Owner>
  static std::unique_ptr<Owner> Make() {
    const PartsUnderConstruction parts;
    auto owner = std::make_unique<Owner>();
    if (parts.IsEmpty()) return owner;
    std::vector<PartsUnderConstruction::Listed> listed;
    ForEachMember(*owner, [&](auto& member, const char* name) { listed.push_back({&member, name}); });
    parts.RefuseUnlisted(listed, typeid(Owner));
    return owner;
  }

  template <class Owner>
  static void Bind(Owner& owner, Node& node) {
    ForEachMember(owner, [&](auto& member, const char* name) { Fill(member, name, node); });
  }

 private:
  template <class Owner, class Function>
  static void ForEachMember(Owner& owner, Function function) {
    if constexpr (boost::describe::has_describe_members<Owner>::value) {
      using Members =
          boost::describe::describe_members<Owner, boost::describe::mod_any_access | boost::describe::mod_inherited>;
      boost::mp11::mp_for_each<Members>([&](auto member) { function(owner.*member.pointer, member.name); });
    }
  }

  template <class T>
  static void Fill(T&, const char*, Node&) {}

  template <class T>
  static void Fill(OptionalChild<T>& child, const char* name, Node& node) {
    child.part = Find<T>(node, name);
  }
  template <class T>
  static void Fill(Child<T>& child, const char* name, Node& node) {
    child.part = Find<T>(node, name);
    if (!child.part) throw base::Error(fmt::format("the part \"{}\" is missing or of another kind", name));
  }
  template <class T>
  static void Fill(Children<T>& children, const char* name, Node& node) {
    children.parts.clear();
    while (T* found = Find<T>(node, name + std::to_string(children.parts.size() + 1))) children.parts.push_back(found);
  }

  template <class T>
  static T* Find(Node& node, const std::string& name) {
    Node* found = node.FindBelow(name);
    if constexpr (std::is_same_v<T, Node>) {
      return found;
    } else {
      return found ? found->Get<T>() : nullptr;
    }
  }
};

}  // namespace engine
