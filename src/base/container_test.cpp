#include "base/container.h"

#include <gtest/gtest.h>
#include <string>

#include "base/log.h"
#include "base/task.h"

namespace base {
namespace {

struct ISpeaker {
  virtual ~ISpeaker() = default;
  virtual std::string Speak() const = 0;
};

struct Journal {
  std::string text;
};

class Egg;

class Hen final : public ISpeaker {
 public:
  void Initialize();
  void Dispose();
  std::string Speak() const override { return "(hen)"; }

 private:
  Inject<Journal> journal;
  Inject<Egg> egg;
};

class Egg {
 public:
  void Initialize() { journal->text += "+egg" + hen->Speak(); }
  void Dispose() { journal->text += "-egg" + hen->Speak(); }
  std::string Speak() const { return "(egg)"; }

 private:
  Inject<Journal> journal;
  Inject<ISpeaker> hen;
  OptionalInject<std::string> absent;
};

void Hen::Initialize() {
  journal->text += "+hen" + egg->Speak();
}
void Hen::Dispose() {
  journal->text += "-hen" + egg->Speak();
}

TEST(ContainerTest, CyclesAreFilledBeforeAnyoneStartsAndAliveWhileAnyoneEnds) {
  Journal journal;
  Container scene;
  scene.Instance(journal);
  {
    Container match{&scene};
    match.Single<Hen, ISpeaker>();
    match.Single<Egg>();
    match.Start();
    EXPECT_EQ(&match.Get<ISpeaker>(), &match.Get<Hen>());
  }
  EXPECT_EQ(journal.text, "+hen(egg)+egg(hen)-egg(hen)-hen(egg)");
}

TEST(ContainerTest, WorkEndsBeforeTheServiceThatDoesIt) {
  class Baker : public Owner {
   public:
    void Initialize() { Bake().Forget(); }
    void Dispose() { journal->text += " closed"; }

   private:
    struct Oven {
      ~Oven() { baker.journal->text += "off"; }
      Baker& baker;
    };
    Task<> Bake() {
      const Oven oven{*this};
      co_await NextFrame();
    }
    Inject<Journal> journal;
  };
  SteppedClock clock;
  const MainLoop loop{clock};
  Journal journal;
  Container container;
  container.Instance(journal);
  container.Single<Baker>();
  container.Start();
  container.Stop();
  EXPECT_EQ(journal.text, "off closed");
}

TEST(ContainerTest, SaysWhoWantsWhatIsMissing) {
  Journal journal;
  Container container;
  container.Instance(journal);
  container.Single<Egg>();
  try {
    container.Start();
    FAIL();
  } catch (const Error& error) {
    EXPECT_NE(std::string{error.what()}.find("Egg wants"), std::string::npos) << error.what();
    EXPECT_NE(std::string{error.what()}.find("ISpeaker"), std::string::npos) << error.what();
  }
}

TEST(ContainerTest, AServiceThatFailsInItsTickHoldsNobodyUp) {
  struct Stumbling {
    void Tick() { throw Error("stumbled"); }
  };
  struct Counting {
    void Tick() { ++ticks; }
    int ticks = 0;
  };
  std::string logged;
  const LogHook hook{[&logged](LogLevel, std::string_view line) { logged += line; }};
  Container container;
  container.Single<Stumbling>();
  container.Single<Counting>();
  container.Start();
  container.Tick();
  EXPECT_EQ(container.Get<Counting>().ticks, 1);
  EXPECT_NE(logged.find("Stumbling"), std::string::npos) << logged;
}

TEST(ContainerTest, MakesFilledObjectsLater) {
  Journal journal;
  Hen hen;
  Container container;
  container.Instance(journal);
  container.Instance<Hen, ISpeaker>(hen);
  const auto egg = container.Create<Egg>();
  egg->Initialize();
  EXPECT_EQ(journal.text, "+egg(hen)");
}

}  // namespace
}  // namespace base
