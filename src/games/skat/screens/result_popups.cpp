#include "games/skat/screens/result_popups.h"

#include "engine/motion/node_tweens.h"
#include "rules/skat/accounting.h"
#include "shared/design/item_list.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace skat {
namespace {

using shared::ItemListExtensions;
using shell::LocaKeyHelper;

constexpr engine::Color Won{0x2B, 0x7A, 0x28, 255};
constexpr engine::Color Lost{0xB5, 0x32, 0x1F, 255};
constexpr engine::Color SumLabel{0xFF, 0xF7, 0xE6, 255};
constexpr engine::Color SumValue{0xFF, 0xE4, 0x9A, 255};

constexpr float OpeningTime = 0.2f;
constexpr float CountTime = 0.5f;
constexpr float FullHeight = 868;
constexpr float HeightOfResult = 330;
constexpr float HeightOfCents = 214;
constexpr float BesideSkat = 514;
// The height that the calculation may take.
constexpr float RoomForCalculation = 508;
constexpr float RoomBesideCents = 296;

// A debt that the player can't pay is waived only at the end of the match.
int GetCoins(const SkatLocalModel& model, const CentSkatAccountingHelper::CentSkatGameResult& result) {
  return model.Phase == SimSkatPhase::GameOver ? result.TotalCoins : result.RunningCoins;
}

}  // namespace

void RoundResultPopupListRowView::Init(const RoundCalculation::Row& row, bool hasLineAbove) {
  LabelText->SetText(row.Label);
  ValueText->SetText(row.Value);
  Line->SetActive(hasLineAbove);
  Sum->SetActive(row.IsSum);
  if (!row.IsSum) return;
  LabelText->SetColor(SumLabel);
  ValueText->SetColor(SumValue);
}

void RoundResultPopupListRowView::AppearAfter(float seconds) {
  auto& group = GetNode().Add<engine::CanvasGroup>();
  group.Alpha = 0;
  engine::FadeTo(group, 1, 0.16f).SetDelay(seconds);
}

void RoundResultPopupPresenter::OnLoaded() {
  ContinueButton->Clicked.Subscribe(*this, [this] { OnContinueButton(); });
}

void RoundResultPopupPresenter::OnBeforeOpen() {
  messageBus->Publish(SkatCoreGameMessages::SetAllCardLocationVisible{.Value = false});
}

void RoundResultPopupPresenter::OnBeforeClose() {
  messageBus->Publish(SkatCoreGameMessages::SetAllCardLocationVisible{.Value = true});
}

void RoundResultPopupPresenter::OnSetUiData() {
  const SkatLocalModel& model = *UiData->Model->Local;
  ContinueButton->SetInteractable(true);
  const RoundCalculation calculation = Calculate();
  HeaderText->SetText(calculation.Title);
  l10n->SetText(RoundText.Get(), "RoundResultPopup.Header",
                {std::to_string(model.CurrentRoundIndex + 1), std::to_string(model.NumberOfRounds)});
  ScorerText->SetText(calculation.Scorers);
  ResultText->SetColor(calculation.HasWon ? Won : Lost);
  const float delay = ShowCalculation(calculation.Rows);
  counting.Kill();
  ShowPoints(0);
  counting = engine::TweenValue(
      *this, [] { return 0; }, [this](int points) { ShowPoints(points); }, model.CurrentRound().ScoreInfo.RoundScore,
      CountTime);
  counting.SetDelay(delay);
  Arrange(model.CurrentRound().SoloPlayerIndex >= 0, !calculation.Rows.empty());
  ShowSkat();
  RefreshCentSkatResult();
  countDown.Start(WhileOpen(), *ContinueButton, UiData->TimeToClose);
  const bool isSpecial = model.AnnouncedMultiplier >= SimSkatAnnounceMultiplierAction::Schneider;
  audioService->PlaySfx(!calculation.HasWon ? audioCatalog->RoundLost
                        : isSpecial         ? skatAudioCatalog->RoundWonSpecial
                                            : audioCatalog->RoundWon);
}

