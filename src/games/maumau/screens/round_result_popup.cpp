#include "games/maumau/screens/round_result_popup.h"

#include <algorithm>

#include "interfaces/timers.h"

namespace maumau {
namespace {

constexpr engine::Color Loss{0xB8, 0x39, 0x2A, 255};

}  // namespace

void MauMauPlayerResultWidget::SetCardAmount(int amount) {
  CardAmount->SetActive(amount > 0);
  TextCardAmount->SetText(std::to_string(amount));
}

void MauMauPlayerResultWidget::SetHighlights(bool isRoundWinner, bool isGameLeader, bool isGameWinner) {
  GameLeader->SetActive(isGameLeader);
  isRoundWinner ? RoundWinner->Show() : RoundWinner->Hide();
  isGameWinner ? GameWinner->Show() : GameWinner->Hide();
}

void ScoreListWidget::InitBlank(int numberOfPlayers, int roundIndex) {
  for (std::size_t place = 0; place < PlayerContainer.size(); ++place) {
    PlayerContainer[place].SetActive(place < static_cast<std::size_t>(numberOfPlayers));
    RoundScoreText[place].SetText("");
  }
  for (engine::Node* icon : LeaderIcon) icon->SetActive(false);
  if (TextRoundNumber) TextRoundNumber->SetText(std::to_string(roundIndex + 1));
  if (BackgroundOdd) BackgroundOdd->SetActive(roundIndex % 2 == 0);
}

void ScoreListWidget::FillValues(const std::vector<int>& placements, const std::vector<int>& scores) {
  const bool isAnybodyBehind = std::any_of(placements.begin(), placements.end(), [](int place) { return place > 0; });
  for (std::size_t place = 0; place < scores.size(); ++place) {
    RoundScoreText[place].SetText(ToText(scores[place]));
    // The sum stands on dark ground, without crowns.
    if (place >= LeaderIcon.size()) continue;
    LeaderIcon[place].SetActive(isAnybodyBehind && placements[place] == 0);
    if (scores[place] < 0) RoundScoreText[place].SetColor(Loss);
  }
}

std::string ScoreListWidget::ToText(int score) {
  return score < 0 ? "–" + std::to_string(-score) : std::to_string(score);
}

void RoundResultPopupPresenter::OnLoaded() {
  ContinueButton->Clicked.Subscribe(*this, [this] { OnContinueButton(); });
}

void RoundResultPopupPresenter::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::TickMessages::EverySecond>(WhileOpen(),
                                                               [this](const auto&) { RefreshContinueButton(); });
}

bool RoundResultPopupPresenter::IsDuringGameplay() const {
  return UiData->ClientDataModel->Phase < SimMauMauPhase::RoundOver;
}

int RoundResultPopupPresenter::CountCompletedRounds() const {
  return UiData->ClientDataModel->RoundIndex + (IsDuringGameplay() ? 0 : 1);
}

std::size_t RoundResultPopupPresenter::SeatAt(std::size_t place) const {
  const MauMauClientDataModel& model = *UiData->ClientDataModel;
  return (place + static_cast<std::size_t>(model.LocalPlayerIndex)) % static_cast<std::size_t>(model.NumberOfPlayers);
}

std::vector<int> RoundResultPopupPresenter::FromLocalPlayer(const std::vector<int>& bySeat) const {
  std::vector<int> sorted;
  for (std::size_t place = 0; place < bySeat.size(); ++place) sorted.push_back(bySeat[SeatAt(place)]);
  return sorted;
}

void RoundResultPopupPresenter::OnSetUiData() {
  const MauMauClientDataModel& model = *UiData->ClientDataModel;
  hasContinued = false;
  closingTime.reset();
  if (UiData->TimeToClose) closingTime = serverClock->UtcServer() + *UiData->TimeToClose;
  l10n->SetText(HeaderText.Get(), "CoreGame.RoundResultPopup.Header",
                {std::to_string(model.RoundIndex + 1), std::to_string(model.NumberOfRounds)});
  WinnerText->SetText("");
  ShowPlayers();
  ShowRounds();
  ContinueButton->SetInteractable(!Score().IsGameOver);
  RefreshContinueButton();
  if (IsDuringGameplay()) return;
  const bool hasWon = Score().RoundPlacement.at(static_cast<std::size_t>(model.LocalPlayerIndex)) == 0;
  audioService->PlaySfx(hasWon ? audioCatalog->RoundWon : audioCatalog->RoundLost);
  if (Score().IsGameOver) base::CallAfter(WhileOpen(), WinnerDelay, [this] { ShowGameResult(); }).Forget();
}

