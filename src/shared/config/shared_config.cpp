#include "shared/config/shared_config.h"

#include <fmt/format.h>

namespace shared {
namespace {

bool HasSkatTables(GameId game) {
  return game == GameId::Skat || game == GameId::Blankard;
}

}  // namespace

SharedConfig::SharedConfig(DesignFolder designFolder)
    : design(std::move(designFolder)), identifiers(design.Read<std::map<std::string, std::string>>("Identifiers")) {
  if (HasSkatTables(design.Game())) {
    skatTableGroups.emplace(Read("TableGroups"));
  } else {
    tableGroups.emplace(Read("TableGroups"));
  }
}

const std::string& SharedConfig::IdentifierOf(const char* name) const {
  const auto found = identifiers.find(name);
  if (found == identifiers.end()) throw base::Error(fmt::format("Identifiers.json lacks {}", name));
  return found->second;
}

const SharedConfig::TableGroups<SkatTableDefinition>& SharedConfig::SkatTableGroups() const {
  if (!skatTableGroups) throw base::Error("not defined for this game");
  return skatTableGroups->Value;
}

const SharedConfig::TableGroups<TableDefinition>& SharedConfig::TableGroupsOf(GameId game) const {
  if (!tableGroups || design.Game() != game) throw base::Error("not defined for this game");
  return tableGroups->Value;
}

}  // namespace shared
