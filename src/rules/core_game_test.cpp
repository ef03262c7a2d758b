#include "rules/core_game.h"

#include <gtest/gtest.h>

#include "base/json.h"

namespace rules {
namespace {

TEST(CoreGameTest, NewRecordsTravelAsPeersExpectThem) {
  const std::string step = base::ToJson(CoreGameStep{});
  EXPECT_NE(step.find(R"("RandomState":{"SerializedSeed0":0,"SerializedSeed1":0},"PlayerIndex":-3,)"
                      R"("TargetPlayerIndex":-3,"Messages":[],"Data":null)"),
            std::string::npos)
      << step;
  EXPECT_TRUE(
      base::ToJson(CoreGamePlayerMessage{}).starts_with(R"({"MessageType":"PlayerAction","PreviousStepIndex":0)"));
  const auto read = base::FromJson<CoreGamePlayerMessage>(R"({"MessageType":"IndicateActivity","Actions":["AQI="]})");
  EXPECT_EQ(read.MessageType, CoreGamePlayerMessageType::IndicateActivity);
  EXPECT_EQ(read.Actions, (ByteLists{{1, 2}}));
}

}  // namespace
}  // namespace rules
