#include "foundation/ui_system.h"

#include <deque>
#include <gtest/gtest.h>
#include <map>
#include <string>

#include "base/log.h"
#include "engine/motion/node_tweens.h"
#include "engine/test_stage.h"
#include "engine/views/attributes.h"
#include "foundation/clip_ui_presenter_animation.h"
#include "foundation/ui_presenter.h"
#include "foundation/view_loader.h"

namespace foundation {
namespace {

struct NoteUiData : IUiData {
  std::string Text;
};
struct OtherUiData : IUiData {};

std::string* journal = nullptr;
void Write(const std::string& line) {
  *journal += line + " ";
}

class NotePresenter : public UiPresenterWith<NoteUiData> {
 public:
  bool ConsumesBack = false;
  bool BackButtonPressed() override {
    Write("back:" + GetNode().GetName());
    return ConsumesBack;
  }

 protected:
  void OnSetUiData() override { Write("data:" + (UiData ? UiData->Text : "none")); }
  void OnLoaded() override { Write("loaded"); }
  void OnBeforeOpen() override { Write("before"); }
  void OnOpened() override { Write("opened"); }
  void OnBeforeClose() override { Write("closing"); }
  void OnClosed() override { Write("closed"); }
  void OnUnloaded() override { Write("unloaded"); }
};

class Part final : public UiChildPresenter {
  void OnLoaded() override { Write("+loaded"); }
  void OnBeforeOpen() override { Write("+before"); }
  void OnOpened() override { Write("+opened"); }
  void OnBeforeClose() override { Write("+closing"); }
  void OnClosed() override { Write("+closed"); }
  void OnUnloaded() override { Write("+unloaded"); }
};

// Ends its animations when the test says so; keeps even the callbacks of those that were cut short.
class HeldAnimation final : public engine::Component, public IUiPresenterAnimation {
 public:
  void PlayOpenAnimation(std::function<void()> complete) override { calls.push_back(std::move(complete)); }
  void PlayCloseAnimation(std::function<void()> complete) override { calls.push_back(std::move(complete)); }
  std::vector<std::function<void()>> calls;
};

// Builds views from functions and holds loads back on demand.
class TestViews final : public IViewLoader {
 public:
  base::Task<> Load(std::string address) override {
    ++loads;
    if (!recipes.contains(address)) throw base::Error("No such view");
    return held ? held->GetTask() : base::Task<>::Done();
  }
  engine::Node& Build(const std::string& address, engine::Node& parent) override {
    engine::Node& root = parent.AddChild(address);
    recipes.at(address)(root);
    return root;
  }

  void Hold() { held = std::make_unique<base::TaskSource<>>(); }
  void Release() { std::exchange(held, nullptr)->SetResult(); }

  std::map<std::string, std::function<void(engine::Node&)>> recipes;
  std::unique_ptr<base::TaskSource<>> held;
  int loads = 0;
};

class UiSystemTest : public testing::Test, public base::Owner {
 protected:
  UiSystemTest() {
    journal = &log;
    container.Instance<engine::Stage>(stage);
    container.Instance<TestViews, IViewLoader>(views);
    container.Single<UiSystem, IUiSystem>();
    container.Start();
    ui = &container.Get<IUiSystem>();
    views.recipes["note"] = [](engine::Node& root) { root.Add<NotePresenter>(); };
    views.recipes["parts"] = [](engine::Node& root) {
      root.Add<NotePresenter>();
      root.AddChild("Part").Add<Part>();
    };
    views.recipes["moving"] = [](engine::Node& root) {
      root.Add<NotePresenter>();
      root.Add<HeldAnimation>();
    };
    views.recipes["bare"] = [](engine::Node&) {};
  }

