#pragma once

#include <deque>
#include <map>
#include <optional>
#include <vector>

#include "base/event.h"
#include "base/task.h"
#include "engine/nodes/component.h"
#include "foundation/ui_data.h"
#include "foundation/ui_view_definition.h"

namespace foundation {

class IViewLoader;
class UiPresenter;

// All views of one layer: loads them when they are first wanted, opens and closes them, and hides what others cover.
class UiCanvasLayer final : public engine::Component {
 public:
  UiCanvasLayer(const UiCanvasLayerDefinition& layerDefinition, IViewLoader& loader)
      : definition(layerDefinition), viewLoader(loader) {}

  base::Event<const UiViewDefinition&> UiLoaded;
  base::Event<const UiViewDefinition&> UiOpened;
  base::Event<const UiViewDefinition&> UiClosed;
  base::Event<> OpacityUpdated;

  const UiCanvasLayerDefinition& GetDefinition() const { return definition; }
  // Whether a view that stays open covers everything behind this layer.
  bool IsOpaque() const { return isOpaque; }
  void SetVisible(bool visible);
  void SetBlocksRaycasts(bool blocks);

  base::Routine PreloadAsync(const UiViewDefinition& view);
  base::Routine OpenAsync(const UiViewDefinition& view, AnyUiData data);
  void Open(const UiViewDefinition& view, AnyUiData data);
  void Close(const UiViewDefinition& view);
  void CloseAllExcept(const UiViewList& notToClose);
  void Unload(const UiViewDefinition& view);
  void UnloadAll();

  // The views that are open, opening or closing, the front-most first.
  std::vector<UiPresenter*> GetActivePresenters() const;

 private:
  void OnCreated() override;

  base::Routine OpenWhenLoaded(const UiViewDefinition* view);
  base::Routine Load(const UiViewDefinition* view, bool openAfterLoad);
  UiPresenter* Create(const UiViewDefinition& view);
  void StoreRequest(const UiViewDefinition& view, AnyUiData data);
  std::optional<AnyUiData> TakeRequest(const UiViewDefinition& view);
  void OpenRequests(const UiViewDefinition& view);
  void OpenPresenter(UiPresenter& presenter, const AnyUiData& data);
  void Destroy(UiPresenter& presenter);
  void OnPresenterClosed(const UiViewDefinition& view, UiPresenter& presenter);
  void RefreshVisibility();
  std::vector<UiPresenter*> GetPresenters() const;

  const UiCanvasLayerDefinition& definition;
  IViewLoader& viewLoader;
  // An inactive node in which views are built, so that nothing in them wakes before they open.
  engine::Node* nursery = nullptr;

  // The one instance of a modal view; null for a stacked view, which is built anew for each open.
  std::map<const UiViewDefinition*, UiPresenter*> loadedViews;
  struct LoadingJob {
    bool openAfterLoad;
  };
  std::map<const UiViewDefinition*, LoadingJob> activeLoadingJobs;
  // The data of views that wait to be opened: only the latest for a modal view, all for a stacked one.
  std::map<const UiViewDefinition*, std::deque<AnyUiData>> requests;
  bool isOpaque = false;
};

}  // namespace foundation
