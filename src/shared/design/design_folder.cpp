#include "shared/design/design_folder.h"

#include <algorithm>
#include <cctype>

namespace shared {

std::filesystem::path DesignFolder::FileOf(const std::string& valueName) const {
  std::string gameFolder = base::NameOf(game);
  std::transform(gameFolder.begin(), gameFolder.end(), gameFolder.begin(),
                 [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
  const std::string file = valueName + ".json";
  const auto own = folder / gameFolder / file;
  return std::filesystem::exists(own) ? own : folder / "common" / file;
}

}  // namespace shared
