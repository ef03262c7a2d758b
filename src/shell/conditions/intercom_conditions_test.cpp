#include "shell/conditions/intercom_conditions.h"

#include <gtest/gtest.h>

#include "shared/conditions/condition.h"
#include "shared/conditions/intercom.h"

namespace shell {
namespace {

class SwitchedFlags final : public backend::IFeatureFlagsService {
 public:
  backend::FeatureFlagValue GetFlag(const std::string& flagId) override { return {flagId == onlyFlag}; }
  void Update(const std::map<std::string, base::FreeValue>&) override {}
  std::string onlyFlag;
};

TEST(IntercomConditionsTest, EachEvaluationReadsTheFlagAnew) {
  const std::pair<const char*, const char*> cases[] = {
      {"Feature flag: Tournaments", "ff_TournamentsEnabled"},
      {"Feature flag: VIP system", "ff_VipSystemEnabled"},
      {"Feature flag: Sticker collection", "ff_StickerCollectionEnabled"},
      {"Feature flag: Clubs", "ff_ClubsEnabled"}};
  SwitchedFlags flags;
  IntercomContext context;
  context.FeatureFlagsService = &flags;
  for (const auto& [key, flag] : cases) {
    shared::Condition stored;
    stored.LeftSide = key;
    stored.FunctionType = shared::FunctionType::Equals;
    stored.RightSide = "true";
    const shared::CompiledCondition<IntercomContext> condition{IntercomConditionValueRegistry::Registry(), stored};
    flags.onlyFlag = "";
    EXPECT_FALSE(condition.Evaluate(context)) << key;
    flags.onlyFlag = flag;
    EXPECT_TRUE(condition.Evaluate(context)) << key;
  }
}

}  // namespace
}  // namespace shell
