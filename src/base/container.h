#pragma once

#include <fmt/format.h>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "base/error.h"
#include "base/owner.h"

namespace base {

class Container;

// The demangled name, without the `*` of a pointer type.
std::string ReadableName(std::type_index type);

// The untyped half of Inject<T>: a member that a container fills after all objects are made.
class InjectedMember {
 public:
  InjectedMember(const InjectedMember&) = delete;
  InjectedMember& operator=(const InjectedMember&) = delete;

 protected:
  InjectedMember(std::type_index wantedType, bool isOptional);
  ~InjectedMember();
  void* target = nullptr;

 private:
  friend class Container;
  std::type_index type;
  std::type_index wantedBy = typeid(void);
  bool optional;
  std::vector<InjectedMember*>* list;
};

// A service that this object uses. Usable from Initialize() on, not in the constructor or destructor. Headers need only
// a forward declaration of T, since services are registered by the type of a pointer to them.
template <class T>
class Inject : private InjectedMember {
 public:
  Inject() : InjectedMember(typeid(T*), false) {}
  T* operator->() const { return static_cast<T*>(target); }
  T& operator*() const { return *static_cast<T*>(target); }
};

// The same for a service that may be missing.
template <class T>
class OptionalInject : private InjectedMember {
 public:
  OptionalInject() : InjectedMember(typeid(T*), true) {}
  explicit operator bool() const { return target != nullptr; }
  T* operator->() const { return static_cast<T*>(target); }
  T& operator*() const { return *static_cast<T*>(target); }
};

// The services of one scene. They may refer to each other in circles: Start() makes all, fills their members, then
// calls Initialize() in the order of the bindings. What is not bound here is looked up in the parent.
class Container {
 public:
  explicit Container(Container* parentContainer = nullptr) : parent(parentContainer) {}
  Container(const Container&) = delete;
  Container& operator=(const Container&) = delete;
  ~Container() { Stop(); }

  // One T for the life of the container, found as T and as each of the interfaces.
  template <class T, class... Interfaces, class... Arguments>
  void Single(Arguments&&... arguments) {
    Binding& binding = *bindings.emplace_back(std::make_unique<Binding>());
    binding.type = typeid(T);
    binding.make = [this, &binding, ... kept = std::forward<Arguments>(arguments)]() mutable {
      auto object = std::make_shared<T>(std::move(kept)...);
      Bind<T, Interfaces...>(*object);
      AddHooks(binding, *object);
      binding.object = std::move(object);
    };
  }

  // An object that somebody else owns.
  template <class T, class... Interfaces>
  void Instance(T& object) {
    Bind<T, Interfaces...>(object);
  }

  // Makes an object with its injected members filled; it belongs to the caller.
  template <class T, class... Arguments>
  std::unique_ptr<T> Create(Arguments&&... arguments) const {
    return Filled([&] { return std::make_unique<T>(std::forward<Arguments>(arguments)...); });
  }

  // Fills the injected members of all that `make` constructs.
  template <class Make>
  auto Filled(Make make) const {
    Construction construction;
    auto made = make();
    const auto& object = *made;
    construction.SetWantedBy(0, typeid(object));
    Fill(construction);
    return made;
  }

  void Start();
  // Calls Tick() of every service that has one.
  void Tick();
  // Ends pending work, calls Dispose() in reverse order while all objects still exist, then destroys them.
  void Stop();

  template <class T>
  T* Find() const {
    return static_cast<T*>(Find(typeid(T*)));
  }
  template <class T>
  T& Get() const {
    if (T* found = Find<T>()) return *found;
    throw Error(fmt::format("Nothing is bound for {}", ReadableName(typeid(T))));
  }

 private:
  friend class InjectedMember;

  struct Binding {
    std::type_index type = typeid(void);
    std::function<void()> make;
    std::shared_ptr<void> object;
    std::function<void()> initialize, tick, endWork, dispose;
  };

  // Collects the injected members of what is constructed while it lives.
  struct Construction {
    Construction();
    ~Construction();
    // Remembers which class the members from `first` on belong to, to name it if a service is missing.
    void SetWantedBy(std::size_t first, std::type_index who);
    std::vector<InjectedMember*> members;
    std::vector<InjectedMember*>* outer;
  };

  template <class T, class... Interfaces>
  void Bind(T& object) {
    Add(typeid(T*), &object);
    (Add(typeid(Interfaces*), static_cast<Interfaces*>(&object)), ...);
  }

  template <class T>
  static void AddHooks(Binding& binding, T& object) {
    if constexpr (requires { object.Initialize(); }) binding.initialize = [&object] { object.Initialize(); };
    if constexpr (requires { object.Tick(); }) binding.tick = [&object] { object.Tick(); };
    if constexpr (requires { object.Dispose(); }) binding.dispose = [&object] { object.Dispose(); };
    if constexpr (std::is_base_of_v<Owner, T>) binding.endWork = [&object] { object.EndWork(); };
  }

  void Add(std::type_index type, void* object);
  void* Find(std::type_index type) const;
  void Fill(const Construction& construction) const;

  Container* parent;
  std::vector<std::unique_ptr<Binding>> bindings;
  std::unordered_map<std::type_index, void*> objects;
  std::size_t started = 0;
};

}  // namespace base
