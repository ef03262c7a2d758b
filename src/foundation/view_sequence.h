#pragma once

#include <vector>

#include "base/task.h"
#include "engine/views/view_loader.h"
#include "foundation/ui_system.h"

namespace foundation {

// Ends when the view closes on this layer. Like ShowInTurn(), it uses its references until the end: what they refer to
// has to outlive the owner.
base::Task<> WaitUntilClosed(const base::Owner& owner, IUiSystem& uiSystem, const UiViewDefinition& view,
                             const UiCanvasLayerDefinition& layer);

// Opens a view once for each item of `data`, when the one before has closed, and ends when the last has closed. Ends at
// once if the view is missing.
//   co_await foundation::ShowInTurn(*this, *uiSystem, *views, uiCatalog->LevelUpScreen, layer, {levelFive, levelSix});
base::Task<> ShowInTurn(const base::Owner& owner, IUiSystem& uiSystem, const engine::ViewLoader& views,
                        const UiViewDefinition& view, const UiCanvasLayerDefinition& layer,
                        std::vector<AnyUiData> data);

}  // namespace foundation
