#include "service/doorkeeper.h"

#include <gtest/gtest.h>
#include <map>

namespace service {
namespace {

class DoorkeeperTest : public testing::Test {
 protected:
  explicit DoorkeeperTest(Doorkeeper::Limits limits = {.all = 4, .perHome = 3, .perPlayer = 2}) : door(limits) {}

  std::shared_ptr<Doorkeeper::Guest> Enter(const std::string& home, const std::string& name) {
    return guests[name] = door.Enter(home, [this, name] { sentAway += name; });
  }
  void Talk(const std::string& home, const std::string& name, const std::string& player, bool isAtTable = false) {
    const auto guest = Enter(home, name);
    ASSERT_TRUE(guest) << name;
    door.StartConversation(*guest, player, isAtTable, [this, name] { sentAway += name; });
  }

  Doorkeeper door;
  std::map<std::string, std::shared_ptr<Doorkeeper::Guest>> guests;
  std::string sentAway;
};

TEST_F(DoorkeeperTest, TheSilentMakeRoomAndTheBusyStay) {
  Enter("here", "a");
  Enter("here", "b");
  Enter("here", "c");
  door.Hear(*guests["a"], true);
  EXPECT_TRUE(Enter("here", "d"));
  EXPECT_EQ(sentAway, "b");
  Enter("there", "e");
  Enter("there", "f");
  EXPECT_EQ(sentAway, "bc") << "the oldest of all, now that the house is full";
  for (auto& [name, guest] : guests) door.Hear(*guest, true);
  EXPECT_FALSE(Enter("elsewhere", "g"));
  guests.erase("e");
  EXPECT_TRUE(Enter("elsewhere", "g"));
}

TEST_F(DoorkeeperTest, APlayerKeepsHisLatestConversations) {
  for (const char* name : {"a", "b", "c"}) Talk("here", name, "anna");
  Talk("there", "d", "ben");
  EXPECT_EQ(sentAway, "a");
}

class CrowdedHouseTest : public DoorkeeperTest {
 protected:
  CrowdedHouseTest() : DoorkeeperTest({.all = 8, .perHome = 6, .perPlayer = 2}) {}
};

TEST_F(CrowdedHouseTest, ACrowdMakesRoomForWhoIsAlone) {
  Talk("school", "a", "anna");
  Talk("school", "b", "anna", true);
  for (const char* name : {"c", "d", "e", "f"}) Talk("school", name, name);
  for (const char* name : {"g", "h"}) Talk("home", name, "gina");
  door.Hear(*guests["c"], true);
  EXPECT_FALSE(Enter("home", "i")) << "it has its share";
  Talk("alone", "j", "jan");
  EXPECT_EQ(sentAway, "d") << "anna sits at a table, and c has just said something";
  Talk("alone too", "k", "kim");
  EXPECT_EQ(sentAway, "de");
  EXPECT_FALSE(Enter("late", "l")) << "there is no crowd any more";
}

TEST(HomeTest, HasOneAddressForAll) {
  const std::pair<const char*, const char*> homes[] = {{"192.0.2.7", "192.0.2.7"},
                                                       {"::ffff:192.0.2.7", "192.0.2.7"},
                                                       {"2001:db8:1:2:3:4:5:6", "2001:db8:1:2::"},
                                                       {"2001:db8:1:2::9", "2001:db8:1:2::"},
                                                       {"2001:db8:1:3::9", "2001:db8:1:3::"},
                                                       {"fe80::1%1", "fe80::"}};
  for (const auto& [address, home] : homes) EXPECT_EQ(HomeOf(address), home);
}

}  // namespace
}  // namespace service
