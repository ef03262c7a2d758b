#pragma once

#include "engine/widgets/button.h"
#include "foundation/ui_system.h"
#include "interfaces/player_profile.h"
#include "meta_ui/widgets/player_widgets.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// A player in a result. Games show more about him with widgets of their own.
class PlayerResultWidget : public engine::Component {
 public:
  void Init(const std::string& userId, const shared::PublicProfile& publicProfile, bool showWinnerBadge,
            bool showLooserBadge = false);
  void SetLevel(int level) { AvatarWidget->SetLevel(level); }
  void Configure(engine::Attributes& attributes);

 private:
  void OnFirstFrame() override;
  void OnOpenDetailsButton();

  engine::Child<engine::Button> OpenDetailsButton;
  engine::Child<meta_ui::AvatarWidget> AvatarWidget;
  engine::OptionalChild<engine::Node> WinnerBadge, LooserBadge;
  engine::OptionalChild<engine::Text> PlayerNameText, ClubNameText;
  BOOST_DESCRIBE_CLASS(PlayerResultWidget, (), (), (),
                       (OpenDetailsButton, AvatarWidget, WinnerBadge, LooserBadge, PlayerNameText, ClubNameText))

  // A press on a person shows his profile.
  bool enableOpenPlayerDetails = false;
  std::string uid;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<shell::L10N> l10n;
};

}  // namespace match