  UiViewDefinition& Define(std::string name, std::string address = "note") {
    UiViewDefinition& view = definitions.emplace_back(std::move(name));
    view.AssetReference = std::move(address);
    return view;
  }
  std::string TakeLog() { return std::exchange(log, {}); }
  std::vector<NotePresenter*> Presenters() { return stage.GetRoot().GetAllInChildren<NotePresenter>(true); }
  // The views that can be seen, the rearmost first.
  std::string Seen() {
    std::string seen;
    for (NotePresenter* presenter : stage.GetRoot().GetAllInChildren<NotePresenter>()) {
      const bool layerShown = presenter->GetNode().GetParent()->Get<engine::Canvas>()->IsEnabled();
      if (presenter->IsVisible() && layerShown) seen += presenter->GetNode().GetName() + " ";
    }
    return seen;
  }
  static NoteUiData Text(std::string text) { return {.Text = std::move(text)}; }

  std::string log;
  std::deque<UiViewDefinition> definitions;
  engine::TestStage stage;
  TestViews views;
  base::Container container;
  IUiSystem* ui = nullptr;
  UiCanvasLayerDefinition front{"Front", 1}, back{"Back", 2}, alsoBack{"AlsoBack", 2};
  UiViewDefinition& note = Define("Note");
};

TEST_F(UiSystemTest, AViewLivesThroughAllItsSteps) {
  UiViewDefinition& view = Define("View", "parts");
  ui->UiOpened.Subscribe(*this, [](const auto&, const auto&) { Write("UiOpened"); });
  ui->UiClosed.Subscribe(*this, [](const auto&, const auto&) { Write("UiClosed"); });
  ui->Open(view, front, Text("hi"));
  EXPECT_EQ(TakeLog(), "loaded +loaded UiOpened +before before opened +opened data:hi ");
  ui->Open(view, front);
  EXPECT_EQ(TakeLog(), "data:hi ") << "an open view only gets the data, and none keeps what was there";
  ui->Close(view, front);
  EXPECT_EQ(TakeLog(), "+closing closing closed +closed UiClosed ");
  ui->Close(view, front);
  ui->Unload(view, front);
  EXPECT_EQ(TakeLog(), "+unloaded unloaded ");
  ui->Open(view, front);
  ui->UnloadAll();
  EXPECT_EQ(TakeLog(),
            "loaded +loaded UiOpened +before before opened +opened data:none closed +closed +unloaded unloaded "
            "UiClosed ");
}

TEST_F(UiSystemTest, DataOfAnotherViewIsRefused) {
  EXPECT_NO_THROW(ui->Open(note, front, Text("mine")));
  TakeLog();
  EXPECT_THROW(ui->Open(note, front, OtherUiData{}), base::Error);
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(UiSystemTest, AnOpenWhileClosingEndsTheCloseFirstAndOldAnimationsCountNoMore) {
  UiViewDefinition& view = Define("View", "moving");
  ui->Open(view, front);
  auto& animation = *Presenters().front()->GetNode().Get<HeldAnimation>();
  animation.calls[0]();
  EXPECT_EQ(TakeLog(), "loaded before data:none opened ");
  ui->Close(view, front);
  ui->Open(view, front);
  EXPECT_EQ(TakeLog(), "closing closed before data:none ");
  ui->Close(view, front);
  TakeLog();
  animation.calls[1]();  // the close that was cut short
  animation.calls[2]();  // and the open
  EXPECT_EQ(TakeLog(), "");
  animation.calls[3]();
  EXPECT_EQ(TakeLog(), "closed ");
}

// Closes or reopens itself from its own hooks, which must do no harm.
class Restless final : public UiPresenter {
 public:
  static inline std::function<void(Restless&)> beforeOpen, beforeClose;

 private:
  void OnBeforeOpen() override {
    if (beforeOpen) std::exchange(beforeOpen, nullptr)(*this);
  }
  void OnBeforeClose() override {
    if (beforeClose) std::exchange(beforeClose, nullptr)(*this);
  }
};

TEST_F(UiSystemTest, OpeningAndClosingEndOnceWhateverTheirHooksDo) {
  views.recipes["restless"] = [](engine::Node& root) {
    root.Add<Restless>();
    root.Add<HeldAnimation>();
  };
  UiViewDefinition& view = Define("View", "restless");
  const auto endAnimations = [this] {
    auto& animation = *stage.GetRoot().GetInChildren<HeldAnimation>(true);
    for (const auto& call : std::exchange(animation.calls, {})) call();
  };
  const auto find = [this] { return stage.GetRoot().GetInChildren<Restless>(true); };

  Restless::beforeOpen = [](Restless& self) { self.Close(); };
  ui->Open(view, front);
  endAnimations();
  EXPECT_FALSE(find()->GetNode().IsActive()) << "closed while it opened";

  ui->Open(view, front);
  endAnimations();
  Restless::beforeClose = [&](Restless&) { ui->Open(view, front); };
  ui->Close(view, front);
  endAnimations();
  EXPECT_TRUE(find()->GetNode().IsActive() && find()->IsInteractable()) << "opened while it closed";
  ui->Close(view, front);
  endAnimations();
  EXPECT_FALSE(find()->GetNode().IsActive());
}

base::Event<> rang;

class Listener final : public UiPresenterWith<NoteUiData> {
  void OnBeforeOpen() override { Listen("view"); }
  void OnSetUiData() override { Listen(UiData->Text); }
  void Listen(const std::string& who) {
    rang.Subscribe(WhileOpen(), [who] { Write(who); });
  }
};
class ListeningPart final : public UiChildPresenter {
  void OnOpened() override {
    rang.Subscribe(WhileOpen(), [] { Write("part"); });
  }
};

TEST_F(UiSystemTest, WhatBelongsToAnOpeningEndsWithIt) {
  views.recipes["listening"] = [](engine::Node& root) {
    root.Add<Listener>();
    root.AddChild("Part").Add<ListeningPart>();
  };
  UiViewDefinition& view = Define("View", "listening");
  const auto ring = [this] {
    rang.Raise();
    return TakeLog();
  };
  ui->Open(view, front, Text("first"));
  EXPECT_EQ(ring(), "view part first ");
  ui->Open(view, front, Text("second"));
  EXPECT_EQ(ring(), "view part second ") << "only what was begun for the old data has ended";
  ui->Close(view, front);
  EXPECT_EQ(ring(), "");
  ui->Open(view, front, Text("third"));
  EXPECT_EQ(ring(), "view part third ");
  ui->UnloadAll();
  EXPECT_EQ(ring(), "");
}

TEST_F(UiSystemTest, RequestsWaitForTheirView) {
  UiViewDefinition& stacked = Define("Stacked");
  stacked.UiType = UiType::Stacked;
  views.Hold();
  for (const char* text : {"first", "second"}) {
    ui->Open(note, front, Text(text));
    ui->Open(stacked, front, Text(text));
  }
  EXPECT_TRUE(ui->OpenAsync(stacked, front, Text("third")).IsDone()) << "somebody else is loading it";
  EXPECT_EQ(views.loads, 2);
  EXPECT_EQ(TakeLog(), "");
  views.Release();
  EXPECT_EQ(TakeLog(),
            "loaded before opened data:second loaded before opened data:first loaded before opened data:second loaded "
            "before opened data:third ");
  EXPECT_EQ(Presenters().size(), 4u);
  ui->Close(stacked, front);
  stage.Step(0.1);
  EXPECT_EQ(Presenters().size(), 1u);
}

TEST_F(UiSystemTest, WhatIsClosedWhileItLoadsDoesNotOpen) {
  views.Hold();
  ui->Open(note, front, Text("closed"));
  ui->Close(note, front);
  views.Release();
  EXPECT_EQ(TakeLog(), "loaded ");

  UiViewDefinition& preloaded = Define("Preloaded");
  views.Hold();
  ui->Preload(preloaded, front);
  ui->Open(preloaded, front, Text("wanted meanwhile"));
  views.Release();
  EXPECT_EQ(TakeLog(), "loaded before opened data:wanted meanwhile ");
}

TEST_F(UiSystemTest, WhoStopsWaitingForAPreloadLeavesTheViewUsable) {
  views.Hold();
  ui->PreloadAsync(note, front).Stop();
  ui->Open(note, front);
  views.Release();
  EXPECT_EQ(Seen(), "Note ");
}

TEST_F(UiSystemTest, AViewThatCannotBeLoadedIsReportedAndTriedAgain) {
  std::string logged;
  const base::LogHook hook{[&](base::LogLevel, std::string_view line) { logged += line; }};
  UiViewDefinition& missing = Define("Missing", "nowhere");
  UiViewDefinition& bare = Define("Bare", "bare");
  UiViewDefinition& unset = Define("Unset", "");
  ui->Open(missing, front, Text("patient"));
  ui->Open(bare, front);
  ui->Preload(unset, front);
  EXPECT_NE(logged.find("Ui: Missing failed to load"), std::string::npos);
  EXPECT_NE(logged.find("Bare does not have any UiPresenter component"), std::string::npos);
  EXPECT_EQ(views.loads, 2);
  views.recipes["nowhere"] = views.recipes["note"];
  ui->Open(missing, front, Text("at last"));
  EXPECT_EQ(TakeLog(), "loaded before opened data:at last ");
}

TEST_F(UiSystemTest, AViewThatFailsWhileItLoadsLeavesNothingBehind) {
  class Broken final : public UiPresenter {
    void OnLoaded() override { throw base::Error("broken"); }
  };
  const base::LogHook hook{[](base::LogLevel, std::string_view) {}};
  views.recipes["broken"] = [](engine::Node& root) { root.Add<Broken>(); };
  ui->Open(Define("Broken", "broken"), front);
  EXPECT_TRUE(stage.GetRoot().GetAllInChildren<Broken>(true).empty());
}

TEST_F(UiSystemTest, AViewMayUnloadItsOwnLayerWhileItLoads) {
  struct Leaving final : UiPresenter {
    std::function<void()> Leave;
    void OnLoaded() override { Leave(); }
  };
  views.recipes["leaving"] = [this](engine::Node& root) {
    root.Add<Leaving>().Leave = [this] { ui->UnloadAllByLayer(front); };
  };
  UiViewDefinition& leaving = Define("Leaving", "leaving");
  for (int attempt = 1; attempt <= 2; ++attempt) {
    ui->Open(leaving, front);
    stage.Step(0.1);
    EXPECT_TRUE(stage.GetRoot().GetAllInChildren<Leaving>(true).empty());
    EXPECT_EQ(views.loads, attempt);
  }
}

TEST_F(UiSystemTest, OpaqueViewsHideWhatIsBehindUntilTheyHaveClosed) {
  UiViewDefinition& shy = Define("Shy");
  UiViewDefinition& wall = Define("Wall");
  UiViewDefinition& small = Define("Small");
  UiViewDefinition& far = Define("Far");
  shy.HideType = HideType::WhenNotOnTop;
  wall.FillType = FillType::Opaque;
  ui->Open(far, back);
  ui->Open(small, front);
  ui->Open(shy, front);
  EXPECT_EQ(Seen(), "Far Small Shy ");
  ui->Open(note, front);
  EXPECT_EQ(Seen(), "Far Small Note ");
  ui->Open(wall, front);
  EXPECT_EQ(Seen(), "Wall ");
  ui->Open(small, front);
  EXPECT_EQ(Seen(), "Wall Small ");
  ui->Close(wall, front);
  ui->Close(note, front);
  ui->Close(small, front);
  EXPECT_EQ(Seen(), "Far Shy ");
}

TEST_F(UiSystemTest, TheBackKeyGoesToTheFrontMostViewThatWantsIt) {
  UiViewDefinition& second = Define("Second");
  UiViewDefinition& behind = Define("Behind");
  UiViewDefinition& closed = Define("Closed");
  ui->Open(behind, back);
  ui->Open(closed, front);
  ui->Open(note, front);
  ui->Open(second, front);
  ui->Close(closed, front);
  TakeLog();
  EXPECT_FALSE(ui->BackButtonPressed());
  EXPECT_EQ(TakeLog(), "back:Second back:Note back:Behind ");
  for (NotePresenter* presenter : Presenters()) presenter->ConsumesBack = presenter->GetNode().GetName() == "Note";
  EXPECT_TRUE(ui->BackButtonPressed());
  EXPECT_EQ(TakeLog(), "back:Second back:Note ");
}

TEST_F(UiSystemTest, ClosesAndOpensInGroups) {
  UiViewDefinition& a = Define("A");
  UiViewDefinition& b = Define("B");
  UiViewDefinition& c = Define("C");
  UiViewDefinition& far = Define("Far");
  ui->OpenMultipleAsync({&a, &b}, front).Result();
  ui->Open(far, back);
  ui->Open(far, alsoBack);
  EXPECT_EQ(Seen(), "A B Far Far ");
  TakeLog();
  ui->OpenMultipleCloseAllOthers({&b, &c}, front, {Text("b")});
  EXPECT_EQ(TakeLog(), "closing closed data:b loaded before opened data:none ");
  ui->CloseAllExceptLayers({&back});
  EXPECT_EQ(Seen(), "Far ");
  ui->SetLayerVisibility(back, false);
  EXPECT_EQ(Seen(), "");
  ui->SetLayerVisibility(back, true);
  ui->CloseAll();
  EXPECT_EQ(Seen(), "");
}

// A popup with everything in flight that a real one has.
class BusyPresenter final : public UiPresenter {
 public:
  static inline int alive = 0;
  BusyPresenter() { ++alive; }
  ~BusyPresenter() override { --alive; }

 protected:
  void OnBeforeOpen() override {
    engine::RotateBy(GetNode(), 90, 0.05f).OnComplete([this] { Close(); });
  }
  void OnOpened() override {
    Tick().Forget();
    Wait().Forget();
    base::CallAfter(*this, 0.3, [this] { Close(); }).Forget();
  }

 private:
  base::Routine Tick() {
    for (;;) {
      GetNode().SetRotation(GetNode().GetRotation() + 1);
      co_await base::NextFrame();
    }
  }
  base::Task<> Wait() {
    co_await never.GetTask();
    GetNode().SetName("unreachable");
  }
  base::TaskSource<> never;
};

TEST_F(UiSystemTest, AThousandViewsComeAndGoWithWorkInFlight) {
  views.recipes["busy"] = [](engine::Node& root) {
    root.Add<BusyPresenter>();
    root.AddChild("Part").Add<Part>();
    root.AddChild("Dim");
    root.AddChild("Panel");
    engine::Attributes attributes;
    attributes.Set("file", "Popup");
    root.Add<ClipUiPresenterAnimation>().Configure(attributes);
  };
  UiViewDefinition& stacked = Define("Stacked", "busy");
  UiViewDefinition& modal = Define("Modal", "busy");
  stacked.UiType = UiType::Stacked;
  for (int round = 0; round < 1000; ++round) {
    if (round % 7 == 0) views.Hold();
    ui->Open(stacked, round % 2 ? front : back);
    ui->Open(modal, front);
    if (round % 3 == 0) stage.GetLoop().Post([this, &modal] { ui->Close(modal, front); });
    if (round % 5 == 0) ui->Unload(modal, front);
    if (round % 11 == 0) ui->UnloadAll();
    if (views.held) views.Release();
    if (round % 2) stage.Step(round % 9 ? 0.03 : 0.3);
    TakeLog();
  }
  ui->CloseAll();
  ui->UnloadAll();
  stage.Step(1);
  EXPECT_EQ(BusyPresenter::alive, 0);
}

}  // namespace
}  // namespace foundation
