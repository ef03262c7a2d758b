#include "match/matchmaking/matchmaking_popup.h"

#include "engine/motion/node_tweens.h"
#include "match/gameplay/match_messages.h"
#include "shared/domains/leagues.h"
#include "shell/texts/loca_keys.h"

namespace match {

using shared::LeagueIds;
using shared::TicketDataConstants;
using shared::TicketDataHelper;

namespace {

constexpr float JumpHeight = 16;
constexpr float JumpTime = 0.35f;

}  // namespace

void MatchmakingPopupPlayerSlotView::ShowPlayer(const shared::PublicProfile& profile, bool instant) {
  if (!instant && FoundClips) FoundClips->Play("Found");
  ShowFound(true);
  if (AvatarWidget) AvatarWidget->SetAvatar(profile.Avatar, profile.Level, profile.Region);
  if (PlayerNameText) PlayerNameText->SetText(profile.PlayerName);
  if (!DivisionIconImage) return;
  DivisionIconImage->SetItem(
      meta_ui::IconHelper::GetDivisionIcon(LeagueIds::Permanent, profile.GetDivision(LeagueIds::Permanent)));
}

void MatchmakingPopupPlayerSlotView::ShowFound(bool isFound) {
  PlayerNotFoundContainer->SetActive(!isFound);
  if (PlayerFoundContainer) PlayerFoundContainer->SetActive(isFound);
}

void MatchmakingTipsWidget::OnOpened() {
  const std::string key = matchmakingTipsService ? matchmakingTipsService->GetNextTipKey() : "";
  GetNode().SetActive(!key.empty());
  l10n->SetText(TipsText.Get(), key);
}

void MatchmakingPopupPresenter::OnLoaded() {
  CancelButton->Clicked.Subscribe(*this, [this] { OnCancelButton(); });
}

void MatchmakingPopupPresenter::OnBeforeOpen() {
  messageBus->Subscribe<MatchmakingMessages::MatchAssignedToTicket>(WhileOpen(), [this](const auto&) {
    ShowMatchFound();
    engine::Node& status = SearchStatusText->GetNode();
    engine::JumpTo(status, status.GetLocalPosition(), JumpHeight, 1, JumpTime);
  });
  messageBus->Subscribe<MatchmakingMessages::MatchDataLoaded>(WhileOpen(), [this](const auto&) {
    ShowMatchFound();
    audioService->PlaySfx(audioCatalog->MatchFound);
  });
  messageBus->Subscribe<CoreGameMessages::GameStarted>(WhileOpen(), [this](const auto&) { Close(); });
}

void MatchmakingPopupPresenter::OnSetUiData() {
  const auto& options = UiData->TicketData.Data;
  CancelButton->GetNode().SetActive(UiData->CancelPossible);
  SearchIndicator->SetActive(true);
  l10n->SetText(TableNameText.Get(), tableNames.GetKey(UiData->TicketData));
  l10n->SetText(RulesetText.Get(), shell::LocaKeyHelper::GetRuleSetNameKey(TicketDataHelper::GetTicketDataString(
                                       options, TicketDataConstants::RulesetKey, "")));
  const bool isFirstMatch = TicketDataHelper::GetTicketDataString(options, TicketDataConstants::StartedFromKey, "") ==
                            shared::StartedFromValue::Ftue;
  l10n->SetText(SearchStatusText.Get(), isFirstMatch ? "MatchmakingPopup.Ftue" : "MatchmakingPopup.Searching");
  const auto* profile = playerProfileService->MyPublicProfile();
  if (OwnPlayerSlot && profile) OwnPlayerSlot->ShowPlayer(*profile, true);
  ShowFreeSlots(TicketDataHelper::GetTicketDataInt(options, TicketDataConstants::NumberOfPlayersKey, 3) - 1);
}

void MatchmakingPopupPresenter::ShowFreeSlots(int players) {
  std::vector<MatchmakingPopupPlayerSlotView*> slots{RightPlayerSlot.Get(), LeftPlayerSlot.Get()};
  slots.insert(slots.end(), FurtherPlayerSlot.begin(), FurtherPlayerSlot.end());
  for (auto* slot : slots) {
    if (!slot) continue;
    slot->GetNode().SetActive(players-- > 0);
    slot->ShowPlayerNotFound();
  }
}

void MatchmakingPopupPresenter::ShowMatchFound() {
  CancelButton->GetNode().SetActive(false);
  l10n->SetText(SearchStatusText.Get(), "MatchmakingPopup.MatchFound");
}

void MatchmakingPopupPresenter::OnCancelButton() {
  l10n->SetText(SearchStatusText.Get(), "MatchmakingPopup.MatchCanceled");
  CancelButton->GetNode().SetActive(false);
  messageBus->Publish(MatchmakingMessages::CancelMatchmaking{});
}

bool MatchmakingPopupPresenter::BackButtonPressed() {
  if (CancelButton->GetNode().IsActiveInHierarchy() && CancelButton->IsInteractable()) OnCancelButton();
  return true;
}

}  // namespace match
