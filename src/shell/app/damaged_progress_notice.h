#pragma once

#include "foundation/ui_system.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "platform/accounts/sign_in_client.h"
#include "shared/wire/troubles.h"

namespace shell {

// Tells a player whose progress was damaged why he has to start over.
class DamagedProgressNotice final : public base::Owner {
 public:
  void Initialize() {
    signIn->IdTokenChanged.Subscribe(*this, [this] {
      if (!signIn->CurrentUser()) Explain().Forget();
    });
  }

 private:
  base::Task<> Explain() {
    try {
      co_await signIn->GetIdToken(true);
    } catch (const platform::SignInError& error) {
      if (std::string_view(error.what()) != shared::ProgressDamaged) co_return;
      uiSystem->Open(uiCatalog->ErrorReloadPopup, interfaces::UiCanvasList::ForegroundPopups,
                     foundation::ErrorReloadPopupUiData{.ErrorText = error.what()});
    }
  }

  base::Inject<platform::ISignInClient> signIn;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
};

}  // namespace shell
