#pragma once

#include "backend/config/feature_flags_service.h"
#include "engine/widgets/layer_composition.h"
#include "foundation/ui_system.h"
#include "interfaces/competitions.h"
#include "interfaces/offers.h"
#include "meta_ui/league/league_leaderboard.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/carousel.h"
#include "shell/widgets/timer_texts.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// The tiles that turn beside the tables. A game lists its own in its view: tiles="League Offer Tournament". The offer's
// tile is there only while an offer is running, the tournaments' only in a game that has some.
class HomeCarouselWidget final : public shell::CarouselWidget {
 public:
  void Configure(engine::Attributes& attributes);

 private:
  void OnOpened() override;
  void Refresh();
  void AddOfferPage();

  std::vector<std::string> tiles;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(HomeCarouselWidget, (shell::CarouselWidget), (), (), ())
};

// Leads to the league, and shows the player's place in it.
class HomeScreenTileLeague final : public engine::Component {
 public:
  void Init(const std::string& newLeagueId);

 private:
  void OnFirstFrame() override;
  void OnEnabled() override;
  void OnDisabled() override { messageBus->UnsubscribeAll(*this); }
  base::Task<> LoadLeague();
  void Refresh(const interfaces::League* league);
  void ShowRank(const interfaces::League& league);

  std::string leagueId;
  engine::Children<engine::Button> TileButtons;
  engine::Child<engine::LayerComposition> LayerComposition;
  engine::Child<ItemIconImage> DivisionIcon;
  engine::Child<engine::Text> LockedText, RankedText;
  engine::Child<meta_ui::LeagueRankWidget> LeagueRankWidget;
  engine::Child<shell::SimpleTimerTextWidget> LeagueEndTime;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(HomeScreenTileLeague, (), (), (),
                       (TileButtons, LayerComposition, DivisionIcon, LockedText, RankedText, LeagueRankWidget,
                        LeagueEndTime))
};

// Leads to the tournaments, and shows the one that matters most.
class HomeScreenTileTournament final : public engine::Component {
  void OnFirstFrame() override;
  void OnEnabled() override;
  void OnDisabled() override { messageBus->UnsubscribeAll(*this); }
  void Refresh();
  void ShowTournament(const interfaces::TournamentInfo& tournament, const char* layer);

  engine::Children<engine::Button> TileButtons;
  engine::Child<engine::LayerComposition> LayerComposition;
  engine::Children<engine::Text> TournamentNameText;
  engine::Children<ItemIconImage> TrophyIcon;
  engine::Child<engine::Text> LockedText, RankText;
  engine::Child<engine::Node> TimerContainer;
  engine::Child<shell::SimpleTimerTextWidget> TimerWidget;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(HomeScreenTileTournament, (), (), (),
                       (TileButtons, LayerComposition, TournamentNameText, TrophyIcon, LockedText, RankText,
                        TimerContainer, TimerWidget))
};

// Leads to the shop, and shows how long its offer still runs.
class HomeScreenTileGenericOffer final : public engine::Component {
 public:
  void Init(const shared::RunningOfferPack& offerPack);

 private:
  void OnFirstFrame() override;

  engine::Child<engine::Button> TileButton;
  engine::Child<shell::SimpleTimerTextWidget> OfferEndTime;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(HomeScreenTileGenericOffer, (), (), (), (TileButton, OfferEndTime))
};

}  // namespace meta_ui
