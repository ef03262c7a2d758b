#include "games/skat/screens/score_panels.h"

#include <numeric>

#include "interfaces/ui_canvas_list.h"
#include "rules/skat/accounting.h"
#include "shared/design/item_list.h"
#include "shell/texts/text_format.h"

namespace skat {
namespace {

using shared::ItemListExtensions;

bool IsCardPlayOver(SimSkatPhase phase) {
  return phase == SimSkatPhase::RoundOver || phase == SimSkatPhase::GameOver;
}

}  // namespace

void ScorePanelPresenter::OnLoaded() {
  OpenDetailsButton->Clicked.Subscribe(*this, [this] { OnOpenDetailsButton(); });
}

void ScorePanelPresenter::OnBeforeOpen() {
  localModel = nullptr;
  matchModel = nullptr;
  messageBus->Subscribe<match::CoreGameMessages::GameDataLoaded>(WhileOpen(), [this](const auto& message) {
    isSwitchedOff = false;
    OnGameDataLoaded(*message.MatchModel);
  });
  messageBus->Subscribe<SkatCoreGameMessages::RoundStarted>(WhileOpen(), [this](const auto& message) {
    localModel = message.SkatLocalModel;
    matchModel = message.MatchModel;
    if (isSwitchedOff) return;
    OnRoundStarted(*localModel);
    RoundsText->SetText(fmt::format("{}/{}", localModel->CurrentRoundIndex + 1, localModel->NumberOfRounds));
  });
  messageBus->Subscribe<SkatCoreGameMessages::CurrentPlayerChanged>(WhileOpen(), [this](const auto& message) {
    if (!isSwitchedOff) OnCurrentPlayerChanged(*message.SkatLocalModel);
  });
}

void ScorePanelPresenter::SwitchOff() {
  isSwitchedOff = true;
  GetNode().SetActive(false);
}

void ScorePanelPresenter::OnOpenDetailsButton() {
  if (!localModel || !matchModel) return;
  FinalScorePopupUiData data;
  data.SkatLocalModel = localModel;
  data.Ticket = matchModel->Ticket;
  data.PublicProfiles = profiles.GetAll(*matchModel);
  uiSystem->Open(skatUiCatalog->FinalScorePopup, interfaces::UiCanvasList::Popups, std::move(data));
}

void ScoreListWidget::InitGame(const SkatLocalModel& model) {
  Fill(model, [&](std::size_t seat) { return GetScoreText(model.CurrentRound().ScoreInfo.GameScores.at(seat)); });
}

void ScoreListWidget::InitRound(const SkatLocalModel& model, int roundIndex, bool showCentSkat,
                                const shared::SkatTableDefinition& table) {
  const SkatCoreGameRoundInfo& round = model.Round.at(static_cast<std::size_t>(roundIndex));
  Fill(model, [&](std::size_t seat) {
    if (!showCentSkat) return GetScoreText(round.ScoreInfo.RoundScores.at(seat));
    const auto result =
        CentSkatAccountingHelper::GetRoundResult(round.ScoreInfo.RoundScores, table.CentSkat.PointPerItem,
                                                 table.Commission, round.SoloPlayerIndex, static_cast<int>(seat));
    return GetScoreText(table.CentSkat.PointItem, result.TotalCoins);
  });
}

void ScoreListWidget::FillBlank(const SkatLocalModel& model) {
  Fill(model, [](std::size_t) { return std::string{"–"}; });
}

void ScoreListWidget::Fill(const SkatLocalModel& model, const std::function<std::string(std::size_t seat)>& textOf) {
  for (std::size_t place = 0; place < Text.size(); ++place) {
    Text[place].SetText(textOf((place + static_cast<std::size_t>(model.LocalPlayerIndex)) % Text.size()));
  }
}

void SkatCoreGameCentSkatPanelPresenter::OnGameDataLoaded(const match::MatchModel& matchModel) {
  if (!IsCentSkat(matchModel.Ticket)) return SwitchOff();
  const shared::TicketData& ticketData = matchModel.Ticket.TicketData;
  skatTableDefinition = tableGroupProvider->GetSkatTable(ticketData.TableGroupId, ticketData.TableId);
  const std::string& itemId = skatTableDefinition.CentSkat.PointItem;
  pointItem = {itemId, ItemListExtensions::GetAmount(skatTableDefinition.EntryCost, itemId)};
  l10n->SetText(BalanceText.Get(), "CoreGameCentSkatPanel.Balance");
  BalanceValueText->InitWithIcon(GetPlayerBalance(), "{0}", itemId, false);
}

// The stake at this table, and what is left in the inventory.
int SkatCoreGameCentSkatPanelPresenter::GetPlayerBalance() const {
  return pointItem.Amount + ItemListExtensions::GetAmount(inventoryService->Inventory(), pointItem.Id);
}

void SkatCoreGameCentSkatPanelPresenter::OnRoundStarted(const SkatLocalModel& model) {
  const auto result = CentSkatAccountingHelper::GetGameResult(model.Round, skatTableDefinition.CentSkat.PointPerItem,
                                                              pointItem.Amount, GetPlayerBalance(),
                                                              skatTableDefinition.Commission, model.LocalPlayerIndex);
  BalanceValueText->Animate(GetPlayerBalance() + result.RunningCoins, CountTime);
}

void SkatCoreGameCentSkatPanelPresenter::OnCurrentPlayerChanged(const SkatLocalModel& model) {
  const bool isDeclaring = model.Phase >= SimSkatPhase::AnnouncingDiscardSkat &&
                           model.Phase <= SimSkatPhase::AnnouncingMultiplier && model.IsLocalPlayersTurn();
  Show(!isDeclaring && model.Phase < SimSkatPhase::Play);
}

void SkatCoreGamePointsPanelPresenter::OnBeforeOpen() {
  ScorePanelPresenter::OnBeforeOpen();
  // Another player may have taken over a seat.
  messageBus->Subscribe<match::CoreGameMessages::RefreshPlayerStatus>(WhileOpen(), [this](const auto&) {
    if (GetMatchModel()) ShowNames();
  });
}

void SkatCoreGamePointsPanelPresenter::ShowNames() {
  ScoreNameListWidget->Init(*GetMatchModel(), GetLocalModel()->LocalPlayerIndex);
}

void SkatCoreGamePointsPanelPresenter::OnGameDataLoaded(const match::MatchModel& matchModel) {
  if (IsCentSkat(matchModel.Ticket)) SwitchOff();
}

void SkatCoreGamePointsPanelPresenter::OnRoundStarted(const SkatLocalModel& model) {
  ShowNames();
  ScoreListWidget->InitGame(model);
  constexpr float Gap = 14;
  const float room = ScoreNameListWidget->GetNode().GetSize().x - Gap;
  for (std::size_t place = 0; place < NumPlayers; ++place)
    ScoreNameListWidget->SetWidthAt(place, room - ScoreListWidget->GetWidthAt(place));
}

void SkatCoreGamePointsPanelPresenter::OnCurrentPlayerChanged(const SkatLocalModel& model) {
  Show(model.Phase < SimSkatPhase::Play);
}

void SkatCoreGameOwnScorePanelPresenter::OnCurrentPlayerChanged(const SkatLocalModel& model) {
  RefreshScore(model);
  Show(model.Phase >= SimSkatPhase::Play && model.Phase != SimSkatPhase::RoundOver);
}

void SkatCoreGameOwnScorePanelPresenter::RefreshScore(const SkatLocalModel& model) {
  const SkatCoreGameRoundInfo& round = model.CurrentRound();
  const SkatCoreGameScoreInfo& score = round.ScoreInfo;
  const auto seat = static_cast<std::size_t>(model.LocalPlayerIndex);
  const bool isRamsch = model.AnnouncedGameType == SimSkatAnnounceGameTypeAction::Ramsch;
  const bool isSolo = round.SoloPlayerIndex == model.LocalPlayerIndex;
  int points = score.Points.at(seat);
  std::string addition;
  if (!isRamsch && isSolo) {
    const bool isHand = model.AnnouncedHandGame[seat] == SimSkatAnnounceHandGameAction::HandGame;
    if (isHand && !IsCardPlayOver(model.Phase)) {
      addition = " <size=0.6em>" + l10n->GetText("CoreGameOwnScorePanel.PlusSkat") + "</size>";
    } else if (!score.PointsIncludesSkat) {
      points += score.PointsInSkat;
    }
  } else if (!isRamsch) {
    const int all = std::accumulate(score.Points.begin(), score.Points.end(), 0);
    points = all - (round.SoloPlayerIndex >= 0 ? score.Points.at(static_cast<std::size_t>(round.SoloPlayerIndex)) : 0);
  }
  l10n->SetText(OwnScoreText.Get(),
                isRamsch || isSolo ? "CoreGameOwnScorePanel.SoloPlayerScore" : "CoreGameOwnScorePanel.TeamPlayerScore");
  updateText.Stop();
  updateText = base::CallAfter(WhileOpen(), UpdateDelay, [this, text = shell::GetFormattedNumber(points) + addition] {
    OwnScoreValueText->SetText(text);
  });
}

}  // namespace skat
