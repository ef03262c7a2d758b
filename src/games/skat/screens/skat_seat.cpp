#include "games/skat/screens/skat_seat.h"

#include "base/collections.h"
#include "games/skat/skat_ids.h"
#include "match/gameplay/match_messages.h"
#include "rules/skat/helper.h"

namespace skat {
namespace {

bool IsOneOf(SimSkatPhase phase, std::initializer_list<SimSkatPhase> phases) {
  return base::Contains(phases, phase);
}

bool HasRoles(SimSkatPhase phase) {
  return phase > SimSkatPhase::GameStart && phase < SimSkatPhase::Play;
}

// The local player hears his time run out where he has something to decide.
bool HasAlert(SimSkatPhase phase) {
  return phase == SimSkatPhase::Bidding || (phase >= SimSkatPhase::AnnouncingHandGame && phase <= SimSkatPhase::Play);
}

}  // namespace

void SkatCoreGamePlayerPresenter::OnLoaded() {
  SeatPresenter::OnLoaded();
  AnnouncementInfoListView->Hide();
}

void SkatCoreGamePlayerPresenter::Init(int seat, const SkatLocalModel& model, const match::MatchModel& matchModel) {
  isLocalPlayer = seat == model.LocalPlayerIndex;
  TakeSeat(seat, matchModel);
  Animator->SetTrigger("HideBanners");
  AnnouncementInfoListView->Hide();
  RefreshPositionText(model.Phase, model.CurrentRoundIndex);

  messageBus->Subscribe<match::CoreGameMessages::GameOver>(
      WhileSeated(), [this](const auto&) { Animator->SetTrigger("HideBanners"); });
  messageBus->Subscribe<SkatCoreGameMessages::RoundOver>(
      WhileSeated(), [this](const auto& message) { OnRoundOver(*message.SkatLocalModel); });
  messageBus->Subscribe<SkatCoreGameMessages::CurrentPlayerChanged>(
      WhileSeated(), [this](const auto& message) { OnCurrentPlayerChanged(message); });
  messageBus->Subscribe<SkatCoreGameMessages::PlayerActionSent>(
      WhileSeated(), [this](const auto& message) { OnPlayerActionSent(message); });
}

void SkatCoreGamePlayerPresenter::Reset(const shared::PublicProfile* publicProfile) {
  SeatPresenter::Reset(publicProfile);
  AnnouncementInfoListView->Hide();
  RefreshPositionText(SimSkatPhase::Unknown, 0);
}

void SkatCoreGamePlayerPresenter::RefreshPositionText(SimSkatPhase phase, int roundIndex) {
  Animator->SetBool("ShowPositionText", HasRoles(phase));
  if (!HasRoles(phase)) return;
  const SimSkatCardLocation role = SimSkatHelper::PlayerIndexToLocation(GetSeat(), roundIndex);
  PositionTextContainerStarter->SetActive(role == SimSkatCardLocation::Forehand);
  PositionTextContainer->SetActive(role != SimSkatCardLocation::Forehand);
  for (engine::Text* text : PositionText) {
    l10n->SetText(text, SkatLocaKeyHelper::GetSkatPlayerPositionKey(base::NameOf(role)));
  }
}

void SkatCoreGamePlayerPresenter::RefreshAnnouncementInfo(const SkatLocalModel& model) {
  const bool isRamsch = model.AnnouncedGameType == SimSkatAnnounceGameTypeAction::Ramsch;
  if (isRamsch || model.CurrentRound().SoloPlayerIndex == GetSeat()) {
    AnnouncementInfoListView->Show(model);
  } else {
    AnnouncementInfoListView->Hide();
  }
}

void SkatCoreGamePlayerPresenter::OnCurrentPlayerChanged(const SkatCoreGameMessages::CurrentPlayerChanged& message) {
  const SkatLocalModel& model = *message.SkatLocalModel;
  RefreshAnnouncementInfo(model);
  RefreshPositionText(model.Phase, model.CurrentRoundIndex);
  if (model.Phase != SimSkatPhase::RoundOver) Animator->SetTrigger("HideBanners");
  ShowTurn(message.StepIndex, GetTurn(model));
}

SkatCoreGamePlayerPresenter::Turn SkatCoreGamePlayerPresenter::GetTurn(const SkatLocalModel& model) const {
  const bool hasTurns = !IsOneOf(model.Phase, {SimSkatPhase::Unknown, SimSkatPhase::GameStart, SimSkatPhase::GameReady,
                                               SimSkatPhase::RoundOver, SimSkatPhase::GameOver});
  // When several players decide at once, only those who may say Contra are shown as thinking.
  const bool isShown =
      isLocalPlayer || !model.IsItMultiplePlayersTurn() || model.Phase == SimSkatPhase::AnnouncingContra;
  const bool isPlayersTurn = model.IsPlayersTurn(GetSeat());
  return {.IsOn = hasTurns && isPlayersTurn && isShown,
          .IsSomebodyElses = !model.CurrentPlayerIndices.empty() && !isPlayersTurn,
          .Start = model.LastAppliedTimeStamp,
          .End = model.TimeoutTimeStamp,
          .HasAlert = isLocalPlayer && HasAlert(model.Phase)};
}

void SkatCoreGamePlayerPresenter::OnPlayerActionSent(const SkatCoreGameMessages::PlayerActionSent& message) {
  if (isLocalPlayer) EndTurn();
  if (message.Prediction.NextPlayerIndex == GetSeat()) ForeseeTurn(message.Step, message.Prediction.NextTimeoutMs);
}

void SkatCoreGamePlayerPresenter::OnRoundOver(const SkatLocalModel& model) {
  EndTurn();
  if (model.CurrentRound().SoloPlayerIndex != GetSeat()) {
    Animator->SetTrigger("HideBanners");
    AnnouncementInfoListView->Hide();
    return;
  }
  const bool hasWon = model.CurrentRound().ScoreInfo.SoloPlayerWon;
  base::CallAfter(WhileSeated(), BannerDelay, [this, hasWon] {
    Animator->SetTrigger(hasWon ? "ShowWinnerBanner" : "ShowLoserBanner");
    AnnouncementInfoListView->Hide();
  }).Forget();
}

}  // namespace skat
