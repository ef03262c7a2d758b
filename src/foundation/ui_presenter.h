#pragma once

#include <boost/describe.hpp>
#include <functional>
#include <memory>
#include <vector>

#include "base/event.h"
#include "engine/nodes/component.h"
#include "foundation/state_machine.h"
#include "foundation/ui_data.h"
#include "foundation/ui_view_definition.h"

namespace engine {
class Canvas;
class CanvasGroup;
}  // namespace engine

namespace foundation {

// A component in a view that animates its opening and closing. It calls back exactly once, immediately or later.
class IUiPresenterAnimation {
 public:
  virtual ~IUiPresenterAnimation() = default;
  virtual void PlayOpenAnimation(std::function<void()> animationComplete) = 0;
  virtual void PlayCloseAnimation(std::function<void()> animationComplete) = 0;
};

// Owns what belongs to one opening of a view. That ends when the view closes, and at the latest with the presenter.
class OpenViewWork final : public base::Owner, private base::Owned {
 public:
  explicit OpenViewWork(const base::Owner& presenter) : Owned(presenter) {}

 private:
  void OnOwnerEnded() override { EndWork(); }
};

// A part of a view that is told when the view loads, opens, closes and unloads.
class UiChildPresenter : public engine::Component {
 public:
  virtual void OnLoaded() {}
  virtual void OnBeforeOpen() {}
  virtual void OnOpened() {}
  virtual void OnBeforeClose() {}
  virtual void OnClosed() {}
  virtual void OnUnloaded() {}

 protected:
  // Owns subscriptions, delayed calls and tweens that end when the view closes:
  //   messageBus->Subscribe<InventoryMessages::Updated>(WhileOpen(), [this](const auto&) { Refresh(); });
  base::Owner& WhileOpen() { return untilClosed; }

 private:
  friend class UiPresenter;
  OpenViewWork untilClosed{*this};
  BOOST_DESCRIBE_CLASS(UiChildPresenter, (), (), (), ())
};

// The component on the root of every screen and popup, which takes it through its life: loaded, open, closed, unloaded.
class UiPresenter : public engine::Component {
 public:
  enum class State { Loaded, BeforeOpen, Opened, BeforeClosed, OpenWhileClosing, Closed, Unloaded };
  enum class StateTrigger { Open, OpeningComplete, Close, ClosingComplete, Unload };

  base::Event<const UiViewDefinition&> UiLoaded;
  base::Event<const UiViewDefinition&> UiOpened;
  base::Event<const UiViewDefinition&, UiPresenter&> UiClosing;
  base::Event<const UiViewDefinition&, UiPresenter&> UiClosed;

  // Called once, by the layer that holds the view.
  void Init(const UiViewDefinition& uiViewDefinition);
  // Ignored if the current state doesn't allow it, and before Init().
  void ExecuteStateTrigger(StateTrigger trigger);
  void Close() { ExecuteStateTrigger(StateTrigger::Close); }

  // Null before Init().
  const UiViewDefinition* GetUiViewDefinition() const { return definition; }
  bool IsClosing() const { return isClosing; }
  bool IsVisible() const;
  void SetVisible(bool visible);
  bool IsInteractable() const;
  void SetInteractable(bool interactable);
  // Makes the view fill its layer.
  void ResetScale();

  // Called after OnBeforeOpen(), and after OnOpened() when the view has no animation.
  virtual void SetUiData(const AnyUiData&) {}
  // True when this view has handled the key.
  virtual bool BackButtonPressed() { return false; }

 protected:
  virtual void OnLoaded() {}
  virtual void OnBeforeOpen() {}
  virtual void OnOpened() {}
  virtual void OnBeforeClose() {}
  virtual void OnClosed() {}
  virtual void OnUnloaded() {}

  // Owns subscriptions, delayed calls and tweens that end when the view closes or gets new data:
  //   base::CallAfter(WhileOpen(), 3, [this] { Close(); }).Forget();
  // Only what OnBeforeOpen() and OnOpened() start lasts until the view closes: they don't run again for new data.
  base::Owner& WhileOpen() { return isInOpeningHook ? untilClosed : untilNewData; }
  void EndWorkOnOldData() { untilNewData.EndWork(); }

 private:
  BOOST_DESCRIBE_CLASS(UiPresenter, (), (), (), ())

  void EnterLoaded();
  void EnterBeforeOpen();
  void EnterOpened();
  void EnterBeforeClosed();
  void EnterClosed();
  void EnterUnloaded();
  void ForEachChild(void (UiChildPresenter::*hook)());
  void EndOpenViewWork();
  // Executes `completed` after the animation, or at once if there is none.
  void Animate(void (IUiPresenterAnimation::*play)(std::function<void()>), StateTrigger completed);

  const UiViewDefinition* definition = nullptr;
  engine::Canvas* canvas = nullptr;
  engine::CanvasGroup* canvasGroup = nullptr;
  IUiPresenterAnimation* uiPresenterAnimation = nullptr;
  FSM<State, StateTrigger> fsm;
  std::vector<engine::Handle<UiChildPresenter>> uiChildPresenters;
  OpenViewWork untilClosed{*this};
  OpenViewWork untilNewData{*this};
  // Counts openings and closings, so that an older one can tell that a newer one has replaced it.
  int changeCount = 0;
  bool isInOpeningHook = false;
  bool isClosing = false;
};

// A presenter whose view is opened with a record. The view is filled in OnSetUiData(), which runs at every open.
template <class Data>
class UiPresenterWith : public UiPresenter {
 public:
  void SetUiData(const AnyUiData& data) override {
    EndWorkOnOldData();
    if (data) UiData = data.As<Data>();
    OnSetUiData();
  }

 protected:
  virtual void OnSetUiData() {}
  // Null until the view is opened with data.
  std::shared_ptr<Data> UiData;

 private:
  BOOST_DESCRIBE_CLASS(UiPresenterWith, (UiPresenter), (), (), ())
};

}  // namespace foundation
