#include "automation/readers.h"

#include <gtest/gtest.h>

#include "automation/hierarchy.h"
#include "engine/widgets/image.h"
#include "foundation/test_scene.h"

namespace automation {
namespace {

class ReadersTest : public testing::Test {
 protected:
  engine::Text& AddText(const std::string& name, const std::string& text) {
    auto& label = box.AddChild(name).Add<engine::Text>();
    label.SetText(text);
    return label;
  }

  foundation::TestScene scene;
  engine::Node& box = scene.stage.GetRoot().AddChild("Box");
};

TEST_F(ReadersTest, FindNumbersInTexts) {
  AddText("Price", "1,200");
  AddText("Bonus", "950");
  AddText("Name", "Anna");
  EXPECT_EQ(GetHighestAmountInChildrenTexts(box), 1200);
  EXPECT_EQ(GetHighestAmountInChildrenTexts(box.AddChild("Empty")), 0);
  EXPECT_EQ(ExtractValueFromString("Level 12 of 30"), 12);
  EXPECT_EQ(ExtractValueFromString("Level 12 of 30", "12"), 30);
  EXPECT_EQ(ExtractValueFromString("Level"), 0);
  EXPECT_EQ(ExtractValueFromString("99999999999"), 0) << "no number that fits";
}

TEST_F(ReadersTest, SeeOnlyWhatIsShown) {
  box.AddChild("Panel").AddChild("Price");
  AddText("Price", "1,200");
  box.AddChild("Rank").Add<engine::Image>().SetSprite("icons/VipRank_2");
  const engine::Component& view = box.Add<engine::PointerArea>();
  EXPECT_TRUE(ItemHasValue(view, "200", "Price"));
  EXPECT_FALSE(ItemHasValue(view, "200", "Price", false));
  EXPECT_TRUE(ItemHasImageAndValue(view, "viprank_2", "1,200", "Box")) << "the view itself may be meant";
  EXPECT_FALSE(ItemHasImage(view, "VipRank_1", "Rank"));
  EXPECT_TRUE(HasAnyImageNamed(box, "VipRank_2", false));
  EXPECT_FALSE(HasAnyImageNamed(box, "VipRank", false));
  box.Find("Rank")->SetActive(false);
  EXPECT_FALSE(ItemHasImage(view, "VipRank_2", "Rank"));
}

}  // namespace
}  // namespace automation
