#include "meta_ui/account/account_linking_popup.h"

#include "shared/design/item_list.h"
#include "shared/domains/leagues.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using shared::ItemListExtensions;
using shared::LeagueIds;

void AccountLinkingPopupTile::Init(const interfaces::AccountLinkingPopupUiData::AccountData& account,
                                   std::function<void()> onSelected) {
  const shared::PublicProfile& profile = account.PublicProfile;
  CurrentAccountButton->Clicked.Unsubscribe(*this);
  CurrentAccountButton->Clicked.Subscribe(*this, std::move(onSelected));
  CurrentAccountPlayerNameText->SetText(profile.PlayerName);
  CurrentAccountAvatar->SetAvatar(profile.Avatar, profile.Level, profile.Region);
  l10n->SetText(CurrentAccountJoinedDateText.Get(), "PlayerProfilePopup.PlayingSince",
                {shell::GetFormattedDate(profile.JoinDate)});
  CurrentAccountChipsBalanceText->SetText(
      shell::GetFormattedNumber(ItemListExtensions::GetAmount(account.Inventory, shared::ItemConstants::SC)));
  LeagueFeatureIcon->SetItem(
      IconHelper::GetDivisionIcon(LeagueIds::Permanent, profile.GetDivision(LeagueIds::Permanent)));
  VipFeatureIcon->SetItem(IconHelper::GetVipRankIcon(profile.VipRankInfo.VipRank));
}

void AccountLinkingPopupTile::SetRecommended(bool isRecommended) {
  Face->SetSprite(isRecommended ? "button_primary" : "button_secondary");
}

void AccountLinkingPopupPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
}

void AccountLinkingPopupPresenter::OnSetUiData() {
  const auto& current = UiData->CurrentAccountData;
  const auto& other = UiData->OtherAccountData;
  CurrentAccountTile->Init(current, [this] { Select(UiData->CurrentAccountData.LinkCallback); });
  OtherAccountTile->Init(other, [this] { Select(UiData->OtherAccountData.LinkCallback); });
  const bool isOtherBetter = other.PublicProfile.Level > current.PublicProfile.Level;
  CurrentAccountTile->SetRecommended(!isOtherBetter);
  OtherAccountTile->SetRecommended(isOtherBetter);
}

void AccountLinkingPopupPresenter::Select(const std::function<void()>& linkCallback) {
  Close();
  if (linkCallback) linkCallback();
}

}  // namespace meta_ui
