#pragma once

#include <string>
#include <vector>

namespace interfaces {

// The fixed deals that developers may ask the matches of a game for.
class IFakeCardSetKeys {
 public:
  virtual ~IFakeCardSetKeys() = default;
  virtual std::vector<std::string> GetKeys() const = 0;
};

}  // namespace interfaces