float RoundResultPopupPresenter::ShowCalculation(const std::vector<RoundCalculation::Row>& rows) {
  constexpr float Step = 0.12f;
  constexpr float Margins = 20;
  const float room = IsCentSkat(UiData->MatchModel->Ticket) ? RoomBesideCents : RoomForCalculation;
  CalculationContainer->SetSize({CalculationContainer->GetSize().x, room});
  ListRowContainer->DestroyChildren();
  // Seven lines fit even beside the cents: a failed claim, Schneider and an overbid game need that many.
  const float height = std::clamp((room - Margins) / static_cast<float>(rows.size()), 39.0f, 81.0f);
  float delay = OpeningTime;
  bool isFirstOfBlock = true;
  for (const RoundCalculation::Row& row : rows) {
    engine::Node& node = viewLoader->Build("skat/table/RoundResultRow", *ListRowContainer);
    node.SetSize({node.GetSize().x, height});
    auto& view = *node.Get<RoundResultPopupListRowView>();
    view.Init(row, !isFirstOfBlock && !row.IsSum);
    view.AppearAfter(delay);
    isFirstOfBlock = row.IsSum;
    delay += Step;
  }
  return delay;
}

void RoundResultPopupPresenter::ShowPoints(int points) {
  ResultText->SetText(GetScoreText(points) + " " + l10n->GetText("RoundResultPopup.Points"));
}

RoundCalculation RoundResultPopupPresenter::Calculate() const {
  const auto nameOf = [this](int seat) -> std::string {
    const int seats = static_cast<int>(UiData->MatchModel->Match.PlayerOrder.size());
    const std::string name = 0 <= seat && seat < seats ? profiles.Get(*UiData->MatchModel, seat).PlayerName : "";
    return name.empty() ? "*PlayerName" : name;
  };
  return CalculateRound(
      *UiData->Model->Local,
      {.Localize = [this](const std::string& key) { return l10n->GetText(key); },
       .PlayerName = nameOf,
       .DeckPrefix = cardSpritesService->CurrentLocaPrefix(),
       .ShowsAllLevels = featureFlagsService->IsOn(backend::SkatFeatureFlags::RoundEndDisplayFullCalculation)});
}

void RoundResultPopupPresenter::Arrange(bool hasSoloist, bool hasCalculation) {
  const float cents = IsCentSkat(UiData->MatchModel->Ticket) ? HeightOfCents : 0;
  Panel->SetSize({Panel->GetSize().x, hasCalculation ? FullHeight : HeightOfResult + cents});
  SkatContainer->SetActive(hasSoloist);
  CalculationContainer->SetActive(hasCalculation);
  const float left = hasSoloist ? BesideSkat : (Panel->GetSize().x - Boxes->GetSize().x) / 2;
  Boxes->SetAnchoredPosition({left, Boxes->GetAnchoredPosition().y});
}

void RoundResultPopupPresenter::ShowSkat() {
  const SkatLocalModel& model = *UiData->Model->Local;
  FoundSkatCard[0].SetCard(static_cast<int>(model.SkatInfo.InitialSkatCard1));
  FoundSkatCard[1].SetCard(static_cast<int>(model.SkatInfo.InitialSkatCard2));
  DiscardedSkatCard[0].SetCard(static_cast<int>(model.SkatInfo.DiscardedSkatCard1));
  DiscardedSkatCard[1].SetCard(static_cast<int>(model.SkatInfo.DiscardedSkatCard2));
}

