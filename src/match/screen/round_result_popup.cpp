#include "match/screen/round_result_popup.h"

#include <algorithm>
#include <fmt/ranges.h>

namespace match {
namespace {

constexpr engine::Color Loss{0xB8, 0x39, 0x2A, 255};

std::string ToText(int score) {
  return score < 0 ? "–" + std::to_string(-score) : std::to_string(score);
}

}  // namespace

void ScoredPlayerWidget::SetCardAmount(int amount) {
  CardAmount->SetActive(amount > 0);
  TextCardAmount->SetText(std::to_string(amount));
}

void ScoredPlayerWidget::SetHighlights(bool isRoundWinner, bool isGameLeader, bool isGameWinner) {
  GameLeader->SetActive(isGameLeader);
  isRoundWinner ? RoundWinner->Show() : RoundWinner->Hide();
  isGameWinner ? GameWinner->Show() : GameWinner->Hide();
}

void ScoredPlayerWidget::SetRank(int rank) {
  for (std::size_t index = 0; index < MedalOfRank.size(); ++index)
    MedalOfRank[index].SetActive(static_cast<int>(index) + 1 == rank);
  rank > 0 ? Medal->Show() : Medal->Hide();
}

void ScoredPlayerWidget::SetScore(int score) {
  if (!ScoreText) return;
  ScoreText->SetText(ToText(score));
  if (score < 0) ScoreText->SetColor(Loss);
}

void RoundScoresWidget::InitBlank(int numberOfPlayers, int roundIndex) {
  for (std::size_t place = 0; place < PlayerContainer.size(); ++place) {
    PlayerContainer[place].SetActive(place < static_cast<std::size_t>(numberOfPlayers));
    RoundScoreText[place].SetText("");
  }
  for (engine::Node* icon : LeaderIcon) icon->SetActive(false);
  for (engine::Node* icon : HandRummyIcon) icon->SetActive(false);
  if (TextRoundNumber) TextRoundNumber->SetText(std::to_string(roundIndex + 1));
  if (BackgroundOdd) BackgroundOdd->SetActive(roundIndex % 2 == 0);
}

void RoundScoresWidget::FillValues(const std::vector<int>& placements, const std::vector<int>& scores,
                                   bool isHandRummy) {
  const bool isAnybodyBehind = std::any_of(placements.begin(), placements.end(), [](int place) { return place > 0; });
  for (std::size_t place = 0; place < std::min(scores.size(), RoundScoreText.size()); ++place) {
    RoundScoreText[place].SetText(ToText(scores[place]));
    // The total has no crowns, and a background too dark for the colour of losses.
    if (place >= LeaderIcon.size()) continue;
    const bool isBest = isAnybodyBehind && placements.at(place) == 0;
    LeaderIcon[place].SetActive(isBest);
    HandRummyIcon[place].SetActive(isBest && isHandRummy);
    if (scores[place] < 0) RoundScoreText[place].SetColor(Loss);
  }
}

void RoundScoresPopupPresenter::OnLoaded() {
  ContinueButton->Clicked.Subscribe(*this, [this] { OnContinueButton(); });
}

std::size_t RoundScoresPopupPresenter::SeatAt(std::size_t place) const {
  return (place + static_cast<std::size_t>(UiData->LocalPlayerIndex)) % static_cast<std::size_t>(NumberOfPlayers());
}

std::vector<int> RoundScoresPopupPresenter::FromLocalPlayer(const std::vector<int>& bySeat) const {
  std::vector<int> sorted;
  for (std::size_t place = 0; place < bySeat.size(); ++place) sorted.push_back(bySeat.at(SeatAt(place)));
  return sorted;
}

void RoundScoresPopupPresenter::OnSetUiData() {
  hasContinued = false;
  ShowHeader();
  WinnerText->SetText("");
  ShowPlayers();
  if (TotalResultRow) ShowRounds();
  const bool isDecidedNow = UiData->IsGameOver && !IsDuringGameplay();
  if (isDecidedNow) ShowWinner();
  ContinueButton->SetInteractable(!isDecidedNow);
  if (IsDuringGameplay()) return ContinueButton->SetLabel("Generic.Close");
  countDown.Start(WhileOpen(), *ContinueButton, UiData->TimeToClose);
  if (UiData->Rounds.empty()) return;
  const bool hasWon = UiData->Rounds.back().Placement.at(static_cast<std::size_t>(UiData->LocalPlayerIndex)) == 0;
  audioService->PlaySfx(hasWon ? audioCatalog->RoundWon : audioCatalog->RoundLost);
  if (isDecidedNow) base::CallAfter(WhileOpen(), UiData->WinnerDelay, [this] { ShowGameResult(); }).Forget();
}

void RoundScoresPopupPresenter::ShowHeader() {
  if (UiData->NumberOfRounds == 1) return l10n->SetText(HeaderText.Get(), "CoreGame.RoundResultPopup.Result");
  l10n->SetText(HeaderText.Get(), "CoreGame.RoundResultPopup.Header",
                {std::to_string(UiData->RoundIndex + 1), std::to_string(UiData->NumberOfRounds)});
}

void RoundScoresPopupPresenter::ShowPlayers() {
  for (std::size_t place = 0; place < PlayerResultWidget.size(); ++place) {
    const bool isTaken = place < static_cast<std::size_t>(NumberOfPlayers());
    ScoredPlayerWidget& widget = PlayerResultWidget[place];
    widget.GetNode().SetActive(isTaken);
    if (!isTaken) continue;
    const std::size_t seat = SeatAt(place);
    widget.Init(UiData->MatchModel->Match.PlayerOrder[seat], profiles.Get(*UiData->MatchModel, static_cast<int>(seat)),
                false);
    widget.SetCardAmount(IsDuringGameplay() || UiData->CardAmounts.empty() ? 0 : UiData->CardAmounts.at(seat));
    const bool hasScores = !UiData->Rounds.empty();
    widget.SetHighlights(!IsDuringGameplay() && hasScores && UiData->Rounds.back().Placement.at(seat) == 0,
                         hasScores && UiData->GamePlaces.at(seat) == 0, false);
    widget.SetRank(0);
    widget.SetScore(UiData->GameScores.at(seat));
  }
}

void RoundScoresPopupPresenter::ShowRounds() {
  RoundResultListRowContainer->DestroyChildren();
  for (int index = 0; index < UiData->NumberOfRounds; ++index) {
    auto& row = *viewLoader->Build("match/ScoreRow", *RoundResultListRowContainer).Get<RoundScoresWidget>();
    row.InitBlank(NumberOfPlayers(), index);
    if (index >= static_cast<int>(UiData->Rounds.size())) continue;
    const RoundResultPopupUiData::Round& round = UiData->Rounds[static_cast<std::size_t>(index)];
    row.FillValues(FromLocalPlayer(round.Placement), FromLocalPlayer(round.Scores), round.IsHandRummy);
  }
  TotalResultRow->InitBlank(NumberOfPlayers(), -1);
  TotalResultRow->FillValues(FromLocalPlayer(UiData->GamePlaces), FromLocalPlayer(UiData->GameScores), false);
}

void RoundScoresPopupPresenter::ShowWinner() {
  if (UiData->GamePlaces.at(static_cast<std::size_t>(UiData->LocalPlayerIndex)) == 0)
    return l10n->SetText(WinnerText.Get(), "CoreGame.RoundResultPopup.OwnVictory");
  std::vector<std::string> winners;
  for (int seat = 0; seat < NumberOfPlayers(); ++seat) {
    if (UiData->GamePlaces.at(static_cast<std::size_t>(seat)) == 0)
      winners.push_back(profiles.Get(*UiData->MatchModel, seat).PlayerName);
  }
  l10n->SetText(WinnerText.Get(), "CoreGame.RoundResultPopup.Winner", {fmt::format("{}", fmt::join(winners, " & "))},
                static_cast<int>(winners.size()));
}

void RoundScoresPopupPresenter::ShowGameResult() {
  ContinueButton->SetInteractable(true);
  for (std::size_t place = 0; place < static_cast<std::size_t>(NumberOfPlayers()); ++place) {
    const std::size_t seat = SeatAt(place);
    const int rank = UiData->GamePlaces.at(seat) + 1;
    const bool hasWon = rank == 1;
    PlayerResultWidget[place].SetCardAmount(0);
    PlayerResultWidget[place].SetHighlights(false, hasWon, hasWon && !UiData->HasMedals);
    if (UiData->HasMedals) PlayerResultWidget[place].SetRank(rank);
  }
  const bool hasWon = UiData->GamePlaces.at(static_cast<std::size_t>(UiData->LocalPlayerIndex)) == 0;
  audioService->PlaySfx(hasWon ? audioCatalog->GameWon : audioCatalog->GameLost);
}

void RoundScoresPopupPresenter::OnContinueButton() {
  if (IsDuringGameplay()) return Close();
  countDown.Stop();
  ContinueButton->SetInteractable(false);
  ContinueButton->SetLabel("Generic.WaitingForPlayers");
  Continue();
}

void RoundScoresPopupPresenter::Continue() {
  if (IsDuringGameplay() || std::exchange(hasContinued, true)) return;
  UiData->PressedContinueAction();
}

// The back key doesn't close the result of a round: a slip of the thumb would hide it.
bool RoundScoresPopupPresenter::BackButtonPressed() {
  if (IsDuringGameplay()) Close();
  return true;
}

}  // namespace match
