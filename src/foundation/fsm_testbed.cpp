#include "foundation/fsm_testbed.h"

#include <algorithm>

#include "base/log.h"
#include "foundation/engine_console_logger.h"

namespace foundation {
namespace {

constexpr engine::Color ColorInactive{212, 212, 212, 255};
constexpr engine::Color ColorActive{0, 0, 0, 255};

}  // namespace

void FsmTestbed::Open(FsmTestbedView& panel) {
  view = &panel;
  mainFsm = fsmDomain.CreateFsm([this](const statechart::FsmCreateArgs& args) { DefineFsm(args); }, view);
  SetupFsm();
  SetupFsmStartStopButton();
  SetupTestbed();
}

void FsmTestbed::Close() {
  if (mainFsm) mainFsm->Dispose();
  mainFsm.reset();
  view = nullptr;
}

statechart::IFsmEvent& FsmTestbed::GetEvent(const std::string& uniqueName, const void* scope) {
  return fsmDomain.CreateEvent(fsmDomain.CreateGuid(uniqueName, scope), uniqueName);
}

void FsmTestbed::SetupFsm() {
  mainFsm->GetTelemetry().AddLogger(std::make_shared<EngineConsoleLogger>());
  mainFsm->GetTelemetry().SetLogLevel(fsmLogLevel);
  mainFsm->TerminateEvent.Subscribe(*this, [](const statechart::FsmTerminateArgs& args) {
    if (args.Exception) base::LogWarning("Unhandled exception: {}", base::MessageOf(args.Exception));
  });
}

void FsmTestbed::SetupFsmStartStopButton() {
  startStopSlot = view->GetFreeButtonSlot();
  ShowFsmStartStopButton(mainFsm->IsStarted());
  const auto onEnd = [this](const auto&) { ShowFsmStartStopButton(false); };
  mainFsm->StopEvent.Subscribe(*this, onEnd);
  mainFsm->FinishEvent.Subscribe(*this, onEnd);
  mainFsm->TerminateEvent.Subscribe(*this, onEnd);
}

void FsmTestbed::ShowFsmStartStopButton(bool isStarted) {
  view->AddAction([this] { StartOrStop(); },
                  isStarted ? "FSM: Stop (started currently)" : "FSM: Start (not started currently)", startStopSlot);
}

void FsmTestbed::StartOrStop() {
  if (mainFsm->IsStarted()) {
    mainFsm->Stop();
    return;
  }
  mainFsm->Start();
  view->AddFsmEvents();
  ShowFsmStartStopButton(mainFsm->IsStarted());
}

void FsmTestbedView::OnFirstFrame() {
  buttons.resize(Slot.size());
  for (std::size_t slot = 0; slot < buttons.size(); ++slot) {
    Show(slot, std::to_string(slot), ColorInactive);
    Slot[slot].Clicked.Subscribe(*this, [this, slot] { Click(slot); });
  }
  if (fsmService) {
    fsmService->Open(*this);
  } else {
    base::LogError(
        "Testbed FSM service is not specified. Please attach a 'Testbed' asset to the 'Fsm Service' in the 'Fsm "
        "Testbed View' Script.");
  }
}

void FsmTestbedView::OnDestroyed() {
  if (fsmService) fsmService->Close();
  coroutines.StopAllCoroutines();
}

void FsmTestbedView::Show(std::size_t slot, const std::string& text, engine::Color color) {
  auto* label = Slot[slot].GetNode().GetInChildren<engine::Text>(true);
  // None when the panel is closing.
  if (!label) return;
  label->SetText(text);
  label->SetColor(color);
}

// Copies the action, since it may free its own button.
void FsmTestbedView::Click(std::size_t slot) {
  if (const auto action = buttons[slot].action) action();
}

int FsmTestbedView::GetFreeButtonSlot() const {
  const auto free = std::find_if(buttons.begin(), buttons.end(), [](const TestButton& button) { return !button.use; });
  if (free == buttons.end()) throw base::Error("No free button slots");
  return static_cast<int>(free - buttons.begin());
}

int FsmTestbedView::AddAction(std::function<void()> action, const std::string& text, int slot) {
  const bool isFull = std::all_of(buttons.begin(), buttons.end(), [](const TestButton& button) { return button.use; });
  if (slot < 0 && isFull) throw base::Error("Can't add button '" + text + "', there is no free button UI");
  const auto index = static_cast<std::size_t>(slot < 0 ? GetFreeButtonSlot() : slot);
  buttons.at(index) = {++lastUse, std::move(action)};
  Show(index, text, ColorActive);
  return lastUse;
}

void FsmTestbedView::FreeButton(int use) {
  for (std::size_t slot = 0; slot < buttons.size(); ++slot) {
    if (buttons[slot].use != use) continue;
    buttons[slot] = {};
    Show(slot, std::to_string(slot), ColorInactive);
    return;
  }
}

void FsmTestbedView::AddFsmEvents() {
  if (std::exchange(areFsmEventsAdded, true)) return;
  const auto internal = fsmService->GetInternalEvents();
  for (statechart::IFsmEvent* event : fsmService->GetFsm().GetEvents()) {
    if (std::find(internal.begin(), internal.end(), event) != internal.end()) continue;
    AddAction([event] { event->Trigger(); }, "EV: " + event->ToString());
  }
}

void FsmTestbedView::AddDoActivity(const std::shared_ptr<statechart::IFsmDoActivity>& activity, const std::string& text,
                                   int slot) {
  const auto use = std::make_shared<int>();
  *use = AddAction(
      [this, use, activity] {
        FreeButton(*use);
        activity->Complete();
      },
      "DO: " + text, slot);
  activity->AbortEvent.Subscribe(*this, [this, use] { FreeButton(*use); });
}

base::Routine FsmTestbedView::AddCoroutineDoActivity(std::string text, int slot) {
  // Frees the button when the routine ends, even if that is because its state was left.
  struct Held {
    ~Held() { view.FreeButton(use); }
    FsmTestbedView& view;
    int use;
  };
  bool isClicked = false;
  const Held button{*this, AddAction([&] { isClicked = true; }, "DO: " + text, slot)};
  while (!isClicked) co_await base::NextFrame();
}

base::Routine FsmTestbedView::StartCoroutine(const std::function<base::Routine()>& routine) {
  return coroutines.StartCoroutine(routine);
}

}  // namespace foundation