void RoundResultPopupPresenter::RefreshCentSkatResult() {
  const shared::Ticket& ticket = UiData->MatchModel->Ticket;
  CentSkatWinningsContainer->SetActive(IsCentSkat(ticket));
  if (!IsCentSkat(ticket)) return;
  const SkatLocalModel& model = *UiData->Model->Local;
  const SkatCoreGameRoundInfo& round = model.CurrentRound();
  const auto table = tableGroupProvider->GetSkatTable(ticket.TicketData.TableGroupId, ticket.TicketData.TableId);
  const std::string& itemId = table.CentSkat.PointItem;
  const float pointPerItem = table.CentSkat.PointPerItem;
  const auto result = CentSkatAccountingHelper::GetRoundResult(
      round.ScoreInfo.RoundScores, pointPerItem, table.Commission, round.SoloPlayerIndex, model.LocalPlayerIndex);
  const auto amount = [&](int coins) { return GetScoreText(itemId, coins); };
  const bool isSolo = model.LocalPlayerIndex == round.SoloPlayerIndex;
  CentSkatCalculationText->SetText(
      l10n->GetText(isSolo ? "RoundResultPopup.CentSkatCalculationSolo" : "RoundResultPopup.CentSkatCalculation",
                    {GetScoreText(result.Score), LocaKeyHelper::GetAmountItemIconText(itemId, pointPerItem)}));
  CentSkatCalculationResultText->SetText(amount(result.Coins));
  CentSkatResultObolusContainer->SetActive(result.IsWinner);
  CentSkatResultWinnerObolusResultText->SetText(amount(-result.Obolus));
  CentSkatOverallResultText->SetColor(result.Coins > 0 ? Won : Lost);
  CentSkatOverallResultText->SetText(amount(result.IsWinner ? result.Coins - result.Obolus : result.Coins));

  const int paid = ItemListExtensions::GetAmount(table.EntryCost, itemId);
  const int balance = paid + ItemListExtensions::GetAmount(inventoryService->Inventory(), itemId);
  const auto game = CentSkatAccountingHelper::GetGameResult(model.Round, pointPerItem, paid, balance, table.Commission,
                                                            model.LocalPlayerIndex);
  BalanceValueText->InitWithIcon(balance + game.RunningCoins - result.TotalCoins, "{0}", itemId, false);
  BalanceValueText->Animate(balance + GetCoins(model, game), 1);
}

void RoundResultPopupPresenter::OnContinueButton() {
  countDown.Stop();
  ContinueButton->SetInteractable(false);
  ContinueButton->SetLabel("Generic.WaitingForPlayers");
  UiData->PressedContinueAction();
}

bool RoundResultPopupPresenter::BackButtonPressed() {
  OnContinueButton();
  return true;
}

void FinalScorePopupListRowView::Init(const SkatLocalModel& model, int roundIndex, bool isScored, bool isCentSkat,
                                      const shared::SkatTableDefinition& table) {
  BackgroundOdd->SetActive(roundIndex % 2 == 1);
  l10n->SetText(RoundText.Get(), "Generic.Round", {std::to_string(roundIndex + 1)});
  if (isScored) {
    ScoreListWidget->InitRound(model, roundIndex, isCentSkat, table);
  } else {
    ScoreListWidget->FillBlank(model);
  }
}

void FinalScorePopupPresenter::OnLoaded() {
  ContinueButton->Clicked.Subscribe(*this, [this] { OnContinueButton(); });
}

void FinalScorePopupPresenter::OnSetUiData() {
  const shared::TicketData& ticketData = UiData->Ticket.TicketData;
  isCentSkat = IsCentSkat(UiData->Ticket);
  skatTableDefinition = tableGroupProvider->GetSkatTable(ticketData.TableGroupId, ticketData.TableId);
  l10n->SetText(HeaderText.Get(), isCentSkat ? "FinalScorePopup.HeaderCentSkat" : "FinalScorePopup.Header");
  ShowPlayers();
  ShowScores();
  ShowRounds();
}

// The local player comes first, the others as they sit.
std::size_t FinalScorePopupPresenter::SeatAt(std::size_t place) const {
  const SkatLocalModel& model = *UiData->SkatLocalModel;
  return (place + static_cast<std::size_t>(model.LocalPlayerIndex)) % model.PlayerOrder.size();
}

