#include "engine/views/parts.h"

#include <algorithm>

#include "base/container.h"

namespace engine {
namespace {

thread_local PartsUnderConstruction* underConstruction = nullptr;

}  // namespace

PartsUnderConstruction::PartsUnderConstruction() : outer(underConstruction) {
  underConstruction = this;
}

PartsUnderConstruction::~PartsUnderConstruction() {
  underConstruction = outer;
}

void PartsUnderConstruction::Add(const void* part, std::type_index kind) {
  if (underConstruction) underConstruction->parts.push_back({part, kind});
}

void PartsUnderConstruction::RefuseUnlisted(const std::vector<Listed>& listed, std::type_index component) const {
  std::string place = "its first part";
  for (const Part& part : parts) {
    const auto isThis = [&part](const Listed& other) { return other.part == part.place; };
    const auto found = std::find_if(listed.begin(), listed.end(), isThis);
    if (found == listed.end()) {
      throw base::Error(fmt::format("{} doesn't list {} ({}) in BOOST_DESCRIBE_CLASS", base::ReadableName(component),
                                    place, base::ReadableName(part.kind)));
    }
    place = fmt::format("the part behind \"{}\"", found->name);
  }
}

}  // namespace engine
