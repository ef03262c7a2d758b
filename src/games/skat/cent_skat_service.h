#pragma once

#include "engine/nodes/component.h"
#include "engine/widgets/button.h"
#include "foundation/ui_system.h"
#include "games/skat/skat_ids.h"
#include "interfaces/player_profile.h"
#include "interfaces/tables.h"
#include "meta/inbox_deep_link_service.h"
#include "shell/texts/localization.h"

namespace skat {

// The way to the tables where every point is worth chips.
class CentSkatService final {
 public:
  int GetCentSkatUnlockLevel() const;
  // Tells who is not there yet from which level on it opens.
  void OpenCentSkatPopup(const std::string& referrer) const;

 private:
  base::Inject<interfaces::ITableGroupProvider> tableGroupProvider;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<SkatUiCatalog> skatUiCatalog;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<shell::L10N> l10n;
};

// A button that leads there. referrer: where the player finds it
class CentSkatButtonWidget final : public engine::Component {
 public:
  void Configure(engine::Attributes& attributes);

 private:
  void OnFirstFrame() override;

  std::string referrer;
  engine::Child<engine::Button> Button;
  base::Inject<CentSkatService> centSkatService;
  BOOST_DESCRIBE_CLASS(CentSkatButtonWidget, (), (), (), (Button))
};

class SkatInboxDeepLinkService final : public meta::InboxDeepLinkService {
  void TriggerGameSpecificDeepLink(const std::string& deepLink) override;

  base::Inject<CentSkatService> centSkatService;
};

}  // namespace skat
