#pragma once

#include <boost/describe.hpp>
#include <boost/mp11.hpp>
#include <fmt/format.h>
#include <string>
#include <vector>

#include "base/error.h"
#include "engine/nodes/node.h"

namespace engine {

// A part of a view that a component works with, found by the member's name when the view loads: a component, or the
// node itself. A part that the view file lacks is an error at load.
template <class T>
class Child {
 public:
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
  std::size_t size() const { return parts.size(); }
  bool empty() const { return parts.empty(); }
  T& operator[](std::size_t index) const { return *parts[index]; }
  auto begin() const { return parts.begin(); }
  auto end() const { return parts.end(); }

 private:
  friend class PartBinder;
  std::vector<T*> parts;
};

// Fills the described parts of a component from the nodes below its own.
class PartBinder {
 public:
  template <class Owner>
  static void Bind(Owner& owner, Node& node) {
    if constexpr (boost::describe::has_describe_members<Owner>::value) {
      using Members =
          boost::describe::describe_members<Owner, boost::describe::mod_any_access | boost::describe::mod_inherited>;
      boost::mp11::mp_for_each<Members>([&](auto member) { Fill(owner.*member.pointer, member.name, node); });
    }
  }

 private:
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
