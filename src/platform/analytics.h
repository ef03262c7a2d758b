#pragma once

#include <string>

#include "base/log.h"

namespace platform {

// The outside service that counts what players do.
class IAnalytics {
 public:
  virtual ~IAnalytics() = default;
  virtual void SetCollectionEnabled(bool isEnabled) = 0;
  virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
  virtual void LogEvent(const std::string& name) = 0;
};

// Counts nothing and sends nothing.
class LocalAnalytics final : public IAnalytics {
 public:
  void SetCollectionEnabled(bool) override {}
  void SetUserProperty(const std::string& name, const std::string& value) override {
    base::LogInfo("Analytics: {} = {}", name, value);
  }
  void LogEvent(const std::string& name) override { base::LogInfo("Analytics: {}", name); }
};

}  // namespace platform
