#include "service/backlog.h"

#include <gtest/gtest.h>
#include <memory>

namespace service {
namespace {

class BacklogTest : public testing::Test {
 protected:
  Backlog::Queue& Add(char name, bool isAtTable = false) {
    queues.push_back(std::make_unique<Backlog::Queue>(backlog, [this, name] { dropped += name; }));
    queues.back()->isAtTable = isAtTable;
    return *queues.back();
  }
  static void Push(Backlog::Queue& queue, std::size_t size) { queue.Push(std::string(size, 'x')); }

  Backlog backlog{{.perPeer = 50, .all = 100, .small = 10}};
  std::vector<std::unique_ptr<Backlog::Queue>> queues;
  std::string dropped;
};

TEST_F(BacklogTest, WhoLetsATextWaitForLongestGoes) {
  auto& dripping = Add('d');
  for (int i = 0; i < 40; ++i) Push(dripping, 1);
  auto& reading = Add('r');
  Push(reading, 30);
  auto& silent = Add('s');
  Push(silent, 30);
  // One of its texts is read, but the others still wait.
  dripping.Pop();
  Push(dripping, 1);
  reading.Pop();
  Push(reading, 30);
  EXPECT_EQ(dropped, "");
  Push(Add('n'), 30);
  EXPECT_EQ(dropped, "d");
  Push(Add('m'), 30);
  EXPECT_EQ(dropped, "ds");
}

TEST_F(BacklogTest, WhoeverHasLittleWaitingStays) {
  Push(Add('a'), 10);
  Push(Add('b'), 40);
  Push(Add('c'), 40);
  Push(Add('d'), 40);
  EXPECT_EQ(dropped, "b");
  Push(Add('e'), 51);
  EXPECT_EQ(dropped, "be") << "too much for one";
}

TEST_F(BacklogTest, WhoOnlyAsksMuchNeverCutsOffAMatch) {
  Push(Add('t', true), 50);
  for (const char name : {'a', 'b', 'c', 'd'}) Push(Add(name), 50);
  EXPECT_EQ(dropped, "ab");
  for (const char name : {'u', 'v'}) Push(Add(name, true), 50);
  EXPECT_EQ(dropped, "abt");
}

}  // namespace
}  // namespace service
