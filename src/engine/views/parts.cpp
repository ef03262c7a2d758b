#include "engine/views/parts.h"

#include <algorithm>
#include <fmt/format.h>

#include "base/container.h"
#include "base/error.h"

namespace engine {
namespace {

// The parts of the component that PartBinder is constructing now.
thread_local std::vector<const ViewPart*>* underConstruction = nullptr;

}  // namespace

ViewPart::ViewPart(std::type_index kindOfPart) : kind(kindOfPart) {
  if (underConstruction) underConstruction->push_back(this);
}

void ViewPart::FailMissing(const std::string& name) {
  throw base::Error(fmt::format("the part \"{}\" is missing or of another kind", name));
}

PartBinder::Construction::Construction() : outer(std::exchange(underConstruction, &parts)) {}

PartBinder::Construction::~Construction() {
  underConstruction = outer;
}

void PartBinder::Construction::RefuseUnlisted(const Parts& listed, std::type_index component) const {
  std::string place = "its first part";
  for (const ViewPart* part : parts) {
    const auto found =
        std::find_if(listed.begin(), listed.end(), [part](const Listed& other) { return other.part == part; });
    if (found == listed.end()) {
      throw base::Error(fmt::format("{} doesn't list {} ({}) in BOOST_DESCRIBE_CLASS", base::ReadableName(component),
                                    place, base::ReadableName(part->kind)));
    }
    place = fmt::format("the part behind \"{}\"", found->name);
  }
}

void PartBinder::Fill(const Parts& parts, const Node& node) {
  for (const auto& [part, name] : parts) {
    if (part) part->FindBelow(node, name);
  }
}

}  // namespace engine
