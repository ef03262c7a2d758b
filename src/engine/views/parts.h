#pragma once

#include <boost/describe.hpp>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/nodes/node.h"

namespace engine {

// A member of a component that stands for something in its view, found by the member's name when the view loads.
class ViewPart {
 public:
  ViewPart(const ViewPart&) = delete;
  ViewPart& operator=(const ViewPart&) = delete;

 protected:
  explicit ViewPart(std::type_index kindOfPart);
  ~ViewPart() = default;
  [[noreturn]] static void FailMissing(const std::string& name);

  template <class T>
  static T* Find(const Node& node, const std::string& name) {
    Node* found = node.FindBelow(name);
    if constexpr (std::is_same_v<T, Node>) {
      return found;
    } else {
      return found ? found->Get<T>() : nullptr;
    }
  }

 private:
  friend class PartBinder;
  virtual void FindBelow(const Node& node, const std::string& name) = 0;

  const std::type_index kind;
};

// A component that the view must have, or the node itself. A part that the view file lacks is an error at load.
template <class T>
class Child : public ViewPart {
 public:
  Child() : ViewPart(typeid(T)) {}

  T* Get() const { return part; }
  T* operator->() const { return part; }
  T& operator*() const { return *part; }

 protected:
  void FindBelow(const Node& node, const std::string& name) override {
    part = Find<T>(node, name);
    if (!part) FailMissing(name);
  }
  T* part = nullptr;
};

// A part that a view file may leave out.
template <class T>
class OptionalChild : public Child<T> {
 public:
  explicit operator bool() const { return this->part != nullptr; }

 private:
  void FindBelow(const Node& node, const std::string& name) override { this->part = ViewPart::Find<T>(node, name); }
};

// All parts named like the member plus a number: "Star1", "Star2" and so on for `Star`.
template <class T>
class Children : public ViewPart {
 public:
  Children() : ViewPart(typeid(T)) {}

  std::size_t size() const { return parts.size(); }
  bool empty() const { return parts.empty(); }
  T& operator[](std::size_t index) const { return *parts[index]; }
  auto begin() const { return parts.begin(); }
  auto end() const { return parts.end(); }

 private:
  void FindBelow(const Node& node, const std::string& name) override {
    parts.clear();
    while (T* found = Find<T>(node, name + std::to_string(parts.size() + 1))) parts.push_back(found);
  }
  std::vector<T*> parts;
};

// Makes components, and fills their described parts from the nodes below their own. There are hundreds of kinds: the
// templates here only list their members, and the code that uses the lists is compiled once.
class PartBinder {
 public:
  template <class Owner>
  static constexpr bool MayHaveParts = boost::describe::has_describe_members<Owner>::value;

  template <class Owner>
  static std::unique_ptr<Component> Make() {
    const Construction construction;
    auto* owner = new Owner;
    std::unique_ptr<Component> made{owner};
    if (!construction.parts.empty()) construction.RefuseUnlisted(PartsOf(*owner), typeid(Owner));
    return made;
  }

  template <class Owner>
  static void Bind(Owner& owner, const Node& node) {
    Fill(PartsOf(owner), node);
  }

 private:
  friend class ViewPart;

  struct Listed {
    // Null for members of other kinds.
    ViewPart* part;
    const char* name;
  };
  using Parts = std::vector<Listed>;

  // Collects the parts of a component while it is constructed: one that its class forgets to list in
  // BOOST_DESCRIBE_CLASS would otherwise silently stay empty.
  struct Construction {
    Construction();
    ~Construction();
    void RefuseUnlisted(const Parts& listed, std::type_index component) const;
    std::vector<const ViewPart*> parts;
    std::vector<const ViewPart*>* const outer;
  };

  template <class Owner>
  static Parts PartsOf(Owner& owner) {
    if constexpr (MayHaveParts<Owner>) {
      constexpr auto All = boost::describe::mod_any_access | boost::describe::mod_inherited;
      return List(owner, boost::describe::describe_members<Owner, All>{});
    } else {
      return {};
    }
  }
  template <class Owner, template <class...> class Members, class... Member>
  static Parts List(Owner& owner, Members<Member...>) {
    return {Listed{ToPart(&(owner.*Member::pointer)), Member::name}...};
  }
  static ViewPart* ToPart(ViewPart* part) { return part; }
  static ViewPart* ToPart(const void*) { return nullptr; }

  static void Fill(const Parts& parts, const Node& node);
};

}  // namespace engine
