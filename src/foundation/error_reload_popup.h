#pragma once

#include "foundation/ui_data.h"
#include "foundation/ui_view_definition.h"
#include "shared/wire/backend_response.h"

namespace foundation {

// The popup that offers to reload the app after a failure, on the front-most layer. It is defined here, and not in the
// catalogues, since this library opens it itself.
inline UiViewDefinition ErrorReloadPopup{"ErrorReloadPopup"};
inline const UiCanvasLayerDefinition ForegroundPopups{"ForegroundPopups", 1};

struct ErrorReloadPopupUiData : IUiData {
  shared::RequestErrorCode RequestErrorCode = shared::RequestErrorCode::Failed;
  // For logs and the automation; players see a text in their own language.
  std::string ErrorText;
};

}  // namespace foundation
