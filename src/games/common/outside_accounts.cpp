#include "games/common/outside_accounts.h"

#include "base/json_file.h"

namespace games {

OutsideAccounts OutsideAccounts::Load(const std::filesystem::path& file) {
  return std::filesystem::exists(file) ? base::ReadJsonFile<OutsideAccounts>(file) : OutsideAccounts{};
}

}  // namespace games
