#include "meta_ui/home/carousel_tiles.h"

#include <sstream>

#include "engine/views/attributes.h"
#include "shared/domains/leagues.h"

namespace meta_ui {
namespace {

constexpr const char* Referrer = "FeatureTile";

}  // namespace

void HomeCarouselWidget::Configure(engine::Attributes& attributes) {
  std::istringstream names{attributes.Text("tiles")};
  for (std::string name; names >> name;) tileViews.push_back("home/Tile" + name);
}

void HomeCarouselWidget::OnOpened() {
  ClearPages();
  for (const std::string& view : tileViews) pages.push_back(&viewLoader->Build(view, *Container));
  RefreshPaginationWidget();
  SetPage(GetCurrentIndex());
}

void HomeScreenTileLeague::OnFirstFrame() {
  TileButton->Clicked.Subscribe(*this,
                                [this] { leaguesService->OpenLeagueScreen(shared::LeagueIds::Permanent, Referrer); });
}

void HomeScreenTileTournament::OnFirstFrame() {
  TileButton->Clicked.Subscribe(*this, [this] { tournamentsService->OpenTournamentScreen(false, Referrer); });
}

}  // namespace meta_ui
