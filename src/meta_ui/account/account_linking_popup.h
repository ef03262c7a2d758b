#pragma once

#include "interfaces/sign_in_views.h"
#include "meta_ui/widgets/items.h"
#include "meta_ui/widgets/player_widgets.h"
#include "shell/widgets/buttons.h"

namespace meta_ui {

// One of the two accounts, with what the player would keep.
class AccountLinkingPopupTile final : public engine::Component {
 public:
  void Init(const interfaces::AccountLinkingPopupUiData::AccountData& account, std::function<void()> onSelected);
  // The account that most players would keep.
  void SetRecommended(bool isRecommended);

 private:
  engine::Child<AvatarWidget> CurrentAccountAvatar;
  engine::Child<engine::Text> CurrentAccountPlayerNameText, CurrentAccountJoinedDateText,
      CurrentAccountChipsBalanceText;
  engine::Child<ItemIconImage> LeagueFeatureIcon, VipFeatureIcon;
  engine::Child<shell::GenericButton> CurrentAccountButton;
  engine::Child<engine::Image> Face;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(AccountLinkingPopupTile, (), (), (),
                       (CurrentAccountAvatar, CurrentAccountPlayerNameText, CurrentAccountJoinedDateText,
                        CurrentAccountChipsBalanceText, LeagueFeatureIcon, VipFeatureIcon, CurrentAccountButton, Face))
};

// The outside account that the player wants to link already opens another account: he keeps one of the two.
class AccountLinkingPopupPresenter final : public foundation::UiPresenterWith<interfaces::AccountLinkingPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override { return true; }
  void Select(const std::function<void()>& linkCallback);

  engine::Child<shell::GenericButton> CloseButton;
  engine::Child<AccountLinkingPopupTile> CurrentAccountTile, OtherAccountTile;
  BOOST_DESCRIBE_CLASS(AccountLinkingPopupPresenter, (), (), (), (CloseButton, CurrentAccountTile, OtherAccountTile))
};

}  // namespace meta_ui
