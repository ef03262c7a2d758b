#pragma once

#include "base/link.h"

namespace base {

class Owner;

// Something that can fire later: a coroutine, a subscription, a tween. It ends with its owner.
class Owned : private Link {
 public:
  // Takes this off its owner, which then no longer ends it.
  void Release() { Unlink(); }

 protected:
  explicit Owned(const Owner& owner);
  ~Owned() = default;

 private:
  friend class Owner;
  // Called once, after this was taken off the owner. May destroy this.
  virtual void OnOwnerEnded() = 0;
};

// An object whose pending work dies with it. Work started by a member coroutine belongs to the object.
class Owner {
 public:
  Owner() = default;
  Owner(const Owner&) = delete;
  Owner& operator=(const Owner&) = delete;

  // Ends all pending work. Call it before destroying a derived object, so that coroutines that unwind still find its
  // members. The container and the node tree do so.
  void EndWork();

 protected:
  ~Owner() { EndWork(); }

 private:
  friend class Owned;
  mutable Link work;
};

}  // namespace base
