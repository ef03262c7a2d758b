#include "foundation/message_bus.h"

#include <gtest/gtest.h>
#include <memory>
#include <string>
#include <thread>

#include "base/log.h"

namespace foundation {
namespace {

struct LampMessages {
  struct Lit : IBusMessage {
    int Watts = 0;
  };
  struct Broken : IBusMessage {};
};
using Lit = LampMessages::Lit;

class MessageBusTest : public testing::Test {
 protected:
  class Subscriber : public base::Owner {
   public:
    Subscriber(std::string& sharedLog, std::string subscriberName) : log(sharedLog), name(std::move(subscriberName)) {}
    void OnLit(const Lit& message) { log += name + std::to_string(message.Watts) + " "; }
    void OnLitToo(const Lit&) { log += name + "too "; }
    std::string& log;
    std::string name;
  };

  MessageBusTest() {
    container.Single<MainThreadDispatcher, IMainThreadDispatcher>();
    container.Single<MessageBus, IMessageBus>();
    container.Start();
  }

  base::Container container;
  std::string log;
  Subscriber a{log, "a"}, b{log, "b"}, c{log, "c"}, late{log, "late"};
  IMessageBus* bus = nullptr;

  void SetUp() override { bus = &container.Get<IMessageBus>(); }
};

TEST_F(MessageBusTest, CallsEachActionOnceInOrderOfItsSubscriber) {
  bus->Subscribe(a, &Subscriber::OnLit);
  bus->Subscribe(b, &Subscriber::OnLit);
  bus->Subscribe(a, &Subscriber::OnLitToo);
  bus->Subscribe(a, &Subscriber::OnLit);
  for (int round = 0; round < 2; ++round) {
    bus->Subscribe<Lit>(c, [this](const Lit&) { log += "lambda "; });
  }
  bus->Publish(Lit{.Watts = 5});
  EXPECT_EQ(log, "a5 atoo b5 lambda ");
}

TEST_F(MessageBusTest, AMessageReachesOnlyItsOwnType) {
  bus->Subscribe(a, &Subscriber::OnLit);
  bus->Publish(LampMessages::Broken{});
  EXPECT_EQ(log, "");
}

TEST_F(MessageBusTest, WhoLeavesIsNoLongerCalledAndANewcomerTakesThePlaceLeftLast) {
  bus->Subscribe(a, &Subscriber::OnLit);
  bus->Subscribe(a, &Subscriber::OnLitToo);
  bus->Subscribe(b, &Subscriber::OnLit);
  bus->Unsubscribe(a, &Subscriber::OnLit);
  bus->Unsubscribe(c, &Subscriber::OnLit);
  bus->Publish(Lit{});
  EXPECT_EQ(log, "atoo b0 ");
  log.clear();
  bus->UnsubscribeAll(a);
  bus->Subscribe(c, &Subscriber::OnLit);
  bus->Publish(Lit{});
  EXPECT_EQ(log, "c0 b0 ");
  log.clear();
  bus->DisposeAllSubscriptions();
  bus->Publish(Lit{});
  EXPECT_EQ(log, "");
}

TEST_F(MessageBusTest, ChangesDuringADeliveryFollowTheTwoSnapshots) {
  bus->Subscribe<Lit>(a, [this](const Lit&) {
    bus->Subscribe(late, &Subscriber::OnLit);  // a new subscriber, called from the next message on
    bus->Subscribe(b, &Subscriber::OnLitToo);  // b's actions are only looked up when its turn comes,
    bus->Unsubscribe(b, &Subscriber::OnLit);   // so both changes count at once
    bus->UnsubscribeAll(c);                    // still called: the subscribers were looked up before
  });
  bus->Subscribe(b, &Subscriber::OnLit);
  bus->Subscribe(c, &Subscriber::OnLit);
  bus->Publish(Lit{});
  EXPECT_EQ(log, "btoo c0 ");
}

TEST_F(MessageBusTest, ASubscriberThatDiesDuringADeliveryIsNotCalled) {
  auto dying = std::make_unique<Subscriber>(log, "dying");
  bus->Subscribe<Lit>(a, [&](const Lit&) { dying.reset(); });
  bus->Subscribe(*dying, &Subscriber::OnLit);
  bus->Subscribe(b, &Subscriber::OnLit);
  bus->Publish(Lit{});
  bus->Publish(Lit{});
  EXPECT_EQ(log, "b0 b0 ");
}

TEST_F(MessageBusTest, FailingActionsLeaveTheOthersServedAndAreReportedAfterwards) {
  const auto fail = [this](Subscriber& subscriber, std::string text) {
    bus->Subscribe<Lit>(subscriber, [text](const Lit&) { throw base::Error(text); });
  };
  fail(a, "first");
  bus->Subscribe(b, &Subscriber::OnLit);
  try {
    bus->Publish(Lit{});
    FAIL();
  } catch (const AggregateError&) {
    FAIL() << "one error travels as it is";
  } catch (const base::Error& error) {
    EXPECT_STREQ(error.what(), "first");
  }
  fail(c, "second");
  try {
    bus->Publish(Lit{});
    FAIL();
  } catch (const AggregateError& error) {
    ASSERT_EQ(error.Errors.size(), 2u);
    EXPECT_EQ(base::MessageOf(error.Errors[0]), "first");
    EXPECT_EQ(base::MessageOf(error.Errors[1]), "second");
  }
  EXPECT_EQ(log, "b0 b0 ");
}

TEST_F(MessageBusTest, AnotherThreadsMessageArrivesOnTheMainThreadAndTheObserverSeesItTwice) {
  std::atomic<int> seen = 0;
  bus->OnAnyPublish = [&](std::type_index type, const IBusMessage&) { seen += type == typeid(Lit); };
  bus->Subscribe(a, &Subscriber::OnLit);
  std::thread{[&] { bus->PublishOnMainThread(Lit{.Watts = 7}); }}.join();
  EXPECT_EQ(log, "");
  EXPECT_EQ(seen, 1);
  container.Tick();
  EXPECT_EQ(log, "a7 ");
  EXPECT_EQ(seen, 2);
}

}  // namespace
}  // namespace foundation
