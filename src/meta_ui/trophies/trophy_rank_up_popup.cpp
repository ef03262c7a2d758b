#include "meta_ui/trophies/trophy_rank_up_popup.h"

#include "shell/texts/loca_keys.h"

namespace meta_ui {

void TournamentTrophyRankUpPopupPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
}

void TournamentTrophyRankUpPopupPresenter::OnSetUiData() {
  const std::string& trophyId = UiData->PendingVipRankUp.TrophyId;
  ContainerWithInfo->SetActive(UiData->ShowInfoText);
  ContainerWithoutInfo->SetActive(!UiData->ShowInfoText);
  const auto* progress = trophyCollectionService->GetMyTrophyProgress(trophyId);
  const bool isFirst = !progress || progress->TrophyLevel.Level <= TrophyWidget::FirstLevelWon;
  HeaderText->SetKey(isFirst ? "TournamentTrophyRankUpPopup.Header.Unlock"
                             : "TournamentTrophyRankUpPopup.Header.RankUp");
  if (const auto* definition = trophyCollectionService->GetTrophyDefinition(trophyId))
    for (TrophyWidget* widget : TrophyWidgets) widget->Init(*definition, progress);
  l10n->SetText(InfoText.Get(), "TournamentTrophyRankUpPopup.Info",
                {l10n->GetText(shell::LocaKeyHelper::GetTrophyName(trophyId))});
  TapToCloseInfo->SetActive(false);
  base::CallAfter(WhileOpen(), 2, [this] { TapToCloseInfo->SetActive(true); }).Forget();
  audioService->PlaySfx(audioCatalog->Promotion);
  Celebration->SetTrigger("Start");
}

}  // namespace meta_ui
