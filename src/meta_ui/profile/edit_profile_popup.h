#pragma once

#include "backend/appengine/tracker.h"
#include "backend/functions/meta_game_functions.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/scroll_view.h"
#include "foundation/view_loader.h"
#include "interfaces/account_linking.h"
#include "interfaces/notification_badges.h"
#include "meta_ui/widgets/player_widgets.h"
#include "shell/widgets/buttons.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// A face to choose.
class EditPlayerProfilePopupAvatarListItem final : public engine::Component {
 public:
  base::Event<const std::string&, const std::string&> OnSelectAvatar;

  // `avatarSource` is the outside account that a picture comes from, and empty for the app's own pictures.
  void Init(const std::string& avatarId, const std::string& avatarSource);
  void SetSelected(const std::string& selectedAvatarId);

 private:
  std::string AvatarId, AvatarSource;
  engine::Child<engine::Image> Image;
  engine::Child<engine::Node> SelectedContainer, DeselectedContainer;
  base::Inject<interfaces::IPlayerAvatarService> playerAvatarService;
  BOOST_DESCRIBE_CLASS(EditPlayerProfilePopupAvatarListItem, (), (), (),
                       (Image, SelectedContainer, DeselectedContainer))
};

// Lets the player choose his name and his face, and leads to the choice of his region.
class EditPlayerProfilePopupPresenter final : public foundation::UiPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  bool BackButtonPressed() override;

  void ShowTab(int tab);
  void AddAvatar(const std::string& avatarId, const std::string& avatarSource);
  void SelectAvatar(const std::string& avatarId, const std::string& avatarSource);
  void RefreshRegion();
  void ShowNameRule(bool show);
  base::Task<> Save();
  base::Task<> SaveName();
  void Tell(const std::string& textKey);

  std::string selectedAvatarId, selectedAvatarSourceId;

  engine::Child<engine::InputField> NameInput;
  engine::Child<shell::GenericButton> EditNameButton, SaveButton, CloseButton, CancelButton, EditRegionButton,
      SignInWithFacebookButton;
  engine::Child<engine::Text> SelectedRegionText;
  // The rule for names, shown in place of the field's title.
  engine::Child<engine::Node> NameTitle, NameRule;
  engine::Child<meta_ui::RegionIndicatorWidget> RegionIndicatorWidget;
  engine::Child<shell::TabBar> GenderTabBar;
  engine::Child<shell::ActivatableButton> GenderMaleTabButton, GenderFemaleTabButton, SocialTabButton;
  engine::Child<engine::ScrollView> AvatarList;
  engine::Child<engine::Node> NoSocialConnectionContainer;
  // The chosen face, large.
  engine::Child<AvatarWidget> Preview;

  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IPlayerAvatarService> playerAvatarService;
  base::Inject<shared::IPlayerAvatars> playerAvatars;
  base::Inject<interfaces::INotificationBadgeService> notificationBadgeService;
  base::Inject<interfaces::IAccountLinkingService> accountLinkingService;
  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<backend::ITracker> tracker;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(EditPlayerProfilePopupPresenter, (foundation::UiPresenter), (), (),
                       (NameInput, EditNameButton, SaveButton, CloseButton, CancelButton, EditRegionButton,
                        SignInWithFacebookButton, SelectedRegionText, NameTitle, NameRule, RegionIndicatorWidget,
                        GenderTabBar, GenderMaleTabButton, GenderFemaleTabButton, SocialTabButton, AvatarList,
                        NoSocialConnectionContainer, Preview))
};

// Asks a player who still has his automatic name to choose one of his own.
class ForceEditProfilePopupPresenter final : public foundation::UiPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  // Opens the editor only now, so that one popup follows the other.
  void OnClosed() override;

  bool wantsToEdit = false;
  engine::Child<engine::Text> CopyText;
  engine::Child<shell::GenericButton> EditProfileButton;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<shell::L10N> l10n;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(ForceEditProfilePopupPresenter, (foundation::UiPresenter), (), (), (CopyText, EditProfileButton))
};

}  // namespace meta_ui
