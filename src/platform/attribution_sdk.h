#pragma once

#include <boost/describe.hpp>
#include <cstdint>
#include <string>

#include "base/log.h"

namespace platform {

enum class AttributionEnvironment { Sandbox, Production };
BOOST_DESCRIBE_ENUM(AttributionEnvironment, Sandbox, Production)
enum class AttributionLogLevel { Verbose = 1, Debug, Info, Warn, Error, Assert, Suppress };

// Signs what is sent.
struct AttributionSecret {
  std::int64_t Index = 1;
  std::int64_t Info1 = 0, Info2 = 0, Info3 = 0, Info4 = 0;
};
BOOST_DESCRIBE_STRUCT(AttributionSecret, (), (Index, Info1, Info2, Info3, Info4))

struct AttributionConfig {
  std::string AppToken;
  AttributionEnvironment Environment = AttributionEnvironment::Sandbox;
  AttributionLogLevel LogLevel = AttributionLogLevel::Debug;
  AttributionSecret Secret;
};

struct AttributionEvent {
  std::string Token;
  // For a purchase, in the currency of the store.
  double Revenue = 0;
  std::string Currency;
  std::string TransactionId;
};

// What an advert in the app has earned.
struct AttributionAdRevenue {
  std::string Source;
  double Revenue = 0;
  std::string Currency;
};

// Tells an outside service which advert has brought a player, and what came of it.
class IAttributionSdk {
 public:
  virtual ~IAttributionSdk() = default;
  virtual void Start(const AttributionConfig& config) = 0;
  virtual void SetDeviceToken(const std::string& token) = 0;
  virtual void Track(const AttributionEvent& event) = 0;
  virtual void TrackAdRevenue(const AttributionAdRevenue& revenue) = 0;
};

// Only writes to the log.
class LocalAttributionSdk final : public IAttributionSdk {
 public:
  void Start(const AttributionConfig& config) override {
    base::LogInfo("Attribution: {}", config.Environment == AttributionEnvironment::Production ? "on" : "on, as a test");
  }
  void SetDeviceToken(const std::string&) override {}
  void Track(const AttributionEvent& event) override {
    base::LogInfo("Attribution: {} {} {} {}", event.Token, event.Revenue, event.Currency, event.TransactionId);
  }
  void TrackAdRevenue(const AttributionAdRevenue& revenue) override {
    base::LogInfo("Attribution: {} {} {}", revenue.Source, revenue.Revenue, revenue.Currency);
  }
};

}  // namespace platform
