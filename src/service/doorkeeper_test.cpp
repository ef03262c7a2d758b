#include "service/doorkeeper.h"

#include <gtest/gtest.h>
#include <map>

namespace service {
namespace {

class DoorkeeperTest : public testing::Test {
 protected:
  explicit DoorkeeperTest(Doorkeeper::Limits limits = {.all = 3, .perHome = 2, .newcomers = 1}) : door(limits) {}

  std::shared_ptr<Doorkeeper::Guest> Enter(const std::string& home, const std::string& name) {
    return guests[name] = door.Enter(home, [this, name] { sentAway += name; });
  }
  bool Talk(const std::string& home, const std::string& name, const std::string& player, bool isAtTable = false) {
    const auto guest = Enter(home, name);
    const bool isWelcome = guest && door.StartConversation(*guest, player, isAtTable);
    if (!isWelcome) guests.erase(name);
    return isWelcome;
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

class CrowdedHouseTest : public DoorkeeperTest {
 protected:
  CrowdedHouseTest() : DoorkeeperTest({.all = 8, .perHome = 6, .perPlayer = 2, .newcomers = 3}) {}

  void Fill() {
    Talk("school", "a", "anna");
    Talk("school", "b", "anna", true);
    for (const char* name : {"c", "d", "e", "f"}) Talk("school", name, name);
    for (const char* name : {"g", "h"}) Talk("home", name, "gina");
  }
};

TEST_F(CrowdedHouseTest, APlayerKeepsHisLatestConversations) {
  for (const char* name : {"a", "b", "c"}) Talk("here", name, "anna");
  for (const char* name : {"d", "e", "f"}) Talk("here", name, "anna", true);
  Talk("there", "g", "ben");
  EXPECT_EQ(sentAway, "ad") << "those at tables count apart";
}

TEST_F(CrowdedHouseTest, ACrowdMakesRoomForWhoIsAlone) {
  Fill();
  door.Hear(*guests["c"], true);
  EXPECT_FALSE(Talk("home", "i", "ida")) << "it has its share";
  EXPECT_TRUE(Talk("alone", "j", "jan"));
  EXPECT_EQ(sentAway, "d") << "anna sits at a table, and c has just said something";
  EXPECT_TRUE(Talk("alone too", "k", "kim"));
  EXPECT_EQ(sentAway, "de");
  EXPECT_FALSE(Talk("late", "l", "lea")) << "there is no crowd any more";
}

TEST_F(CrowdedHouseTest, WhoComesHasAMomentToSpeakHoweverManyKnock) {
  Fill();
  Enter("alone", "j");
  for (const char* name : {"1", "2"}) Enter(name, name);
  EXPECT_EQ(sentAway, "");
  Enter("3", "3");
  EXPECT_EQ(sentAway, "j");
}

TEST_F(CrowdedHouseTest, WhoComesBackToHisTableFindsRoom) {
  Fill();
  EXPECT_FALSE(Talk("school", "i", "ida"));
  EXPECT_TRUE(Talk("school", "j", "anna", true));
  EXPECT_TRUE(Talk("school", "k", "anna"));
  EXPECT_EQ(sentAway, "");
}

class GreedyPlayersTest : public DoorkeeperTest {
 protected:
  GreedyPlayersTest() : DoorkeeperTest({.all = 12, .perHome = 12, .perPlayer = 6, .newcomers = 12}) {}
};

TEST_F(GreedyPlayersTest, WhoSitsAtATableCannotFillTheHouse) {
  Talk("here", "z", "zoe", true);
  for (int line = 0; line < 6; ++line)
    for (const std::string player : {"anna", "ben"}) Talk(player, player + std::to_string(line), player, true);
  for (const char* name : {"c", "d", "e"}) EXPECT_TRUE(Talk(name, name, name)) << sentAway;
  EXPECT_EQ(sentAway, "anna0ben0anna1ben1") << "zoe keeps her only line";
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
