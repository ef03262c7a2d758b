#include "foundation/ui_presenter.h"

#include "engine/nodes/canvas.h"
#include "engine/nodes/node.h"

namespace foundation {
namespace {

class Raised {
 public:
  explicit Raised(bool& raisedFlag) : flag(raisedFlag) { flag = true; }
  ~Raised() { flag = false; }

 private:
  bool& flag;
};

}  // namespace

void UiPresenter::Init(const UiViewDefinition& uiViewDefinition) {
  definition = &uiViewDefinition;
  fsm.AddState(State::Loaded)
      .OnEntryAction([this] { EnterLoaded(); })
      .AddTransition(State::BeforeOpen, StateTrigger::Open);
  fsm.AddState(State::BeforeOpen)
      .OnEntryAction([this] { EnterBeforeOpen(); })
      .AddTransition(State::Opened, StateTrigger::OpeningComplete)
      .AddTransition(State::BeforeClosed, StateTrigger::Close);
  fsm.AddState(State::Opened)
      .OnEntryAction([this] { EnterOpened(); })
      .AddTransition(State::BeforeClosed, StateTrigger::Close);
  fsm.AddState(State::BeforeClosed)
      .OnEntryAction([this] { EnterBeforeClosed(); })
      .AddTransition(State::Closed, StateTrigger::ClosingComplete)
      .AddTransition(State::OpenWhileClosing, StateTrigger::Open);
  fsm.AddState(State::OpenWhileClosing)
      .OnEntryAction([this] {
        ExecuteStateTrigger(StateTrigger::ClosingComplete);
        ExecuteStateTrigger(StateTrigger::Open);
      })
      .AddTransition(State::Closed, StateTrigger::ClosingComplete);
  fsm.AddState(State::Closed)
      .OnEntryAction([this] { EnterClosed(); })
      .AddTransition(State::BeforeOpen, StateTrigger::Open);
  fsm.AddState(State::Unloaded).OnEntryAction([this] { EnterUnloaded(); });
  fsm.AnyState().AddTransition(State::Unloaded, StateTrigger::Unload, [this] { EnterClosed(); });
  fsm.Finalize(State::Loaded);
}

void UiPresenter::ExecuteStateTrigger(StateTrigger trigger) {
  if (fsm.IsFinalized()) fsm.ExecuteTrigger(trigger);
}

bool UiPresenter::IsVisible() const {
  return canvas->IsEnabled();
}
void UiPresenter::SetVisible(bool visible) {
  canvas->SetEnabled(visible);
  ResetScale();
}
bool UiPresenter::IsInteractable() const {
  return canvasGroup->Interactable;
}
void UiPresenter::SetInteractable(bool interactable) {
  canvasGroup->Interactable = interactable;
}
void UiPresenter::ResetScale() {
  GetNode().SetScale(1);
  GetNode().Stretch();
}

void UiPresenter::EnterLoaded() {
  canvas = GetNode().Get<engine::Canvas>();
  if (!canvas) canvas = &GetNode().Add<engine::Canvas>();
  canvasGroup = &engine::GroupOf(GetNode());
  uiPresenterAnimation = GetNode().GetInChildren<IUiPresenterAnimation>(true);
  for (UiChildPresenter* child : GetNode().GetAllInChildren<UiChildPresenter>(true)) {
    uiChildPresenters.emplace_back(child);
  }
  OnLoaded();
  ForEachChild(&UiChildPresenter::OnLoaded);
  UiLoaded.Raise(*definition);
}

void UiPresenter::EnterBeforeOpen() {
  const int change = ++changeCount;
  EndOpenViewWork();
  UiOpened.Raise(*definition);
  isClosing = false;
  SetInteractable(false);
  GetNode().SetActive(true);
  SetVisible(true);
  {
    const Raised hooksRun{isInOpeningHook};
    ForEachChild(&UiChildPresenter::OnBeforeOpen);
    OnBeforeOpen();
  }
  // A hook may have closed the view.
  if (change == changeCount) Animate(&IUiPresenterAnimation::PlayOpenAnimation, StateTrigger::OpeningComplete);
}

void UiPresenter::EnterOpened() {
  SetInteractable(true);
  const Raised hooksRun{isInOpeningHook};
  OnOpened();
  ForEachChild(&UiChildPresenter::OnOpened);
}

void UiPresenter::EnterBeforeClosed() {
  const int change = ++changeCount;
  EndOpenViewWork();
  SetInteractable(false);
  isClosing = true;
  ForEachChild(&UiChildPresenter::OnBeforeClose);
  OnBeforeClose();
  // A hook may have opened the view again.
  if (change == changeCount) Animate(&IUiPresenterAnimation::PlayCloseAnimation, StateTrigger::ClosingComplete);
  UiClosing.Raise(*definition, *this);
}

void UiPresenter::EnterClosed() {
  if (!GetNode().IsActive()) return;
  EndOpenViewWork();
  GetNode().SetActive(false);
  OnClosed();
  ForEachChild(&UiChildPresenter::OnClosed);
  UiClosed.Raise(*definition, *this);
}

void UiPresenter::EnterUnloaded() {
  UiLoaded.Clear();
  UiOpened.Clear();
  UiClosed.Clear();
  ForEachChild(&UiChildPresenter::OnUnloaded);
  OnUnloaded();
}

void UiPresenter::ForEachChild(void (UiChildPresenter::*hook)()) {
  for (std::size_t index = 0; index < uiChildPresenters.size(); ++index) {
    if (UiChildPresenter* child = uiChildPresenters[index].Get()) (child->*hook)();
  }
}

void UiPresenter::EndOpenViewWork() {
  untilClosed.EndWork();
  untilNewData.EndWork();
  for (const auto& child : uiChildPresenters) {
    if (child) child->untilClosed.EndWork();
  }
}

void UiPresenter::Animate(void (IUiPresenterAnimation::*play)(std::function<void()>), StateTrigger completed) {
  if (!uiPresenterAnimation) return ExecuteStateTrigger(completed);
  // An animation that was cut short may still call back.
  (uiPresenterAnimation->*play)([presenter = engine::Handle{this}, completed, change = changeCount] {
    if (presenter && presenter->changeCount == change) presenter->ExecuteStateTrigger(completed);
  });
}

}  // namespace foundation
