#pragma once

#include "foundation/ui_system.h"
#include "interfaces/leagues.h"
#include "interfaces/vip_rank_service.h"
#include "meta_ui/league/league_leaderboard.h"
#include "meta_ui/widgets/items.h"
#include "shared/design/profile.h"
#include "shell/screens/coming_soon.h"
#include "shell/widgets/progress.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// A tile that shows what a player has reached in a feature, and leads there. A tile that only informs looks flat.
class PlayerProfileFeatureTile : public engine::Component {
 protected:
  void SetLeadsOn(bool leadsOn);
  virtual void Open() = 0;

  engine::Child<meta_ui::ItemIconImage> ItemIconImage;
  engine::Child<engine::Text> BigText;

 private:
  void OnFirstFrame() override;

  engine::Child<engine::Image> Face;
  BOOST_DESCRIBE_CLASS(PlayerProfileFeatureTile, (), (), (ItemIconImage, BigText), (Face))
};

class PlayerProfileLeagueFeatureTile final : public PlayerProfileFeatureTile {
 public:
  void Init(bool openInViewMode, const shared::PublicProfile& profile, bool isOwnProfile);

 private:
  void Open() override;

  // Only the player's own, while he takes part in a season.
  void ShowRank(const shared::PublicProfile& profile);

  engine::Child<meta_ui::LeagueRankWidget> LeagueRankWidget;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  BOOST_DESCRIBE_CLASS(PlayerProfileLeagueFeatureTile, (PlayerProfileFeatureTile), (), (), (LeagueRankWidget))
};

class PlayerProfileVipFeatureTile final : public PlayerProfileFeatureTile {
 public:
  void Init(bool openInViewMode, const shared::PublicProfile& profile, bool isOwnProfile);

 private:
  void Open() override;

  engine::Child<shell::ProgressBarWidget> ProgressBar;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IVipRankService> vipRankService;
  BOOST_DESCRIBE_CLASS(PlayerProfileVipFeatureTile, (PlayerProfileFeatureTile), (), (), (ProgressBar))
};

// Holds the place of the clubs, which are yet to come.
class PlayerProfileClubsFeatureTile final : public PlayerProfileFeatureTile {
 public:
  void Init(bool openInViewMode) { SetLeadsOn(!openInViewMode); }

 private:
  void Open() override { comingSoon.Tell(); }

  shell::ComingSoon comingSoon;
  BOOST_DESCRIBE_CLASS(PlayerProfileClubsFeatureTile, (PlayerProfileFeatureTile), (), (), ())
};

}  // namespace meta_ui