void FinalScorePopupPresenter::ShowPlayers() {
  const SkatLocalModel& model = *UiData->SkatLocalModel;
  const auto& places = model.CurrentRound().ScoreInfo.GamePlaces;
  for (std::size_t place = 0; place < PlayerResultWidget.size(); ++place) {
    const std::size_t seat = SeatAt(place);
    const bool hasWon = model.Phase == SimSkatPhase::GameOver && seat < places.size() && places[seat] == 0;
    const std::string& userId = model.PlayerOrder[seat];
    PlayerResultWidget[place].Init(userId, UiData->PublicProfiles[userId], hasWon);
  }
}

void FinalScorePopupPresenter::ShowScores() {
  const SkatLocalModel& model = *UiData->SkatLocalModel;
  const SkatCoreGameScoreInfo& score = model.CurrentRound().ScoreInfo;
  WinLoseRatioRow->SetActive(model.SeegerFabianScoringSystem);
  OpponentLostRow->SetActive(model.SeegerFabianScoringSystem);
  for (std::size_t place = 0; place < FinalGameScoreText.size(); ++place) {
    const std::size_t seat = SeatAt(place);
    FinalGameScoreText[place].SetText(GetFinalScore(static_cast<int>(seat)));
    if (!model.SeegerFabianScoringSystem) continue;
    WinLoseText[place].SetText(GetScoreText(score.WinsMinusLosesScores.at(seat)));
    OpponentLostText[place].SetText(GetScoreText(score.OpponentLosesScores.at(seat)));
  }
}

std::string FinalScorePopupPresenter::GetFinalScore(int seat) const {
  const SkatLocalModel& model = *UiData->SkatLocalModel;
  if (!isCentSkat) return GetScoreText(model.CurrentRound().ScoreInfo.GameScores.at(static_cast<std::size_t>(seat)));
  const std::string& itemId = skatTableDefinition.CentSkat.PointItem;
  const int paid = ItemListExtensions::GetAmount(skatTableDefinition.EntryCost, itemId);
  // The app only knows what its own player owns. The others' losses are shown in full, even if they can't pay them.
  const int balance = seat == model.LocalPlayerIndex
                          ? paid + ItemListExtensions::GetAmount(inventoryService->Inventory(), itemId)
                          : std::numeric_limits<int>::max();
  const auto result = CentSkatAccountingHelper::GetGameResult(model.Round, skatTableDefinition.CentSkat.PointPerItem,
                                                              paid, balance, skatTableDefinition.Commission, seat);
  return GetScoreText(itemId, GetCoins(model, result));
}

void FinalScorePopupPresenter::ShowRounds() {
  const SkatLocalModel& model = *UiData->SkatLocalModel;
  ListRowContainer->DestroyChildren();
  for (int round = 0; round < model.NumberOfRounds; ++round) {
    const bool isScored = round < model.CurrentRoundIndex || model.Phase == SimSkatPhase::GameOver;
    viewLoader->Build("skat/table/FinalScoreRow", *ListRowContainer)
        .Get<FinalScorePopupListRowView>()
        ->Init(model, round, isScored, isCentSkat, skatTableDefinition);
  }
  // Scrolls to the latest rounds, which are at the end.
  base::CallAfter(WhileOpen(), 0, [this] { Rounds->SetNormalizedPosition({0, 0}); }).Forget();
}

void FinalScorePopupPresenter::OnContinueButton() {
  const auto data = UiData;
  Close();
  if (data->PressedContinueAction) data->PressedContinueAction();
}

bool FinalScorePopupPresenter::BackButtonPressed() {
  OnContinueButton();
  return true;
}

void RamschStartPopupPresenter::OnLoaded() {
  ContinueButton->Clicked.Subscribe(*this, [this] {
    UiData->PressedContinueAction();
    Close();
  });
}

void RamschStartPopupPresenter::OnSetUiData() {
  l10n->SetText(HeaderText.Get(), "RamschStartPopup.Header");
  l10n->SetText(ReasonText.Get(), UiData->AllPassedInBiddingPhase ? "RamschStartPopup.Reason.AllPassedInBiddingPhase"
                                                                  : "RamschStartPopup.Reason.ForcedRamsch");
  countDown.Start(WhileOpen(), *ContinueButton, UiData->TimeToClose);
}

}  // namespace skat
