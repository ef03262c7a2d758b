#include "meta_ui/home/carousel_tiles.h"

#include <sstream>

#include "engine/views/attributes.h"
#include "shared/domains/leagues.h"
#include "shell/texts/text_format.h"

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
  for (const std::string& view : tileViews) {
    engine::Node& tile = *pages.emplace_back(&viewLoader->Build(view, *Container));
    if (auto* league = tile.Get<HomeScreenTileLeague>()) league->Init(shared::LeagueIds::Permanent);
  }
  RefreshPaginationWidget();
  SetPage(GetCurrentIndex());
}

void HomeScreenTileLeague::OnFirstFrame() {
  for (engine::Button* button : TileButtons)
    button->Clicked.Subscribe(*this, [this] { leaguesService->OpenLeagueScreen(leagueId, Referrer); });
}

void HomeScreenTileLeague::OnEnabled() {
  const auto follow = [this](const interfaces::LeaguesMessages::LeagueMessage& message) {
    Refresh(message.League.get());
  };
  messageBus->Subscribe<interfaces::LeaguesMessages::LeagueInfoUpdated>(*this, follow);
  messageBus->Subscribe<interfaces::LeaguesMessages::ParticipantInfoUpdated>(*this, follow);
  messageBus->Subscribe<interfaces::LeaguesMessages::LeaderboardUpdated>(*this, follow);
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(
      *this, [this](const auto&) { Refresh(leaguesService->GetLeague(leagueId).get()); });
  // What came while another tile was shown.
  Refresh(leaguesService->GetLeague(leagueId).get());
}

void HomeScreenTileLeague::Init(const std::string& newLeagueId) {
  leagueId = newLeagueId;
  LoadLeague().Forget();
}

base::Task<> HomeScreenTileLeague::LoadLeague() {
  const auto league = co_await leaguesService->GetLeagueAsync(leagueId);
  Refresh(league.get());
}

void HomeScreenTileLeague::Refresh(const interfaces::League* league) {
  if (!league || league->LeagueId != leagueId) return;
  const auto* profile = playerProfileService->MyPublicProfile();
  if (!profile || profile->Level < league->LeagueDefinition.MinLevel) {
    LayerComposition->SetActiveLayer("Locked");
    l10n->SetText(LockedText.Get(), "Generic.UnlockLevel",
                  {shell::GetFormattedNumber(league->LeagueDefinition.MinLevel)});
    return;
  }
  LayerComposition->SetActiveLayer("Unlocked");
  ShowRank(*league);
  if (league->ParticipantInfo)
    DivisionIcon->SetItem(IconHelper::GetDivisionIcon(leagueId, league->ParticipantInfo->CurrentDivision));
}

void HomeScreenTileLeague::ShowRank(const interfaces::League& league) {
  const int rank = league.GetCurrentRank();
  LeagueRankWidget->GetNode().SetActive(league.LeagueInfo && rank >= 0);
  if (!league.LeagueInfo) {
    l10n->SetText(RankedText.Get(), "HomeScreen.Tiles.LeagueNotRunning");
    return LeagueEndTime->SetText(l10n->GetText("League not running"));
  }
  l10n->SetText(RankedText.Get(), rank < 0 ? "HomeScreen.Tiles.LeagueNotRanked" : "HomeScreen.Tiles.LeagueCurrentRank");
  if (rank >= 0) LeagueRankWidget->Init(rank, league.GetCurrentPromotionStatus(), false);
  LeagueEndTime->SetEndTime(league.LeagueInfo->EndTime, "Generic.EndsIn");
}

void HomeScreenTileTournament::OnFirstFrame() {
  TileButton->Clicked.Subscribe(*this, [this] { tournamentsService->OpenTournamentScreen(false, Referrer); });
}

}  // namespace meta_ui
