#include "foundation/ui_presenter.h"

#include "engine/nodes/canvas.h"
#include "engine/nodes/node.h"

namespace foundation {
namespace {

template <class Component>
Component& GetOrAdd(engine::Node& node) {
  Component* found = node.Get<Component>();
  return found ? *found : node.Add<Component>();
}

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
float UiPresenter::GetCanvasGroupAlpha() const {
  return canvasGroup->Alpha;
}
void UiPresenter::SetCanvasGroupAlpha(float alpha) {
  canvasGroup->Alpha = alpha;
}
void UiPresenter::ResetScale() {
  GetNode().SetScale(1);
  GetNode().Stretch();
}

void UiPresenter::EnterLoaded() {
  canvas = &GetOrAdd<engine::Canvas>(GetNode());
  canvasGroup = &GetOrAdd<engine::CanvasGroup>(GetNode());
  uiPresenterAnimation = GetNode().GetInChildren<IUiPresenterAnimation>(true);
  for (UiChildPresenter* child : GetNode().GetAllInChildren<UiChildPresenter>(true)) {
    uiChildPresenters.emplace_back(child);
  }
  OnLoaded();
  ForEachChild(&UiChildPresenter::OnLoaded);
  UiLoaded.Raise(*definition);
}

void UiPresenter::EnterBeforeOpen() {
  UiOpened.Raise(*definition);
  isClosing = false;
  SetInteractable(false);
  GetNode().SetActive(true);
  SetVisible(true);
  ForEachChild(&UiChildPresenter::OnBeforeOpen);
  OnBeforeOpen();
  if (!uiPresenterAnimation) return ExecuteStateTrigger(StateTrigger::OpeningComplete);
  uiPresenterAnimation->PlayOpenAnimation(AfterAnimation(StateTrigger::OpeningComplete));
}

void UiPresenter::EnterOpened() {
  SetInteractable(true);
  OnOpened();
  ForEachChild(&UiChildPresenter::OnOpened);
}

void UiPresenter::EnterBeforeClosed() {
  SetInteractable(false);
  isClosing = true;
  ForEachChild(&UiChildPresenter::OnBeforeClose);
  OnBeforeClose();
  if (uiPresenterAnimation) {
    uiPresenterAnimation->PlayCloseAnimation(AfterAnimation(StateTrigger::ClosingComplete));
  } else {
    ExecuteStateTrigger(StateTrigger::ClosingComplete);
  }
  UiClosing.Raise(*definition, *this);
}

void UiPresenter::EnterClosed() {
  if (!GetNode().IsActive()) return;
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

// Only the animation played last counts: an earlier one that was cut short may still call back.
std::function<void()> UiPresenter::AfterAnimation(StateTrigger trigger) {
  return [presenter = engine::Handle{this}, trigger, played = ++animationsPlayed] {
    if (presenter && presenter->animationsPlayed == played) presenter->ExecuteStateTrigger(trigger);
  };
}

}  // namespace foundation
