#include "backend/appengine/blocking_call_view.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace backend {

using shared::RequestErrorCode;

std::shared_ptr<void> BlockingCallView::Block() {
  return std::make_shared<interfaces::InteractionBlock>(*interactionBlockService);
}

void BlockingCallView::ShowFailure(RequestErrorCode errorCode, const std::string& message) {
  if (errorCode == RequestErrorCode::OutdatedClient) {
    uiSystem->Open(uiCatalog->OutdatedClientPopup, interfaces::UiCanvasList::ForegroundPopups);
  } else if (errorCode == RequestErrorCode::Failed || errorCode == RequestErrorCode::ConnectionError) {
    foundation::ErrorReloadPopupUiData data;
    data.RequestErrorCode = errorCode;
    data.ErrorText = message;
    uiSystem->Open(uiCatalog->ErrorReloadPopup, interfaces::UiCanvasList::ForegroundPopups, data);
  }
}

}  // namespace backend
