#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/container.h"
#include "engine/views/parts.h"
#include "engine/widgets/button.h"
#include "engine/widgets/text.h"
#include "foundation/coroutine_provider.h"
#include "foundation/fsm_testbed_slider.h"
#include "statechart/fsm_domain.h"

namespace foundation {

class FsmTestbedView;

// A chart to try out by hand. A derived class draws it in DefineFsm(); the panel then has a button for each of its
// events. Must outlive the panel.
class FsmTestbed : public base::Owner {
 public:
  virtual ~FsmTestbed() = default;

  // Builds the chart for a panel that has just appeared.
  void Open(FsmTestbedView& panel);
  // Called when the panel is destroyed: ends the chart.
  void Close();

  statechart::IFsm& GetFsm() const { return *mainFsm; }
  // Events that get no button.
  virtual std::vector<statechart::IFsmEvent*> GetInternalEvents() { return {}; }

 protected:
  virtual void DefineFsm(const statechart::FsmCreateArgs& args) = 0;
  // For further buttons and the meaning of the sliders.
  virtual void SetupTestbed() {}
  // Returns the same event for the same name, here and in the chart. Events of the app's own charts have no scope.
  statechart::IFsmEvent& GetEvent(const std::string& uniqueName) { return GetEvent(uniqueName, this); }
  statechart::IFsmEvent& GetEvent(const std::string& uniqueName, const void* scope);

  int fsmLogLevel = 2;
  FsmTestbedView* view = nullptr;

 private:
  void SetupFsm();
  void SetupFsmStartStopButton();
  void ShowFsmStartStopButton(bool isStarted);
  void StartOrStop();

  statechart::FsmDomain fsmDomain;
  std::shared_ptr<statechart::IFsm> mainFsm;
  int startStopSlot = 0;
};

// The panel of a testbed: numbered buttons for any use, and sliders for values to try.
class FsmTestbedView final : public engine::Component, public statechart::IFsmCoroutineRunner {
 public:
  // Uses the lowest free slot if none is given; a given one is taken over. Returns a number for FreeButton().
  int AddAction(std::function<void()> action, const std::string& text, int slot = -1);
  // Does nothing if the button has been taken over since.
  void FreeButton(int use);
  int GetFreeButtonSlot() const;

  // Adds a button for each event of the chart. Further calls do nothing.
  void AddFsmEvents();

  // A button that completes the work of a state.
  void AddDoActivity(const std::shared_ptr<statechart::IFsmDoActivity>& activity, const std::string& text,
                     int slot = -1);
  // Work for a state that lasts until its button is clicked:
  //   state.Do([this] { return view->AddCoroutineDoActivity("load"); });
  base::Routine AddCoroutineDoActivity(std::string text, int slot = -1);

  FsmTestbedSlider& GetSlider(std::size_t index) const { return Slider[index]; }

  base::Routine StartCoroutine(const std::function<base::Routine()>& routine) override;

 private:
  // What a button currently does; it is free while `use` is 0.
  struct TestButton {
    int use = 0;
    std::function<void()> action;
  };

  void OnFirstFrame() override;
  void OnDestroyed() override;
  void Click(std::size_t slot);
  void Show(std::size_t slot, const std::string& text, engine::Color color);

  engine::Children<engine::Button> Slot;
  engine::Children<FsmTestbedSlider> Slider;
  base::OptionalInject<FsmTestbed> fsmService;
  CoroutineProvider coroutines;
  std::vector<TestButton> buttons;
  int lastUse = 0;
  bool areFsmEventsAdded = false;
  BOOST_DESCRIBE_CLASS(FsmTestbedView, (), (), (), (Slot, Slider))
};

}  // namespace foundation
