#include "meta_ui/scaling/bonus.h"

#include <gtest/gtest.h>

#include "shell/texts/text_format.h"

namespace meta_ui {
namespace {

TEST(ScalingBonusTest, HalvesGoToTheEvenNumber) {
  shell::SetNumberStyle({});
  const std::pair<float, const char*> cases[] = {{1, "+0%"},       {1.004f, "+0%"}, {1.125f, "+12%"},
                                                 {1.375f, "+38%"}, {1.15f, "+15%"}, {1.2f, "+20%"}};
  for (const auto& [factor, text] : cases) EXPECT_EQ(ScalingBonus::TextOf(factor), text) << factor;
}

}  // namespace
}  // namespace meta_ui
