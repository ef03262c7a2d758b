#include "base/event.h"

#include <gtest/gtest.h>
#include <memory>
#include <string>

namespace base {
namespace {

class Listener : public Owner {};

TEST(EventTest, ChangesWhileItIsRaisedCountFromTheNextTime) {
  Event<int> event;
  Listener first, second;
  std::string heard;
  event.Subscribe(first, [&](int value) {
    heard += "first" + std::to_string(value) + " ";
    event.Unsubscribe(first);
    event.Subscribe(second, [&](int later) { heard += "late" + std::to_string(later) + " "; });
  });
  event.Subscribe(second, [&](int value) { heard += "second" + std::to_string(value) + " "; });
  event.Raise(1);
  EXPECT_EQ(heard, "first1 second1 ");
  event.Raise(2);
  EXPECT_EQ(heard, "first1 second1 second2 late2 ");
}

TEST(EventTest, AHandlerEndsWithItsOwnerAlsoWhileTheEventIsRaised) {
  auto event = std::make_unique<Event<>>();
  auto dying = std::make_unique<Listener>();
  Listener living;
  int calls = 0;
  event->Subscribe(living, [&] { dying.reset(); });
  event->Subscribe(*dying, [&] { ++calls; });
  event->Raise();
  event->Raise();
  EXPECT_EQ(calls, 0);
  event.reset();  // the handlers that are left must not call back into it
}

}  // namespace
}  // namespace base
