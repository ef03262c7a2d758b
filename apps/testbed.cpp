// Tries a statechart by hand: start it, fire its events, end the work of its states, and read in the log what it does.
// Draw your own in place of this one.

#include <iostream>

#include "engine/app_loop.h"
#include "engine/views/view_loader.h"
#include "foundation/fsm_testbed.h"
#include "foundation/widgets.h"

namespace {

// A start-up: two things load side by side, then the first slider decides whether a match goes on.
class BootTestbed final : public foundation::FsmTestbed {
  void DefineFsm(const statechart::FsmCreateArgs& args) override {
    auto& editor = args.Editor;
    auto& boot = editor.State("boot");
    auto& lobby = editor.State("lobby");
    auto& match = editor.State("match");
    editor.Initial().Transition().Target(boot);

    auto& inside = boot.Nest();
    auto& texts = inside.State("texts");
    auto& profile = inside.State("profile");
    auto& start = inside.Fork("start");
    auto& ready = inside.Join("ready");
    inside.Initial().Transition().Target(start);
    start.Transition().Target(texts);
    start.Transition().Target(profile);
    texts.Do([this] { return view->AddCoroutineDoActivity("texts are loaded"); });
    texts.Transition().Target(ready);
    profile.Do([this](const std::shared_ptr<statechart::IFsmDoActivity>& load) {
      view->AddDoActivity(load, "profile is loaded");
    });
    profile.Transition().Target(ready);
    ready.Transition().Target(inside.Final());

    auto& wasPlaying = editor.Choice("wasPlaying");
    boot.Transition().Target(wasPlaying);
    wasPlaying.Transition().Condition([this] { return view->GetSlider(0).GetValue<bool>(); }).Target(match);
    wasPlaying.Transition().Target(lobby);

    statechart::IFsmEvent& tableChosen = GetEvent("tableChosenEvent");
    boot.Event(tableChosen).Defer();
    lobby.Event(tableChosen).Target(match);
    match.Event(GetEvent("matchEndedEvent")).Target(lobby);
    lobby.Event(GetEvent("appClosedEvent")).Target(editor.Final());
  }

  void SetupTestbed() override {
    view->GetSlider(0).SetLabel("Was playing");
    view->GetSlider(0).SetValueMap<bool>();
  }
};

void Run() {
  engine::Screen screen{"Statechart testbed", 1920, 1080};
  base::SystemClock clock;
  base::MainLoop loop{clock};
  engine::Stage stage{screen, loop, "assets"};
  engine::WidgetRegistry widgets;
  engine::AddEngineWidgets(widgets);
  foundation::AddFoundationWidgets(widgets);
  engine::ViewLoader views{"assets/views", widgets};
  BootTestbed testbed;
  base::Container scene;
  scene.Instance<foundation::FsmTestbed>(testbed);
  engine::Node& panel = views.Load("testbed/FsmTestbed", stage.GetRoot(), &scene);

  engine::AppLoop{stage}.Run();
  panel.Destroy();
}

}  // namespace

int main() {
  try {
    Run();
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
