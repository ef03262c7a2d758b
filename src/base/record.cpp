#include "base/record.h"

#include <algorithm>
#include <strings.h>

#include "base/container.h"

namespace base {
namespace {

// Records are small: a linear search is enough, and nothing has to be indexed at start-up.
const MemberType* Find(const std::vector<MemberType>& members, const char* MemberType::* name,
                       std::string_view wanted) {
  for (const MemberType& member : members) {
    if (member.*name && wanted == member.*name) return &member;
  }
  return nullptr;
}

}  // namespace

const MemberType* RecordType::FindSent(std::string_view memberName) const {
  return Find(members, &MemberType::sentAs, memberName);
}

const MemberType* RecordType::FindStored(std::string_view memberName) const {
  return Find(members, &MemberType::storedAs, memberName);
}

const char* EnumType::NameOf(std::int64_t value) const {
  const auto found =
      std::find_if(members.begin(), members.end(), [&](const auto& member) { return member.first == value; });
  return found == members.end() ? nullptr : found->second;
}

std::optional<std::int64_t> EnumType::ValueOf(std::string_view memberName) const {
  for (const auto& [value, name] : members) {
    const std::string_view known = name;
    if (known.size() == memberName.size() && strncasecmp(known.data(), memberName.data(), known.size()) == 0)
      return value;
  }
  return std::nullopt;
}

std::string BareName(std::type_index type) {
  std::string name = ReadableName(type);
  if (const auto place = name.rfind("::"); place != std::string::npos) name.erase(0, place + 2);
  return name;
}

}  // namespace base
