#include "meta_ui/home/carousel_tiles.h"

#include <algorithm>
#include <sstream>

#include "engine/views/attributes.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/domains/leagues.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {
namespace {

constexpr const char* Referrer = "FeatureTile";

}  // namespace

void HomeCarouselWidget::Configure(engine::Attributes& attributes) {
  std::istringstream names{attributes.Text("tiles")};
  for (std::string name; names >> name;) tiles.push_back(name);
}

void HomeCarouselWidget::OnOpened() {
  messageBus->Subscribe<interfaces::OffersMessages::OffersUpdated>(WhileOpen(), [this](const auto&) { Refresh(); });
  Refresh();
}

void HomeCarouselWidget::Refresh() {
  ClearPages();
  for (const std::string& tile : tiles) {
    if (tile == "Tournament" && !featureFlagsService->IsOn(backend::BaseFeatureFlags::TournamentsEnabled)) continue;
    if (tile == "Offer") {
      AddOfferPage();
      continue;
    }
    pages.push_back(&viewLoader->Build("home/Tile" + tile, *Container));
    if (auto* league = pages.back()->Get<HomeScreenTileLeague>()) league->Init(shared::LeagueIds::Permanent);
  }
  RefreshPaginationWidget();
  SetPage(GetCurrentIndex());
}

// Shows the pack that ends first; one without an end comes before all others.
void HomeCarouselWidget::AddOfferPage() {
  const auto packs = offersService->GetRunningOfferPacksBySpot(shared::OfferSpotNames::HomeScreenCarouselTile);
  const auto first = std::min_element(packs.begin(), packs.end(),
                                      [](const auto& left, const auto& right) { return left.EndTime < right.EndTime; });
  if (first == packs.end()) return;
  pages.push_back(&viewLoader->Build("home/TileOffer", *Container));
  pages.back()->Get<HomeScreenTileGenericOffer>()->Init(*first);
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
  // Catches up on what has changed while another tile was shown.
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
  for (engine::Button* button : TileButtons)
    button->Clicked.Subscribe(*this, [this] { tournamentsService->OpenTournamentScreen(false, Referrer); });
}

void HomeScreenTileTournament::OnEnabled() {
  const auto refresh = [this](const auto&) { Refresh(); };
  messageBus->Subscribe<interfaces::TournamentMessages::TournamentUpdated>(*this, refresh);
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(*this, refresh);
  Refresh();
}

void HomeScreenTileTournament::Refresh() {
  const int unlockLevel = tournamentsService->GetFeatureUnlockLevel();
  const auto* profile = playerProfileService->MyPublicProfile();
  const bool isLocked = !profile || profile->Level < unlockLevel;
  TimerContainer->SetActive(false);
  if (isLocked) {
    l10n->SetText(LockedText.Get(), "Generic.UnlockLevel", {shell::GetFormattedNumber(unlockLevel)});
    return LayerComposition->SetActiveLayer("Locked");
  }
  if (const auto joined = tournamentsService->GetJoinedTournaments(); !joined.empty())
    return ShowTournament(*joined.front(), "Joined");
  const base::TimePoint now = base::MainLoop::Current().GetClock().UtcNow();
  const auto running = tournamentsService->GetRunningTournaments();
  const auto open = std::ranges::find_if(running, [now](const auto& one) { return one->CanBeJoined(now); });
  if (open != running.end()) return ShowTournament(**open, "ActiveNotJoined");
  // A player who is too late to join sees when the next one starts.
  if (const auto next = tournamentsService->GetNextTournament()) return ShowTournament(*next, "Upcoming");
  if (!running.empty()) return ShowTournament(*running.front(), "TooLate");
  LayerComposition->SetActiveLayer("NothingUpcoming");
}

void HomeScreenTileTournament::ShowTournament(const interfaces::TournamentInfo& tournament, const char* layer) {
  LayerComposition->SetActiveLayer(layer);
  for (engine::Text* name : TournamentNameText)
    name->SetKey(shell::LocaKeyHelper::GetTrophyName(tournament.GetTrophyId()));
  for (ItemIconImage* icon : TrophyIcon) icon->SetItem(IconHelper::GetTrophyIcon(tournament.GetTrophyId()));
  TimerContainer->SetActive(true);
  const bool isUpcoming =
      tournament.GetState(base::MainLoop::Current().GetClock().UtcNow()) < shared::TournamentState::Running;
  TimerWidget->SetEndTime(isUpcoming ? tournament.Tournament->StartTime : tournament.Tournament->EndTime,
                          isUpcoming ? "Generic.StartsIn" : "Generic.EndsIn");
  if (!tournament.HasJoined()) return;
  l10n->SetText(RankText.Get(), "HomeScreen.Tiles.TournamentRank",
                {tournamentsService->GetRankText(tournamentsService->GetCurrentRank(tournament.TournamentId),
                                                 shared::TournamentExtensions::GetMaxRewardPlace(tournament.Definition),
                                                 shared::TournamentExtensions::HasAnyProgress(*tournament.Progress))});
}

void HomeScreenTileGenericOffer::OnFirstFrame() {
  TileButton->Clicked.Subscribe(*this, [this] {
    uiSystem->Open(uiCatalog->ShopScreen, interfaces::UiCanvasList::Screens,
                   interfaces::ShopScreenUiData{{}, Referrer});
  });
}

void HomeScreenTileGenericOffer::Init(const shared::RunningOfferPack& offerPack) {
  if (offerPack.EndTime) OfferEndTime->SetEndTime(*offerPack.EndTime, "Generic.EndsIn");
}

}  // namespace meta_ui
