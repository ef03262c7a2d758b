#pragma once

#include <any>
#include <functional>
#include <typeindex>
#include <unordered_map>

#include "base/container.h"
#include "base/task.h"

namespace base {

// Keeps one object of each type, made when it is first asked for. Only the exact type counts, not its bases.
class Cache : public Owner {
 public:
  template <class... Seeds>
  explicit Cache(Seeds... seeds) {
    (Seed(std::move(seeds)), ...);
  }

  template <class T>
  T Get(const std::function<T()>& make) {
    if (const T* known = Find<T>()) return *known;
    T made = make();
    cache.emplace(typeid(T), made);
    return made;
  }

  // Overlapping calls each make an object and return their own; the cache keeps the first that is ready.
  template <class T>
  Task<T> GetAsync(std::function<Task<T>()> make) {
    if (const T* known = Find<T>()) co_return *known;
    T made = co_await make();
    cache.emplace(typeid(T), made);
    co_return made;
  }

 private:
  template <class T>
  const T* Find() const {
    const auto found = cache.find(typeid(T));
    return found == cache.end() ? nullptr : std::any_cast<T>(&found->second);
  }
  template <class T>
  void Seed(T seed) {
    if (!cache.emplace(typeid(T), std::move(seed)).second) {
      throw Error(fmt::format("The cache already has a {}", ReadableName(typeid(T))));
    }
  }

  std::unordered_map<std::type_index, std::any> cache;
};

}  // namespace base
