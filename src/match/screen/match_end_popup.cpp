#include "match/screen/match_end_popup.h"

#include "interfaces/flying_rewards.h"
#include "interfaces/ui_canvas_list.h"
#include "shared/design/item_list.h"
#include "shared/design/level_up_helper.h"
#include "shell/texts/text_format.h"

namespace match {
namespace {

using shared::ItemConstants;

// How far the level moves down when there is no league below it.
constexpr engine::Vec2 RoomOfLeague{0, 112};
// In seconds.
constexpr double Pause = 0.2;
constexpr double FlightStep = 0.5;
constexpr double LastFlight = 2.5;
// Hasty taps must not press the button that appears.
constexpr double HastyTaps = 1;
// Nor may a tap that was already on its way when the buttons appeared.
constexpr double TimeToReact = 0.4;

bool Flies(const shared::Item& item) {
  return item.Amount >= 1 && (item.Id == ItemConstants::HC || item.Id == ItemConstants::SC ||
                              item.Id == ItemConstants::VipPoint || ItemConstants::IsStickerPackId(item.Id));
}

}  // namespace

void MatchEndPopupXpInfoView::Init(const XpInfo& before, const XpInfo& after, int gained) {
  filling.Stop();
  xpInfoBefore = before;
  xpInfoAfter = after;
  AdditionalXpText->InitWithIcon(gained, "+{0}", ItemConstants::XP, true);
  AdditionalXpText->GetNode().SetActive(false);
  ShowLevel(before.Level);
  ShowXp(before.Xp, playerProfileService->GetXpToNextLevel(before.Level));
}

void MatchEndPopupXpInfoView::ShowXp(int xp, int needed) {
  Progressbar->InitTextTemplate(xp, needed, "{0}/{1}");
}

void MatchEndPopupXpInfoView::ShowLevel(int level) {
  l10n->SetText(PlayerLevelText.Get(), "MatchEndPopup.Level", {shell::GetFormattedNumber(level)});
  LevelUpIndicator->SetActive(level != xpInfoBefore.Level);
  LevelShown.Raise(level);
}

float MatchEndPopupXpInfoView::Play() {
  const float seconds = static_cast<float>(xpInfoAfter.Level - xpInfoBefore.Level + 1) * SecondsPerLevel;
  AdditionalXpText->GetNode().SetActive(true);
  AdditionalXpText->Animate(0, seconds);
  filling = FillLevels();
  return seconds;
}

base::Routine MatchEndPopupXpInfoView::FillLevels() {
  for (int level = xpInfoBefore.Level; level <= xpInfoAfter.Level; ++level) {
    const int needed = playerProfileService->GetXpToNextLevel(level);
    const int start = level == xpInfoBefore.Level ? xpInfoBefore.Xp : 0;
    ShowLevel(level);
    const int end = level == xpInfoAfter.Level ? xpInfoAfter.Xp : needed;
    for (float share = 0; share < 1; share += GetStage().GetClock().UnscaledDeltaTime() / SecondsPerLevel) {
      ShowXp(start + static_cast<int>(static_cast<float>(end - start) * share), needed);
      co_await base::NextFrame();
    }
    ShowXp(end, needed);
  }
  AdditionalXpText->GetNode().SetActive(false);
}

void MatchEndPopupXpInfoView::Complete() {
  filling.Stop();
  ShowLevel(xpInfoAfter.Level);
  ShowXp(xpInfoAfter.Xp, playerProfileService->GetXpToNextLevel(xpInfoAfter.Level));
  AdditionalXpText->GetNode().SetActive(false);
}

void MatchEndPopupPresenter::OnLoaded() {
  ToLobbyButton->Clicked.Subscribe(*this, [this] { OnToLobbyButton(); });
  ContinueFullScreenButton->Clicked.Subscribe(*this, [this] { OnToLobbyButton(); });
  RematchButton->Clicked.Subscribe(*this, [this] { UiData->PressedRematchAction(); });
  SkipCountingButton->Clicked.Subscribe(*this, [this] {
    // It stays in front, so that further taps press nothing behind it.
    SkipCountingButton->SetInteractable(false);
    counting.Stop();
    counting = CompleteCounting();
  });
  MatchEndPopupXpInfoView->LevelShown.Subscribe(*this, [this](int level) { OwnPlayerResultWidget->SetLevel(level); });
  xpPlace = MatchEndPopupXpInfoView->GetNode().GetAnchoredPosition();
  Animator->On("IntroStart", *this, [this] { ShowIntro(); });
  Animator->On("CountUp", *this, [this] { counting = CountUp(); });
  Animator->On("SequenceDone", *this, [this] { CompleteSequence(); });
}

void MatchEndPopupPresenter::OnSetUiData() {
  counting.Stop();
  SetInteractable(true);
  SkipCountingButton->GetNode().SetActive(false);
  ButtonsContainer->SetActive(false);
  ButtonsFullScreenContainer->SetActive(false);
  ShowPlayers();
  ItemListWidget->FillList(UiData->Rewards);
  toCollect = ItemListWidget->ListItems();
  std::erase_if(toCollect, [](const meta_ui::ItemBoxWidget* box) { return !Flies(box->GetItem()); });
  ShowButtons();
  Animator->SetTrigger("Start");
}

void MatchEndPopupPresenter::ShowPlayers() {
  const shared::Match& match = UiData->MatchModel->Match;
  std::size_t shown = 0;
  for (std::size_t seat = 0; seat < match.PlayerOrder.size(); ++seat) {
    const std::string& userId = match.PlayerOrder[seat];
    const bool hasPlace = seat < match.GameStatus.Places.size();
    const bool hasWon = hasPlace && match.GameStatus.Places[seat] == 0;
    const shared::PublicProfile profile = profiles.Get(*UiData->MatchModel, static_cast<int>(seat));
    if (userId == UiData->MyUserId) {
      OwnPlayerResultWidget->Init(userId, profile, hasWon, hasPlace && !hasWon);
    } else if (shown < OpponentResultWidget.size()) {
      OpponentResultWidget[shown].GetNode().SetActive(true);
      OpponentResultWidget[shown++].Init(userId, profile, hasWon);
    }
  }
  for (; shown < OpponentResultWidget.size(); ++shown) OpponentResultWidget[shown].GetNode().SetActive(false);
  l10n->SetText(LooserBadge.Get(), HasSecondPrize() ? "MatchEndPopup.SecondPlace" : "MatchEndPopup.Lost");
}

void MatchEndPopupPresenter::ShowButtons() {
  const bool mayPlayAgain = shared::TicketDataHelper::MayPlayAgain(UiData->MatchModel->Ticket.TicketData.Data);
  ToLobbyButton->GetNode().SetActive(mayPlayAgain);
  RematchButton->GetNode().SetActive(mayPlayAgain);
  ContinueFullScreenButton->GetNode().SetActive(!mayPlayAgain);
}

int MatchEndPopupPresenter::GetReward(const std::string& itemId) const {
  return shared::ItemListExtensions::GetAmount(UiData->Rewards, itemId);
}

bool MatchEndPopupPresenter::HasWon() const {
  const shared::Match& match = UiData->MatchModel->Match;
  const int seat = match.GetPlayerIndex(UiData->MyUserId);
  return seat >= 0 && static_cast<std::size_t>(seat) < match.GameStatus.Places.size() &&
         match.GameStatus.Places[static_cast<std::size_t>(seat)] == 0;
}

// With only two players, the second has simply lost.
bool MatchEndPopupPresenter::HasSecondPrize() const {
  const shared::Match& match = UiData->MatchModel->Match;
  const auto& places = match.GameStatus.Places;
  const auto seat = static_cast<std::size_t>(match.GetPlayerIndex(UiData->MyUserId));
  if (seat >= places.size() || places.size() <= 2 || GetReward(ItemConstants::SC) == 0) return false;
  return std::ranges::count_if(places, [&](int place) { return place < places[seat]; }) == 1;
}

void MatchEndPopupPresenter::ShowIntro() {
  const int gained = GetReward(ItemConstants::XP);
  std::vector<int> xpToNextLevel;
  for (const auto& level : *configService->Values().Levels) xpToNextLevel.push_back(level.XpToNextLevel);
  const auto& before = UiData->XpInfoBefore;
  const auto after = shared::LevelUpHelper::GetLevelUpResult(before.Level - 1, before.Xp, gained, xpToNextLevel);
  MatchEndPopupXpInfoView->Init(before, {after.NewLevel, after.NewPoints}, gained);
  ShowLeague();
  audioService->PlaySfx(HasWon() ? audioCatalog->GameWon : audioCatalog->GameLost);
}

void MatchEndPopupPresenter::ShowLeague() {
  const auto& before = UiData->LeagueInfoBefore;
  const auto league = before && before->LeagueUnlocked ? leaguesService->GetLeague(before->LeagueId) : nullptr;
  const auto* profile = playerProfileService->MyPublicProfile();
  const bool hasLeague = league && profile && profile->Level >= league->LeagueDefinition.MinLevel;
  MatchEndPopupLeagueInfoView->GetNode().SetActive(hasLeague);
  // Without a league, the level moves to the middle of the free space.
  MatchEndPopupXpInfoView->GetNode().SetAnchoredPosition(xpPlace - (hasLeague ? engine::Vec2{} : RoomOfLeague));
  if (!hasLeague) return;
  const int added = GetReward(ItemConstants::LeaguePoint);
  auto shownBefore = *before;
  const auto after = GetLeagueInfoAfter(shownBefore, *league, UiData->MyUserId, added);
  MatchEndPopupLeagueInfoView->Init(shownBefore, after, added);
}

base::Routine MatchEndPopupPresenter::CountUp() {
  SkipCountingButton->GetNode().SetActive(true);
  SkipCountingButton->SetInteractable(true);
  co_await base::RealSeconds(MatchEndPopupXpInfoView->Play() + Pause);
  if (GetReward(ItemConstants::LeaguePoint) != 0) {
    MatchEndPopupLeagueInfoView->Play();
    co_await base::RealSeconds(MatchEndPopupLeagueInfoView::PlayTime + Pause);
  }
  const bool hasFlights = !toCollect.empty();
  while (!toCollect.empty()) {
    FlyNextReward();
    co_await base::RealSeconds(FlightStep);
  }
  if (hasFlights) co_await base::RealSeconds(LastFlight);
  Animator->SetTrigger("WinningsCollected");
}

base::Routine MatchEndPopupPresenter::CompleteCounting() {
  MatchEndPopupXpInfoView->Complete();
  MatchEndPopupLeagueInfoView->Complete();
  while (!toCollect.empty()) FlyNextReward();
  co_await base::RealSeconds(HastyTaps);
  Animator->SetTrigger("WinningsCollected");
}

void MatchEndPopupPresenter::FlyNextReward() {
  using interfaces::FlyingRewardsStyle;
  const meta_ui::ItemBoxWidget& box = *toCollect.front();
  toCollect.erase(toCollect.begin());
  const auto style = ItemConstants::IsStickerPackId(box.GetItem().Id) ? FlyingRewardsStyle::SingleBigWithoutText
                                                                      : FlyingRewardsStyle::MultipleFew;
  messageBus->Publish(
      interfaces::FlyingRewardsMessages::ShowDefaultOnTargets{{}, box.GetItem(), engine::Handle{box.GetNode()}, style});
}

void MatchEndPopupPresenter::CompleteSequence() {
  counting.Stop();
  SkipCountingButton->SetInteractable(false);
  const auto showButtons = [this, popup = engine::Handle{*this}] {
    if (popup) counting = OfferButtons();
  };
  playerProfileService->CheckPendingLevelUps(
      [this, popup = engine::Handle{*this}, showButtons] {
        if (popup) {
          playerProfileService->CheckPendingVipRankUps(showButtons, true, interfaces::UiCanvasList::Screens);
        }
      },
      true, interfaces::UiCanvasList::Screens);
}

base::Routine MatchEndPopupPresenter::OfferButtons() {
  ButtonsFullScreenContainer->SetActive(true);
  ButtonsContainer->SetActive(true);
  co_await base::RealSeconds(TimeToReact);
  SkipCountingButton->GetNode().SetActive(false);
}

void MatchEndPopupPresenter::OnToLobbyButton() {
  SetInteractable(false);
  UiData->PressedBackToLobbyAction();
}

bool MatchEndPopupPresenter::BackButtonPressed() {
  const bool isCovered = SkipCountingButton->GetNode().IsActive();
  if (!isCovered && ToLobbyButton->IsActiveAndInteractable()) OnToLobbyButton();
  return true;
}

}  // namespace match
