#include "foundation/ui_canvas_layer.h"

#include <algorithm>

#include "base/collections.h"
#include "base/log.h"
#include "engine/nodes/canvas.h"
#include "engine/nodes/node.h"
#include "foundation/ui_presenter.h"
#include "foundation/view_loader.h"

namespace foundation {

void UiCanvasLayer::OnCreated() {
  GetNode().Stretch();
  GetNode().Add<engine::Canvas>().SetSortingOrder(-definition.Ordinal);
  GetNode().Add<engine::CanvasGroup>();
  nursery = &GetNode().AddChild("Loading");
  nursery->SetActive(false);
}

void UiCanvasLayer::SetVisible(bool visible) {
  GetNode().Get<engine::Canvas>()->SetEnabled(visible);
}
void UiCanvasLayer::SetBlocksRaycasts(bool blocks) {
  GetNode().Get<engine::CanvasGroup>()->BlocksRaycasts = blocks;
}

// --- Opening

// A routine of its own, so that stopping it ends the wait, not the loading.
base::Routine UiCanvasLayer::PreloadAsync(const UiViewDefinition& view) {
  co_await Load(&view, false);
}

void UiCanvasLayer::Open(const UiViewDefinition& view, AnyUiData data) {
  StoreRequest(view, std::move(data));
  if (loadedViews.contains(&view)) return OpenRequests(view);
  OpenWhenLoaded(&view).Forget();
}

base::Routine UiCanvasLayer::OpenAsync(const UiViewDefinition& view, AnyUiData data) {
  StoreRequest(view, std::move(data));
  return OpenWhenLoaded(&view);
}

base::Routine UiCanvasLayer::OpenWhenLoaded(const UiViewDefinition* view) {
  if (loadedViews.contains(view)) {
    OpenRequests(*view);
    co_return;
  }
  if (const auto job = activeLoadingJobs.find(view); job != activeLoadingJobs.end()) {
    job->second.openAfterLoad = true;
    co_return;
  }
  co_await Load(view, true);
}

base::Routine UiCanvasLayer::Load(const UiViewDefinition* view, bool openAfterLoad) {
  if (loadedViews.contains(view) || activeLoadingJobs.contains(view)) co_return;
  activeLoadingJobs[view] = {openAfterLoad};
  UiPresenter* presenter = nullptr;
  bool isLoaded = false;
  try {
    co_await viewLoader.Load(view->AssetReference);
    if (view->UiType == UiType::Modal) presenter = Create(*view);
    isLoaded = presenter || view->UiType == UiType::Stacked;
  } catch (const std::exception& error) {
    base::LogWarning("Ui: {} failed to load", view->UiViewName);
    base::LogWarning("{}", error.what());
  }
  const LoadingJob job = activeLoadingJobs.extract(view).mapped();
  if (!isLoaded) co_return;

  loadedViews[view] = presenter;
  if (job.openAfterLoad) {
    OpenRequests(*view);
  } else {
    requests.erase(view);
  }
}

UiPresenter* UiCanvasLayer::Create(const UiViewDefinition& view) {
  engine::Node& root = viewLoader.Build(view.AssetReference, *nursery);
  root.SetActive(false);
  root.SetName(view.UiViewName);
  root.SetParent(GetNode());
  auto* presenter = root.Get<UiPresenter>();
  if (!presenter) {
    base::LogWarning("{} does not have any UiPresenter component", view.UiViewName);
    root.Destroy();
    return nullptr;
  }
  presenter->UiLoaded.Subscribe(*this, [this](const auto& loaded) { UiLoaded.Raise(loaded); });
  presenter->UiOpened.Subscribe(*this, [this](const auto& opened) { UiOpened.Raise(opened); });
  presenter->UiClosing.Subscribe(*this, [this](const auto&, auto&) { RefreshVisibility(); });
  presenter->UiClosed.Subscribe(*this, [this](const auto& closed, auto& which) { OnPresenterClosed(closed, which); });
  try {
    presenter->Init(view);
  } catch (...) {
    root.Destroy();
    throw;
  }
  // It may have unloaded its own layer.
  return presenter->IsDestroyed() ? nullptr : presenter;
}

void UiCanvasLayer::StoreRequest(const UiViewDefinition& view, AnyUiData data) {
  auto& waiting = requests[&view];
  if (view.UiType == UiType::Modal) waiting.clear();
  waiting.push_back(std::move(data));
}

std::optional<AnyUiData> UiCanvasLayer::TakeRequest(const UiViewDefinition& view) {
  const auto waiting = requests.find(&view);
  if (waiting == requests.end() || waiting->second.empty()) return {};
  AnyUiData data = std::move(waiting->second.front());
  waiting->second.pop_front();
  return data;
}

void UiCanvasLayer::OpenRequests(const UiViewDefinition& view) {
  // Opening a view may unload it again.
  for (auto loaded = loadedViews.find(&view); loaded != loadedViews.end(); loaded = loadedViews.find(&view)) {
    const auto data = TakeRequest(view);
    if (!data) return;
    UiPresenter* presenter = view.UiType == UiType::Modal ? loaded->second : Create(view);
    if (presenter) OpenPresenter(*presenter, *data);
  }
}

void UiCanvasLayer::OpenPresenter(UiPresenter& presenter, const AnyUiData& data) {
  presenter.ResetScale();
  presenter.GetNode().SetAsLastSibling();
  presenter.ExecuteStateTrigger(UiPresenter::StateTrigger::Open);
  if (presenter.IsDestroyed()) return;
  presenter.SetUiData(data);
  RefreshVisibility();
}

// --- Closing

void UiCanvasLayer::Close(const UiViewDefinition& view) {
  if (const auto job = activeLoadingJobs.find(&view); job != activeLoadingJobs.end()) {
    job->second.openAfterLoad = false;
    requests.erase(&view);
  }
  for (UiPresenter* presenter : GetPresenters()) {
    if (presenter->GetUiViewDefinition() == &view) presenter->Close();
  }
}

void UiCanvasLayer::CloseAllExcept(const UiViewList& notToClose) {
  for (UiPresenter* presenter : GetPresenters()) {
    const auto* view = presenter->GetUiViewDefinition();
    if (!base::Contains(notToClose, view)) presenter->Close();
  }
}

void UiCanvasLayer::OnPresenterClosed(const UiViewDefinition& view, UiPresenter& presenter) {
  if (view.UiType == UiType::Stacked) Destroy(presenter);
  UiClosed.Raise(view);
  RefreshVisibility();
}

void UiCanvasLayer::Destroy(UiPresenter& presenter) {
  // Unloading closes an open view first, and OnPresenterClosed() would then destroy a stacked one a second time.
  presenter.UiClosed.Unsubscribe(*this);
  const bool wasOpen = presenter.GetNode().IsActive();
  presenter.ExecuteStateTrigger(UiPresenter::StateTrigger::Unload);
  presenter.GetNode().Destroy();
  if (!wasOpen) return;
  UiClosed.Raise(*presenter.GetUiViewDefinition());
  RefreshVisibility();
}

void UiCanvasLayer::Unload(const UiViewDefinition& view) {
  const auto loaded = loadedViews.find(&view);
  if (loaded == loadedViews.end()) return;
  UiPresenter* presenter = loaded->second;
  loadedViews.erase(loaded);
  requests.erase(&view);
  if (presenter) Destroy(*presenter);
}

void UiCanvasLayer::UnloadAll() {
  loadedViews.clear();
  requests.clear();
  for (UiPresenter* presenter : GetPresenters()) Destroy(*presenter);
}

// --- What can be seen

std::vector<UiPresenter*> UiCanvasLayer::GetPresenters() const {
  std::vector<UiPresenter*> presenters;
  for (const auto& child : GetNode().GetChildren()) {
    if (auto* presenter = child->Get<UiPresenter>()) presenters.push_back(presenter);
  }
  return presenters;
}

std::vector<UiPresenter*> UiCanvasLayer::GetActivePresenters() const {
  std::vector<UiPresenter*> presenters = GetPresenters();
  std::erase_if(presenters, [](const UiPresenter* presenter) { return !presenter->GetNode().IsActiveInHierarchy(); });
  std::reverse(presenters.begin(), presenters.end());
  return presenters;
}

void UiCanvasLayer::RefreshVisibility() {
  bool covered = false;
  bool isBehindOther = false;
  bool nowOpaque = false;
  for (UiPresenter* presenter : GetActivePresenters()) {
    const UiViewDefinition& view = *presenter->GetUiViewDefinition();
    const bool covers = view.FillType == FillType::Opaque;
    const bool stays = !presenter->IsClosing();
    presenter->SetVisible(!covered && !(isBehindOther && view.HideType == HideType::WhenNotOnTop));
    covered = covered || covers;
    isBehindOther = isBehindOther || stays;
    nowOpaque = nowOpaque || (covers && stays);
  }
  if (nowOpaque == isOpaque) return;
  isOpaque = nowOpaque;
  OpacityUpdated.Raise();
}

}  // namespace foundation
