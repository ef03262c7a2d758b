#pragma once

#include "backend/appengine/tracker.h"
#include "backend/functions/leagues_functions.h"
#include "engine/motion/animator.h"
#include "interfaces/audio.h"
#include "interfaces/info_pages.h"
#include "meta_ui/league/league_leaderboard.h"
#include "meta_ui/scaling/benefits.h"
#include "meta_ui/scaling/scaling_table.h"
#include "shell/widgets/header_bars.h"

namespace meta_ui {

// Explains the leagues, on two pages.
class LeagueInfoPopupPresenter final : public foundation::UiPresenterWith<interfaces::LeagueInfoPopupUiData> {
  static constexpr int TiersPerPage = 3;

  void OnLoaded() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;
  void ShowPage(interfaces::InfoPage page);

  engine::Child<shell::InfoHeaderBarPresenter> InfoHeaderBarPresenter;
  engine::Child<shell::TabBar> PageTabBar;
  engine::Child<shell::ActivatableButton> PageOneButton, PageTwoButton;
  engine::Child<engine::Node> HowItWorksPresenter, RewardsPresenter;
  engine::Child<meta_ui::EconomyScalingWidget> EconomyScalingWidget;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(LeagueInfoPopupPresenter, (foundation::UiPresenterWith<interfaces::LeagueInfoPopupUiData>), (),
                       (),
                       (InfoHeaderBarPresenter, PageTabBar, PageOneButton, PageTwoButton, HowItWorksPresenter,
                        RewardsPresenter, EconomyScalingWidget))
};

// One page of a season's result.
class LeagueSeasonEndPage : public engine::Component {
 public:
  engine::Child<engine::Button> CloseButton;

 protected:
  void ShowDivision(const std::string& leagueId, int division);
  // Offers to collect the rewards, or just to close if there are none.
  void ShowHint(const shared::SeasonResult& seasonResult);

  engine::Child<engine::Animator> Celebration;
  engine::OptionalChild<engine::Node> Confetti;
  base::Inject<shell::L10N> l10n;

 private:
  engine::Child<ItemIconImage> DivisionIcon;
  engine::Child<engine::Text> DivisionName, TapToCloseInfo;
  BOOST_DESCRIBE_CLASS(LeagueSeasonEndPage, (), (CloseButton), (Celebration, Confetti),
                       (DivisionIcon, DivisionName, TapToCloseInfo))
};

class LeagueSeasonEndPopupResultPresenter final : public LeagueSeasonEndPage {
 public:
  engine::Child<engine::Button> LeaderboardButton;
  void Show(const interfaces::League& league, const shared::SeasonResult& seasonResult);

 private:
  engine::Child<meta_ui::ItemListWidget> ItemListWidget;
  engine::Child<engine::Text> LeaguePointsText;
  engine::Child<meta_ui::LeagueRankWidget> LeagueRankWidget;
  BOOST_DESCRIBE_CLASS(LeagueSeasonEndPopupResultPresenter, (LeagueSeasonEndPage), (LeaderboardButton), (),
                       (ItemListWidget, LeaguePointsText, LeagueRankWidget))
};

class LeagueSeasonEndPopupPromotionPresenter final : public LeagueSeasonEndPage {
 public:
  void Show(const interfaces::League& league, const shared::SeasonResult& seasonResult);

 private:
  engine::Child<ItemIconImage> OldDivisionIcon;
  engine::Child<meta_ui::EcoScaleBenefitListWidget> EcoScaleBenefitListWidget;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  BOOST_DESCRIBE_CLASS(LeagueSeasonEndPopupPromotionPresenter, (LeagueSeasonEndPage), (), (),
                       (OldDivisionIcon, EcoScaleBenefitListWidget))
};

class LeagueSeasonEndPopupStandingPresenter final : public LeagueSeasonEndPage {
 public:
  void Show(const interfaces::League& league, const shared::SeasonResult& seasonResult);

 private:
  engine::Child<meta_ui::EcoScaleBenefitListWidget> EcoScaleBenefitListWidget;
  BOOST_DESCRIBE_CLASS(LeagueSeasonEndPopupStandingPresenter, (LeagueSeasonEndPage), (), (),
                       (EcoScaleBenefitListWidget))
};

class LeagueSeasonEndPopupDemotionPresenter final : public LeagueSeasonEndPage {
 public:
  void Show(const interfaces::League& league, const shared::SeasonResult& seasonResult);

 private:
  BOOST_DESCRIBE_CLASS(LeagueSeasonEndPopupDemotionPresenter, (LeagueSeasonEndPage), (), (), ())
};

class LeagueSeasonEndPopupLeaderboardPresenter final : public engine::Component {
 public:
  engine::Child<engine::Button> CloseButton;
  void Show(const interfaces::League& league, const shared::SeasonResult& seasonResult,
            const shared::FixedLeaderboard& fixedLeaderboard);

 private:
  engine::Child<meta_ui::LeagueLeaderboardWidget> LeagueLeaderboardWidget;
  BOOST_DESCRIBE_CLASS(LeagueSeasonEndPopupLeaderboardPresenter, (), (CloseButton), (), (LeagueLeaderboardWidget))
};

// Shows how a season ended: first the result, then the player's next division. Closing the last page books the rewards.
class LeagueSeasonEndPopupPresenter final
    : public foundation::UiPresenterWith<interfaces::LeagueSeasonEndedPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;

  void HidePages();
  template <class Page>
  void ShowPage(const engine::Child<Page>& page);
  void ShowStatus();
  void ShowNoLeaderboard();
  base::Task<> OpenLeaderboard();
  base::Task<> Claim();

  std::shared_ptr<const interfaces::League> league;
  bool isClaiming = false;
  engine::Child<LeagueSeasonEndPopupResultPresenter> ResultPresenter;
  engine::Child<LeagueSeasonEndPopupPromotionPresenter> PromotionPresenter;
  engine::Child<LeagueSeasonEndPopupStandingPresenter> StandingPresenter;
  engine::Child<LeagueSeasonEndPopupDemotionPresenter> DemotionPresenter;
  engine::Child<LeagueSeasonEndPopupLeaderboardPresenter> LeaderboardPresenter;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  base::Inject<backend::LeaguesFunctions> leaguesFunctions;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(LeagueSeasonEndPopupPresenter,
                       (foundation::UiPresenterWith<interfaces::LeagueSeasonEndedPopupUiData>), (), (),
                       (ResultPresenter, PromotionPresenter, StandingPresenter, DemotionPresenter,
                        LeaderboardPresenter))
};

}  // namespace meta_ui
