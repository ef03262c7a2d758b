#include "foundation/fsm_factory.h"

#include <gtest/gtest.h>
#include <string>

#include "base/log.h"
#include "engine/test_stage.h"
#include "foundation/coroutine_provider.h"
#include "foundation/error_reload_popup.h"
#include "foundation/ui_presenter.h"
#include "foundation/view_loader.h"
#include "statechart/fsm_domain.h"

namespace foundation {
namespace {

std::string shown;

class PopupPresenter final : public UiPresenterWith<ErrorReloadPopupUiData> {
  void OnSetUiData() override { shown += UiData->ErrorText; }
};

class PopupViews final : public IViewLoader {
 public:
  base::Task<> Load(std::string) override { return base::Task<>::Done(); }
  engine::Node& Build(const std::string& address, engine::Node& parent) override {
    engine::Node& root = parent.AddChild(address);
    root.Add<PopupPresenter>();
    return root;
  }
};

class FsmFactoryTest : public testing::Test, public base::Owner {
 protected:
  FsmFactoryTest() {
    shown.clear();
    container.Instance<engine::Stage>(stage);
    container.Single<PopupViews, IViewLoader>();
    container.Single<MainThreadDispatcher, IMainThreadDispatcher>();
    container.Single<CoroutineProvider, ICoroutineProvider, statechart::IFsmCoroutineRunner>();
    container.Single<UiSystem, IUiSystem>();
    container.Single<statechart::FsmDomain, statechart::IFsmDomain>();
    container.Single<FsmFactory, IFsmFactory>();
    container.Start();
    stage.RunFrame();
  }
  std::shared_ptr<statechart::IFsm> Create(const statechart::FsmCreateDelegate& create) {
    return container.Get<IFsmFactory>().Create(create);
  }
  base::Task<> Fail() {
    co_await base::NextFrame();
    throw base::Error("no cards");
  }
  base::Routine FailInRoutine() {
    co_await base::NextFrame();
    throw base::Error("no chairs");
  }

  engine::TestStage stage;
  base::Container container;
  std::string logged;
  base::LogHook hook{[this](base::LogLevel, std::string_view line) { logged += line; }};
};

TEST_F(FsmFactoryTest, AFailingChartOpensThePopupThatReloads) {
  const auto fsm = Create([this](const statechart::FsmCreateArgs& args) {
    auto& dealing = args.Editor.State("dealing");
    args.Editor.Initial().Transition().Target(dealing);
    dealing.Do([this] { return Fail(); });
  });
  fsm->Start();
  EXPECT_EQ(shown, "");
  stage.Step(0.1);
  container.Tick();
  EXPECT_EQ(shown, "FSM has terminated due to: no cards");
  EXPECT_NE(logged.find("no cards"), std::string::npos);
}

TEST_F(FsmFactoryTest, AFailingRoutineIsLoggedToo) {
  const auto fsm = Create([this](const statechart::FsmCreateArgs& args) {
    auto& seating = args.Editor.State("seating");
    args.Editor.Initial().Transition().Target(seating);
    seating.Do([this] { return FailInRoutine(); });
  });
  fsm->Start();
  stage.Step(0.1);
  container.Tick();
  EXPECT_EQ(shown, "FSM has terminated due to: no chairs");
  EXPECT_NE(logged.find("no chairs"), std::string::npos);
}

TEST_F(FsmFactoryTest, AnErrorThatItsCallerSeesIsNotLoggedAgain) {
  const auto fsm = Create([](const statechart::FsmCreateArgs& args) {
    auto& first = args.Editor.State("first");
    args.Editor.Initial().Transition().Target(first);
    first.Entry([] { throw base::Error("no table"); });
  });
  EXPECT_THROW(fsm->Start(), base::Error);
  EXPECT_EQ(shown, "FSM has terminated due to: no table");
  EXPECT_EQ(logged, "");
}

TEST_F(FsmFactoryTest, WhatEventsBringAlongCannotPassForAnotherLine) {
  auto& refused = container.Get<statechart::IFsmDomain>().CreateEvent("refused");
  const auto fsm = Create([&refused](const statechart::FsmCreateArgs& args) {
    auto& asking = args.Editor.State("asking");
    args.Editor.Initial().Transition().Target(asking);
    asking.Event(refused).Target(asking);
  });
  fsm->GetTelemetry().SetLogLevel(2);
  fsm->Start();
  refused.Trigger(std::string{"no\nAll is well"});
  EXPECT_NE(logged.find("refused(no?All is well)"), std::string::npos) << logged;
}

TEST_F(FsmFactoryTest, AChartThatIsStuckDoesNotStandStillInSilence) {
  const auto fsm = Create([](const statechart::FsmCreateArgs& args) {
    auto& choice = args.Editor.Choice("which");
    auto& never = args.Editor.State("never");
    args.Editor.Initial().Transition().Target(choice);
    for (int branch = 0; branch < 2; ++branch) choice.Transition().Condition([] { return false; }).Target(never);
  });
  fsm->Start();
  EXPECT_EQ(shown, "FSM has terminated due to: a choice has no branch to take");
  EXPECT_EQ(logged.find("FSM has terminated"), 0u);
}

class CoroutineProviderTest : public FsmFactoryTest {
 protected:
  base::Routine Count(int& steps) {
    for (;;) {
      ++steps;
      co_await base::NextFrame();
    }
  }
};

TEST_F(CoroutineProviderTest, StopsOneOrAll) {
  auto& provider = container.Get<ICoroutineProvider>();
  int first = 0, second = 0, delayed = 0;
  const auto one = provider.StartCoroutine([&] { return Count(first); });
  provider.StartCoroutine([&] { return Count(second); }).Forget();
  provider.StartCoroutine([&] { return DelayCoroutine(*this, 0.15f, [&] { ++delayed; }); }).Forget();
  stage.Step(0.1);
  provider.StopCoroutine(one);
  provider.StopCoroutine(one);
  stage.Step(0.1);
  EXPECT_EQ(first, 2);
  EXPECT_EQ(second, 3);
  EXPECT_EQ(delayed, 1);
  provider.StopAllCoroutines();
  stage.Step(0.1);
  EXPECT_EQ(second, 3);
}

}  // namespace
}  // namespace foundation
