#pragma once

#include <memory>
#include <type_traits>

namespace engine {

// An object that handles can watch.
class Watched {
 public:
  Watched(const Watched&) = delete;
  Watched& operator=(const Watched&) = delete;

  bool IsDestroyed() const { return destroyed; }

 protected:
  Watched() = default;
  ~Watched() { MarkDestroyed(); }
  // From here on every handle is empty, though the object itself may live to the end of the frame.
  void MarkDestroyed() {
    destroyed = true;
    if (life) *life = false;
  }

 private:
  template <class T>
  friend class Handle;
  const std::shared_ptr<bool>& Life() const {
    if (!life) life = std::make_shared<bool>(!destroyed);
    return life;
  }
  mutable std::shared_ptr<bool> life;
  bool destroyed = false;
};

// A reference that can be kept across frames: it is empty as soon as its target is destroyed.
template <class T>
class Handle {
 public:
  Handle() = default;
  Handle(T* object) : target(object) {
    if (object) life = static_cast<const Watched*>(object)->Life();
  }
  Handle(T& object) : Handle(&object) {}

  T* Get() const { return life && *life ? target : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  bool operator==(const Handle& other) const { return Get() == other.Get(); }

 private:
  T* target = nullptr;
  std::shared_ptr<bool> life;
};

}  // namespace engine
