#pragma once

#include <string>

namespace interfaces {

// Tells which market the player belongs to, such as "germany".
class IMarketService {
 public:
  virtual ~IMarketService() = default;
  virtual std::string Market() const = 0;
  // An empty id changes nothing.
  virtual void SetMarket(const std::string& market) = 0;
};

}  // namespace interfaces
