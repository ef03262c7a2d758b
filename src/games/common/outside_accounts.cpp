#include "games/common/outside_accounts.h"

#include "base/json_file.h"

namespace games {

OutsideAccounts OutsideAccounts::Load(const std::filesystem::path& folder, const std::string& game) {
  const auto file = folder / ("accounts_" + game + ".json");
  return std::filesystem::exists(file) ? base::ReadJsonFile<OutsideAccounts>(file) : OutsideAccounts{};
}

}  // namespace games
