#include <gtest/gtest.h>

#include "base/json.h"
#include "shared/config/config_requests.h"
#include "shared/domains/cheats.h"
#include "shared/wire/tracking.h"

namespace shared {
namespace {

constexpr base::JsonProfile RequestProfile{.writeNulls = false};

static_assert(BackendFunction<ConfigRequests::GetVariants>);
static_assert(BackendFunction<CheatsRequests::AddPurchase>);
static_assert(BackendFunction<FrontendTrackingRequests::TrackEvent>);

TEST(ContractsTest, RequestsCarryOnlyWhatIsSet) {
  EXPECT_EQ(base::ToJson(EmptyPayload{}, RequestProfile), "{}");
  FrontendTrackingRequests::TrackEvent::RequestPayload request;
  request.Data.LoadingStep = "Login";
  request.Data.TimeSinceStartup = std::chrono::milliseconds{1500};
  request.Data.EnrichWithEventId(4);
  request.Data.EnrichWithTimezone(std::chrono::hours{-1});
  EXPECT_EQ(
      base::ToJson(request, RequestProfile),
      R"({"Data":{"TimeZoneOffset":"-01:00:00","EventId":4,"LoadingStep":"Login","TimeSinceStartup":"00:00:01.5000000"}})");
}

TEST(ContractsTest, EnvelopeKeepsAMissingPayloadMissing) {
  const auto reply = base::FromJson<BackendResponseInternal>(
      R"({"ErrorCode":6,"ErrorText":null,"ServerTime":"2026-01-31T08:15:00Z","Unknown":1})");
  EXPECT_EQ(reply.ErrorCode, RequestErrorCode::InvalidData);
  EXPECT_EQ(reply.Payload, std::nullopt);
  EXPECT_EQ(base::FormatIsoTime(reply.ServerTime), "2026-01-31T08:15:00Z");
  EXPECT_THROW(base::FromJson<BackendResponseInternal>(R"({"Payload":{}})"), base::JsonError);
}

TEST(ContractsTest, ConnectionsAreFoundByTheirProvider) {
  const std::vector<LinkedProvider> providers{{AuthProviderIds::Facebook, ""}};
  EXPECT_TRUE(TrackingAuthConnect::IsConnected(TrackingAuthConnect::Facebook, providers));
  EXPECT_FALSE(TrackingAuthConnect::IsConnected(TrackingAuthConnect::Google, providers));
  EXPECT_FALSE(TrackingAuthConnect::IsConnected("facebook.com", providers));
}

}  // namespace
}  // namespace shared
