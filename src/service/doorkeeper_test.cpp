#include "service/doorkeeper.h"

#include <gtest/gtest.h>
#include <map>

namespace service {
namespace {

class DoorkeeperTest : public testing::Test {
 protected:
  std::shared_ptr<Doorkeeper::Guest> Enter(const std::string& address, const std::string& name) {
    return guests[name] = door.Enter(address, [this, name] { sentAway += name; });
  }

  Doorkeeper door{{.all = 4, .perAddress = 3, .perPlayer = 2}};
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
  for (const char* name : {"a", "b", "c"})
    door.StartConversation(*Enter("here", name), "anna", [this, name] { sentAway += name; });
  door.StartConversation(*Enter("there", "d"), "ben", [] {});
  EXPECT_EQ(sentAway, "a");
}

}  // namespace
}  // namespace service
