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
  // An operator may take them all away.
  bool HasTables() const;
  int GetCentSkatUnlockLevel() const;
  // The player has reached that level.
  bool IsUnlocked() const;
  // Only tells the player if there are no tables, or if he hasn't reached the unlock level.
  void OpenCentSkatPopup(const std::string& referrer) const;

 private:
  base::Inject<interfaces::ITableGroupProvider> tableGroupProvider;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<SkatUiCatalog> skatUiCatalog;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<shell::L10N> l10n;
};

// The tab that opens the Cent Skat popup.
class CentSkatButtonWidget final : public engine::Component {
  void OnFirstFrame() override;

  engine::Child<engine::Button> Button;
  base::Inject<CentSkatService> centSkatService;
  BOOST_DESCRIBE_CLASS(CentSkatButtonWidget, (), (), (), (Button))
};

// The tile that opens the Cent Skat popup, or shows the unlock level until the player has reached it.
class SkatHomeScreenTileCentSkat final : public engine::Component {
  void OnFirstFrame() override;
  void OnEnabled() override;
  void OnDisabled() override { messageBus->UnsubscribeAll(*this); }
  void Refresh();

  engine::Child<engine::Button> TileButton;
  engine::Child<engine::Node> Lock;
  engine::Child<engine::Text> CopyText;
  base::Inject<CentSkatService> centSkatService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(SkatHomeScreenTileCentSkat, (), (), (), (TileButton, Lock, CopyText))
};

class SkatInboxDeepLinkService final : public meta::InboxDeepLinkService {
  void TriggerGameSpecificDeepLink(const std::string& deepLink) override;

  base::Inject<CentSkatService> centSkatService;
};

}  // namespace skat
