#include "games/skat/screens/announce_popup.h"

#include "games/skat/skat_ids.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/timers.h"

namespace skat {
namespace {

constexpr int NoGame = -1;
// For the two cards that he discards beside the popup.
constexpr engine::Vec2 RoomForSkat{197, 0};
constexpr float Height = 508;
constexpr float HeightWithWarning = 624;
constexpr int Basic = static_cast<int>(SimSkatAnnounceMultiplierAction::Basic);

}  // namespace

void AnnouncePopupPresenter::OnLoaded() {
  GameTypeClubsTabButton->Init("", static_cast<int>(GameType::ClubsTrump));
  GameTypeSpadesTabButton->Init("", static_cast<int>(GameType::SpadesTrump));
  GameTypeHeartsTabButton->Init("", static_cast<int>(GameType::HeartsTrump));
  GameTypeDiamondsTabButton->Init("", static_cast<int>(GameType::DiamondsTrump));
  GameTypeGrandTabButton->Init("", static_cast<int>(GameType::Grand));
  GameTypeNullTabButton->Init("", static_cast<int>(GameType::NullGame));
  SchneiderButton->Init("SkatMultiplier.Schneider", static_cast<int>(Multiplier::SchneiderAnnounced));
  SchwarzButton->Init("SkatMultiplier.Schwarz", static_cast<int>(Multiplier::SchwarzAnnounced));
  OpenButton->Init("SkatMultiplier.Ouvert", static_cast<int>(Multiplier::Ouvert));
  GameTypeTabBar->Init(NoGame);
  MultiplierTabBar->InitDeSelectable(Basic);

  AnnounceButton->Clicked.Subscribe(*this, [this] { OnAnnounceButton(); });
  GameTypeTabBar->ActiveTabChanged.Subscribe(*this, [this](int tabId) { OnGameTypeChanged(tabId); });
  MultiplierTabBar->ActiveTabChanged.Subscribe(*this, [this](int tabId) {
    choice.Announced = static_cast<Multiplier>(tabId);
    if (GetNode().IsActive()) Refresh();
  });
  messageBus->Subscribe<SkatCoreGameMessages::ShowAnnouncePopup>(
      *this, [this](const auto& message) { Show(message.AnnouncePopupUiData); });
  messageBus->Subscribe<SkatCoreGameMessages::HideAnnouncePopup>(*this, [this](const auto&) { Hide(); });
  middle = GetNode().GetAnchoredPosition();
  GetNode().SetActive(false);
}

void AnnouncePopupPresenter::Show(const AnnouncePopupUiData& data) {
  uiData = data;
  const SkatLocalModel& model = *data.SkatCoreGameModel->Local;
  const bool isDiscarding = model.Phase == SimSkatPhase::AnnouncingDiscardSkat;
  GetNode().SetAnchoredPosition(isDiscarding ? middle + RoomForSkat : middle);
  GetNode().SetActive(true);
  closingTime = serverClock->UtcServer() + data.TimeToClose;
  whileShown.EndWork();
  messageBus->Subscribe<SkatCoreGameMessages::GameModelUpdated>(whileShown, [this](const auto& message) {
    if (message.LocalModel->IsLocalPlayersTurn()) Refresh();
  });
  messageBus->Subscribe<interfaces::TickMessages::EverySecond>(whileShown,
                                                               [this](const auto&) { RefreshTimeToClose(); });
  MultiplierTabBar->Select(Basic);
  GameTypeTabBar->Select(NoGame);
  Refresh();
  RefreshTimeToClose();
}

void AnnouncePopupPresenter::Hide() {
  GetNode().SetActive(false);
  whileShown.EndWork();
}

void AnnouncePopupPresenter::OnGameTypeChanged(int tabId) {
  choice.Game = static_cast<GameType>(tabId);
  if (!GetNode().IsActive()) return;
  messageBus->Publish(SkatCoreGameMessages::VisualizationSortLocalPlayerCards{.AnnounceGameType = choice.Game});
  Refresh();
}

void AnnouncePopupPresenter::Refresh() {
  choice.Refresh(*uiData.SkatCoreGameModel->Local);
  MultiplierTabBar->Select(static_cast<int>(choice.Announced), true);
  SchneiderButton->SetButtonDisabled(!choice.Allows(Multiplier::SchneiderAnnounced));
  SchwarzButton->SetButtonDisabled(!choice.Allows(Multiplier::SchwarzAnnounced));
  OpenButton->SetButtonDisabled(!choice.Allows(Multiplier::Ouvert));
  OpenButton->SetInteractable(choice.Allows(Multiplier::Ouvert) && !choice.IsOuvertForced());
  GameTypeNullTabButton->SetButtonDisabled(!choice.IsNullPossible());
  OverbidContainer->SetActive(choice.IsOverbid());
  if (choice.IsOverbid()) OverbidContainerText->SetText(GetOverbidText());
  SetHeight(choice.IsOverbid() ? HeightWithWarning : Height);
  RefreshTitle();
}

// Moves the button down to make room for the warning.
void AnnouncePopupPresenter::SetHeight(float height) {
  constexpr float Duration = 0.16f;
  engine::Node& panel = GetNode();
  resizing.Kill();
  resizing = engine::TweenValue(
      *this, [&panel] { return panel.GetSize().y; },
      [&panel](float shown) { panel.SetSize({panel.GetSize().x, shown}); }, height, Duration);
}

std::string AnnouncePopupPresenter::GetOverbidText() const {
  return l10n->GetText("AnnouncePopup.GameValueHighEnough",
                       {std::to_string(choice.GetValue()), std::to_string(choice.GetBiddingValue())});
}

void AnnouncePopupPresenter::RefreshTitle() {
  if (choice.Game == GameType::Unknown) {
    HeaderText->SetText(l10n->GetText("AnnouncePopup.ChooseYourGame"));
    return;
  }
  const std::string game = GetAnnouncedGameText(*l10n, cardSpritesService->CurrentLocaPrefix(), choice.Game,
                                                choice.Announced, choice.IsHandGame());
  HeaderText->SetText(l10n->GetText("AnnouncePopup.Title", {std::to_string(choice.GetBiddingValue()), game}));
}

void AnnouncePopupPresenter::RefreshTimeToClose() {
  const double left = base::ToSeconds(closingTime - serverClock->UtcServer());
  const int seconds = std::max(static_cast<int>(left), 0);
  AnnounceButton->SetLabel("AnnouncePopup.AnnounceButton", {std::to_string(seconds)});
  if (seconds == 0) AnnounceAtTimeout();
}

// If the player has chosen no game, the service chooses one.
void AnnouncePopupPresenter::AnnounceAtTimeout() {
  if (choice.Game == GameType::Unknown) return;
  for (const int card : choice.GetMissingCards())
    messageBus->Publish(SkatCoreGameMessages::PlayerMovedCardToLocation{.CardId = card});
  OnAnnounceButton();
}

void AnnouncePopupPresenter::OnAnnounceButton() {
  if (const std::string obstacle = choice.GetObstacle(); !obstacle.empty()) return ShowBlimp(l10n->GetText(obstacle));
  if (choice.IsOverbid()) ShowBlimp(GetOverbidText());
  Hide();
  uiData.AnnounceAction(choice.Game, choice.Announced);
}

void AnnouncePopupPresenter::ShowBlimp(const std::string& text) const {
  messageBus->PublishOnMainThread(
      interfaces::BlimpMessages::Show{.Text = text, .TextPosition = interfaces::BlimpMessages::Show::Position::Top});
}

}  // namespace skat
