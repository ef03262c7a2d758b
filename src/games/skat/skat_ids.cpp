#include "games/skat/skat_ids.h"

namespace skat {

std::string SkatDeckNames::MigrateCardName(const std::string& old) {
  if (old.empty() || old == "TypeA") return Classic;
  if (old == "TypeB") return Modern;
  return old == "TypeC" ? Bavarian : old;
}

}  // namespace skat
