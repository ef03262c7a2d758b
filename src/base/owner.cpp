#include "base/owner.h"

namespace base {

Owned::Owned(const Owner& owner) {
  LinkBefore(owner.work);
}

void Owner::EndWork() {
  while (!work.IsAlone()) {
    auto* owned = static_cast<Owned*>(work.After());
    owned->Release();
    owned->OnOwnerEnded();
  }
}

}  // namespace base