void RoundResultPopupPresenter::ShowPlayers() {
  const MauMauClientDataModel& model = *UiData->ClientDataModel;
  const auto& profiles = UiData->MatchModel->PublicProfiles;
  for (std::size_t place = 0; place < PlayerResultWidget.size(); ++place) {
    const bool isTaken = place < static_cast<std::size_t>(model.NumberOfPlayers);
    MauMauPlayerResultWidget& widget = PlayerResultWidget[place];
    widget.GetNode().SetActive(isTaken);
    if (!isTaken) continue;
    const std::size_t seat = SeatAt(place);
    const auto profile = profiles.find(model.PlayerOrder.at(seat));
    widget.Init(model.PlayerOrder[seat], profile == profiles.end() ? shared::PublicProfile{} : profile->second, false);
    widget.SetCardAmount(IsDuringGameplay() ? 0 : model.CurrentRound().NumCardsOnPlayerHands.at(seat));
    widget.SetHighlights(!IsDuringGameplay() && Score().RoundPlacement.at(seat) == 0,
                         CountCompletedRounds() > 0 && Score().GamePlaces.at(seat) == 0, false);
  }
}

void RoundResultPopupPresenter::ShowRounds() {
  const MauMauClientDataModel& model = *UiData->ClientDataModel;
  RoundResultListRowContainer->DestroyChildren();
  for (int index = 0; index < model.NumberOfRounds; ++index) {
    auto& row = *viewLoader->Build("maumau/table/ScoreRow", *RoundResultListRowContainer).Get<ScoreListWidget>();
    row.InitBlank(model.NumberOfPlayers, index);
    if (index >= CountCompletedRounds()) continue;
    const MauMauCoreGameScoreInfo& score = model.Round.at(static_cast<std::size_t>(index)).ScoreInfo;
    row.FillValues(FromLocalPlayer(score.RoundPlacement), FromLocalPlayer(score.RoundScores));
  }
  TotalResultRow->InitBlank(model.NumberOfPlayers, -1);
  TotalResultRow->FillValues(FromLocalPlayer(Score().GamePlaces), FromLocalPlayer(Score().GameScores));
}

void RoundResultPopupPresenter::ShowGameResult() {
  const MauMauClientDataModel& model = *UiData->ClientDataModel;
  ContinueButton->SetInteractable(true);
  for (std::size_t place = 0; place < static_cast<std::size_t>(model.NumberOfPlayers); ++place) {
    const std::size_t seat = SeatAt(place);
    const bool hasWon = Score().GamePlaces.at(seat) == 0;
    PlayerResultWidget[place].SetCardAmount(0);
    PlayerResultWidget[place].SetHighlights(false, hasWon, hasWon);
    if (!hasWon) continue;
    const auto profile = UiData->MatchModel->PublicProfiles.find(model.PlayerOrder.at(seat));
    if (profile == UiData->MatchModel->PublicProfiles.end()) continue;
    l10n->SetText(WinnerText.Get(), "CoreGame.RoundResultPopup.Winner", {profile->second.PlayerName});
  }
  const bool hasWon = Score().GamePlaces.at(static_cast<std::size_t>(model.LocalPlayerIndex)) == 0;
  audioService->PlaySfx(hasWon ? audioCatalog->GameWon : audioCatalog->GameLost);
}

void RoundResultPopupPresenter::RefreshContinueButton() {
  if (hasContinued) return;
  if (IsDuringGameplay()) {
    ContinueButton->SetLabel("Generic.Close");
  } else {
    ContinueButton->SetLabelPlain(countDown.GetText(closingTime));
  }
}

void RoundResultPopupPresenter::OnContinueButton() {
  if (!UiData->PressedContinueAction) return Close();
  ContinueButton->SetInteractable(false);
  ContinueButton->SetLabel("Generic.WaitingForPlayers");
  Continue();
}

void RoundResultPopupPresenter::Continue() {
  if (std::exchange(hasContinued, true) || !UiData->PressedContinueAction) return;
  UiData->PressedContinueAction();
}

// Scores that the player has opened himself are his to close.
bool RoundResultPopupPresenter::BackButtonPressed() {
  if (!UiData->PressedContinueAction) Close();
  return true;
}

}  // namespace maumau
