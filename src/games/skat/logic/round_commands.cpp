#include "games/skat/logic/round_commands.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "match/gameplay/match_messages.h"

namespace skat {

using rules::SimPlayer;

namespace {

// Players may still greet each other during the first bids.
constexpr double ChatSecondsAtBidding = 3;

bool AllowsChat(SimSkatPhase phase) {
  return (phase >= SimSkatPhase::GameStart && phase <= SimSkatPhase::Bidding) || phase >= SimSkatPhase::PlayEarlyExit;
}

}  // namespace

void SkatRoundCommands::Execute(const ActionTimeoutMessageValue& turn, bool) {
  SkatLocalModel& local = Local();
  local.LastAppliedTimeStamp = turn.LastAppliedTimeStamp;
  local.TimeoutTimeStamp = turn.TimeoutTimeStamp;
  local.NextTimeStamp = turn.NextTimeStamp;
  local.CurrentPlayerIndices = turn.CurrentPlayerIndices;
  local.LegalActionsClientPrediction = turn.LegalActionsClientPrediction;
  local.Phase = turn.Phase;
}

void SkatRoundCommands::Execute(const PhaseChangedMessageValue& change, bool) {
  chatAtBidding.Stop();
  chatModel->SetChatEnabled(AllowsChat(change.Phase));
  if (change.LastPhase == SimSkatPhase::Play && change.Phase == SimSkatPhase::PlayEarlyExit) {
    const int claimer = Local().RefusedClaimerIndex;
    Local().HasClaimFailed = claimer != SimPlayer::Invalid.Value && claimer != Local().TrickInfo.WinnerIndex;
  }
  if (change.Phase != SimSkatPhase::Bidding) return;
  chatAtBidding = base::CallAfter(*this, ChatSecondsAtBidding, [this] { chatModel->SetChatEnabled(false); });
}

void SkatRoundCommands::Execute(const GameStartActionMessageValue& start, bool) {
  SkatLocalModel& local = Local();
  local.PlayerOrder = start.PlayerOrder;
  local.NumberOfRounds = start.NumberOfRounds;
  local.NumberOfPlayers = start.NumberOfPlayers;
  local.SeegerFabianScoringSystem = start.SeegerFabianScoringSystem;
  local.RamschEnabled = start.RamschEnabled;
  local.ContraReEnabled = start.ContraReEnabled;
  local.Round.push_back({.ScoreInfo = start.ScoreInfo});

  matchModel->SendGamePlayerMessage({.MessageType = rules::CoreGamePlayerMessageType::IndicateActivity});
  messageBus->Publish(Messages::GameStarted{{}, model->Local, matchModel->shared_from_this()});
}

void SkatRoundCommands::Execute(const RoundStartStartedMessageValue& start, bool) {
  SkatLocalModel& local = Local();
  local.CurrentRoundIndex = start.RoundIndex;
  // The start of the match has already added the entry of the first round.
  if (start.RoundIndex > 0) local.Round.push_back({.ScoreInfo = start.ScoreInfo});
  local.ResetRoundSpecificData();
  cardMoves->Reset();
  messageBus->Publish(Messages::RoundStarted{{}, model->Local, matchModel->shared_from_this()});
}

void SkatRoundCommands::Execute(const DealStartedMessageValue&, bool isInstant) {
  messageBus->Publish(Messages::DealStarted{.RoundIndex = Local().CurrentRoundIndex, .MoveInstant = isInstant});
}

void SkatRoundCommands::Execute(const DealActionMessageValue& deal, bool isInstant) {
  uiSystem->CloseAllByLayer(interfaces::UiCanvasList::Popups);
  cardMoves->Deal(deal, isInstant);
}

void SkatRoundCommands::Execute(const RoundOverStartedMessageValue& end, bool) {
  EndRound(end.SkatInfo, end.ScoreInfo);
}

void SkatRoundCommands::Execute(const GameOverStartedMessageValue& end, bool) {
  EndRound(end.SkatInfo, end.ScoreInfo);
  uiSystem->Close(uiCatalog->CoreGameConnectionPopup, interfaces::UiCanvasList::ForegroundScreens);
}

void SkatRoundCommands::EndRound(const SkatCoreGameSkatInfo& skatInfo, const SkatCoreGameScoreInfo& scoreInfo) {
  Local().SkatInfo = skatInfo;
  Local().Round.back().ScoreInfo = scoreInfo;
  messageBus->Publish(match::CoreGameMessages::RoundEnded{});
  messageBus->Publish(Messages::RoundOver{{}, model->Local, matchModel->shared_from_this()});
}

}  // namespace skat
