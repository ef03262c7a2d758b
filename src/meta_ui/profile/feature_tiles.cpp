#include "meta_ui/profile/feature_tiles.h"

#include "engine/widgets/button.h"
#include "interfaces/info_pages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/domains/leagues.h"
#include "shell/texts/loca_keys.h"

namespace meta_ui {

using shared::LeagueIds;
using shell::LocaKeyHelper;

void PlayerProfileFeatureTile::OnFirstFrame() {
  GetNode().Get<engine::Button>()->Clicked.Subscribe(*this, [this] { Open(); });
}

void PlayerProfileFeatureTile::SetLeadsOn(bool leadsOn) {
  GetNode().Get<engine::Button>()->SetInteractable(leadsOn);
  Face->SetSprite(leadsOn ? "kit/item" : "kit/card");
}

void PlayerProfileLeagueFeatureTile::Init(bool openInViewMode, const shared::PublicProfile& profile,
                                          bool isOwnProfile) {
  SetLeadsOn(!openInViewMode);
  const int division = profile.GetDivision(LeagueIds::Permanent);
  ItemIconImage->SetItem(IconHelper::GetDivisionIcon(LeagueIds::Permanent, division));
  l10n->SetText(BigText.Get(), LocaKeyHelper::GetDivisionNameKey(LeagueIds::Permanent, division));
  LeagueRankWidget->GetNode().SetActive(false);
  if (isOwnProfile) ShowRank(profile);
}

void PlayerProfileLeagueFeatureTile::ShowRank(const shared::PublicProfile& profile) {
  const auto league = leaguesService->GetLeague(LeagueIds::Permanent);
  if (!league || profile.Level < league->LeagueDefinition.MinLevel || league->GetCurrentScore() < 1) return;
  const int rank = league->GetCurrentRank();
  if (rank < 0) return;
  LeagueRankWidget->GetNode().SetActive(true);
  LeagueRankWidget->Init(rank, league->GetCurrentPromotionStatus(), false);
}

void PlayerProfileLeagueFeatureTile::Open() {
  GetNode().GetInParents<foundation::UiPresenter>()->Close();
  leaguesService->OpenLeagueScreen(LeagueIds::Permanent, "PlayerProfile");
}

void PlayerProfileVipFeatureTile::Init(bool openInViewMode, const shared::PublicProfile& profile, bool isOwnProfile) {
  SetLeadsOn(!openInViewMode);
  const shared::VipRankInfo& rank = profile.VipRankInfo;
  ItemIconImage->SetItem(IconHelper::GetVipRankIcon(rank.VipRank));
  l10n->SetText(BigText.Get(), LocaKeyHelper::GetVipRankNameKey(rank.VipRank));
  ProgressBar->GetNode().SetActive(isOwnProfile);
  if (isOwnProfile) {
    ProgressBar->InitPercent(rank.VipPoints, vipRankService->GetVipRankDefinition(rank.VipRank).VipPointsToNextLevel);
  }
}

void PlayerProfileVipFeatureTile::Open() {
  uiSystem->Open(uiCatalog->VipInfoScreen, interfaces::UiCanvasList::Popups,
                 interfaces::VipInfoScreenUiData{{}, interfaces::InfoPage::Rewards});
}

}  // namespace meta_ui
