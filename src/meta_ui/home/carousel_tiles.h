#pragma once

#include "interfaces/competitions.h"
#include "interfaces/leagues.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/carousel.h"

namespace meta_ui {

// The tiles that turn beside the tables. A game lists its own in its view: tiles="Tournament League".
class HomeCarouselWidget final : public shell::CarouselWidget {
 public:
  void Configure(engine::Attributes& attributes);

 private:
  void OnOpened() override;

  std::vector<std::string> tileViews;
  base::Inject<foundation::IViewLoader> viewLoader;
  BOOST_DESCRIBE_CLASS(HomeCarouselWidget, (shell::CarouselWidget), (), (), ())
};

// Leads to the league.
class HomeScreenTileLeague final : public engine::Component {
  void OnFirstFrame() override;
  engine::Child<engine::Button> TileButton;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  BOOST_DESCRIBE_CLASS(HomeScreenTileLeague, (), (), (), (TileButton))
};

// Leads to the tournaments.
class HomeScreenTileTournament final : public engine::Component {
  void OnFirstFrame() override;
  engine::Child<engine::Button> TileButton;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  BOOST_DESCRIBE_CLASS(HomeScreenTileTournament, (), (), (), (TileButton))
};

}  // namespace meta_ui
