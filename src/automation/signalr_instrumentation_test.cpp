#include "automation/signalr_instrumentation.h"

#include <gtest/gtest.h>

#include "base/json.h"
#include "base/log.h"
#include "shared/domains/performance_test_requests.h"

namespace automation {
namespace {

class InstrumentationTest : public testing::Test, public base::Owner {
 protected:
  base::Task<> Call(bool fails) {
    co_await base::RealSeconds(0.0029);
    if (fails) throw base::Error("Refused");
  }

  base::SteppedClock clock;
  base::MainLoop loop{clock};
  SignalRInstrumentation instrumentation;
};

TEST_F(InstrumentationTest, KeepsHowLongCallsTookAndTellsOfEachFailure) {
  int errors = 0;
  instrumentation.SetOnError([&] { ++errors; });
  const auto good = instrumentation.Record(Call(false));
  const auto bad = instrumentation.Record(Call(true));
  clock.Step(std::chrono::microseconds{2900});
  loop.RunFrame();
  loop.RunFrame();
  ASSERT_TRUE(good.IsDone());
  EXPECT_EQ(base::MessageOf(bad.Error()), "Refused") << "the caller still hears of it";
  EXPECT_EQ(instrumentation.Latencies, std::vector{2});
  EXPECT_EQ(instrumentation.Exceptions.size(), 1u);
  instrumentation.RecordError("The hub is full");
  EXPECT_EQ(errors, 2);
}

TEST(PerformanceTestRequestsTest, CarryTheirSecretAndReadableTimes) {
  shared::PerformanceTestRequests::GetJob::RequestPayload request;
  request.AuthToken = "secret";
  request.TestId = "0f8fad5b-d9cb-469f-a165-70867728950e";
  EXPECT_EQ(base::ToJson(request), R"({"AuthToken":"secret","TestId":"0f8fad5b-d9cb-469f-a165-70867728950e"})");
  shared::PerformanceTestRequests::Register::ResponsePayload answer;
  answer.PlayerActionDelay = std::chrono::milliseconds{1500};
  EXPECT_NE(base::ToJson(answer).find(R"("PlayerActionDelay":"00:00:01.5000000")"), std::string::npos);
}

}  // namespace
}  // namespace automation
