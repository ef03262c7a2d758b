#include "meta/tournaments_service.h"

#include <algorithm>

#include "base/collections.h"
#include "base/log.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/timers.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/item_list.h"
#include "shell/texts/text_format.h"

namespace meta {

using namespace std::chrono_literals;
using interfaces::TournamentInfoList;
using interfaces::TournamentMessages;
using interfaces::UiCanvasList;
using shared::TicketDataConstants;
using shared::TopLeaderboard;
using shared::TournamentExtensions;
using shared::TournamentsConstants;

void TournamentsService::Dispose() {
  messageBus->UnsubscribeAll(*this);
  scheduledListener.StopListen();
  progressListener.StopListen();
}

// Tournaments that can't be read must not keep the player out of the lobby.
base::Task<> TournamentsService::StartService() {
  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::TournamentsEnabled)) co_return;
  try {
    co_await Load();
  } catch (const base::Error& error) {
    base::LogError("The tournaments can't be loaded: {}", error.what());
  }
}

base::Task<> TournamentsService::Load() {
  const auto scheduled = ListenToSchedule();
  const auto progress = progressListener.StartListenAsync(
      firebaseService->Firestore().Collection(TournamentsConstants::GetParticipantProgressCollectionPath(
          firebaseSettings->RootDocumentPath, firebaseService->GetCurrentUserId())),
      [this](const auto& changed) { Follow(changed, &TournamentsService::AddTournamentProgress); },
      "ParticipantProgress");
  co_await scheduled;
  co_await progress;

  std::vector<base::Task<>> loads;
  for (const auto& [id, info] : infos) {
    if (!info->Progress) continue;
    info->LastDisplayedGameResultIndex = static_cast<int>(info->Progress->GameProgresses.size()) - 1;
    if (info->HasJoined() && info->GetState(Now()) >= State::Running) loads.push_back(RefreshLeaderboard(id));
  }
  co_await base::WhenAll(*this, std::move(loads));
  isInitialized = true;
  TellOfUpdate();
  runningCheck = CheckUnassignedTournaments();
  messageBus->Subscribe<interfaces::TickMessages::EverySecond>(*this, [this](const auto&) {
    if (runningCheck.IsDone()) runningCheck = FollowTime();
  });
  // A player who has just changed his name looks for it on the boards.
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(
      *this, [this](const auto&) { leaderboards.clear(); });
}

base::Task<> TournamentsService::ListenToSchedule() {
  scheduleDay = Now();
  scheduledListener.StopListen();
  return scheduledListener.StartListenAsync(
      firebaseService->Firestore()
          .Collection(TournamentsConstants::GetScheduledTournamentsCollectionPath(firebaseSettings->RootDocumentPath))
          .WhereGreaterThan("EndTime", scheduleDay - 24h)
          .WhereLessThan("EndTime", scheduleDay + 7 * 24h),
      [this](const auto& changed) { Follow(changed, &TournamentsService::AddTournament); }, "ScheduledTournaments");
}

// Leaves out tournaments that can't be read.
template <class Record>
void TournamentsService::Follow(const platform::QuerySnapshot& changed,
                                void (TournamentsService::*add)(const std::string&, Record)) {
  for (const platform::DocumentChange& change : changed.Changes) {
    const std::string tournamentId = change.Document.Id();
    if (change.ChangeType == platform::DocumentChange::Type::Removed) {
      infos.erase(tournamentId);
      continue;
    }
    try {
      (this->*add)(tournamentId, shared::FromDocument<Record>(change.Document.ToDictionary()));
    } catch (const base::Error& error) {
      base::LogError("The tournament {} can't be read: {}", tournamentId, error.what());
    }
  }
  if (isInitialized) TellOfUpdate();
}

std::shared_ptr<TournamentsService::Info> TournamentsService::Provide(const std::string& tournamentId,
                                                                      const std::string& definitionId) {
  const auto* definition =
      base::FindBy(*configService->Values().Tournaments, &shared::TournamentDefinition::Id, definitionId);
  if (!definition) {
    base::LogWarning("TournamentDefinition {} not found", definitionId);
    return nullptr;
  }
  auto& info = infos[tournamentId];
  if (!info) info = std::make_shared<Info>();
  info->TournamentId = tournamentId;
  info->Definition = *definition;
  return info;
}

void TournamentsService::AddTournament(const std::string& tournamentId, shared::Tournament tournament) {
  const auto info = Provide(tournamentId, tournament.DefinitionId);
  if (!info) return;
  const bool isNews = isInitialized && !info->Tournament;
  info->Tournament = std::move(tournament);
  // Stays unhandled, so that the next check assigns the player to a segment of it.
  if (isNews) return;
  // The present state counts as handled.
  info->HandledState = info->GetState(Now());
  info->CouldBeJoined = info->CanBeJoined(Now());
}

void TournamentsService::AddTournamentProgress(const std::string& tournamentId, shared::TournamentProgress progress) {
  const auto info = Provide(tournamentId, progress.DefinitionId);
  if (!info) return;
  // A new run shows its results from the first game on.
  if (static_cast<int>(progress.GameProgresses.size()) <= info->LastDisplayedGameResultIndex)
    info->LastDisplayedGameResultIndex = -1;
  shared::TournamentExtensions::KeepSegment(info->Definition, progress);
  info->Progress = std::move(progress);
}

// Several changes in one frame cause one message.
void TournamentsService::TellOfUpdate() {
  if (telling.IsDone()) telling = TellInNextFrame();
}

base::Routine TournamentsService::TellInNextFrame() {
  co_await base::NextFrame();
  messageBus->Publish(TournamentMessages::TournamentUpdated{});
}

base::Task<> TournamentsService::FollowTime() {
  co_await HandleTransitions();
  // Some players leave the lobby open for weeks, or let the device sleep.
  if (std::chrono::abs(Now() - scheduleDay) > 24h) co_await ListenToSchedule();
}

base::Task<> TournamentsService::HandleTransitions() {
  bool isAnyNew = false;
  std::vector<base::Task<>> loads;
  for (const auto& [id, info] : infos) {
    const State state = info->GetState(Now());
    const bool canBeJoined = info->CanBeJoined(Now());
    if (std::exchange(info->CouldBeJoined, canBeJoined) && !canBeJoined) isAnyNew = true;
    if (state <= std::exchange(info->HandledState, state)) continue;
    isAnyNew = true;
    if (state >= State::Running) loads.push_back(RefreshLeaderboard(id));
  }
  if (!isAnyNew) co_return;
  co_await CheckUnassignedTournaments();
  co_await base::WhenAll(*this, std::move(loads));
  TellOfUpdate();
}

// The listeners receive the results as documents.
base::Task<> TournamentsService::CheckUnassignedTournaments() {
  std::vector<base::Task<>> assignments;
  for (const auto& info : Select([](const Info& one, State state) {
         return (state == State::Teasing || state == State::Running) && !one.HasSegmentAssigned();
       })) {
    assignments.push_back(AssignTournament(info->TournamentId));
  }
  co_await base::WhenAll(*this, std::move(assignments));
}

base::Task<> TournamentsService::AssignTournament(std::string tournamentId) {
  co_await tournamentsFunctions->AssignTournament({.TournamentId = tournamentId});
}

base::Task<> TournamentsService::RefreshLeaderboard(std::string tournamentId) {
  StoreLeaderboard(tournamentId, co_await GetLeaderboard(tournamentId, true));
}

base::Task<TopLeaderboard> TournamentsService::GetLeaderboard(std::string tournamentId, bool forceRefresh) {
  const auto known = leaderboards.find(tournamentId);
  if (!forceRefresh && known != leaderboards.end() && known->second.LastUpdated > Now() - 1min)
    co_return known->second.Leaderboard;
  try {
    const std::string path = TournamentsConstants::GetLeaderboardPath(firebaseSettings->RootDocumentPath, tournamentId);
    const auto document = co_await firebaseService->Firestore().Document(path).GetSnapshotAsync();
    if (!document.Exists()) co_return TopLeaderboard{};
    auto leaderboard = shared::FromDocument<TopLeaderboard>(document.ToDictionary());
    StoreLeaderboard(tournamentId, leaderboard);
    leaderboards[tournamentId] = {leaderboard, Now()};
    co_return leaderboard;
  } catch (const base::Error& error) {
    base::LogWarning("GetLeaderboard: {} threw Exception: {}", tournamentId, error.what());
  }
  co_return TopLeaderboard{};
}

void TournamentsService::StoreLeaderboard(const std::string& tournamentId, const TopLeaderboard& leaderboard) {
  const auto info = GetTournament(tournamentId);
  if (!info) return;
  info->Leaderboard = leaderboard;
  messageBus->Publish(TournamentMessages::LeaderboardUpdated{});
}

TournamentInfoList TournamentsService::Select(const std::function<bool(const Info&, State)>& fits) const {
  TournamentInfoList found;
  for (const auto& [id, info] : infos)
    if (info->Tournament && fits(*info, info->GetState(Now()))) found.push_back(info);
  std::ranges::stable_sort(found, {}, [](const auto& info) { return info->Tournament->StartTime; });
  return found;
}

TournamentInfoList TournamentsService::GetVisibleTournaments() const {
  return Select([](const Info& info, State state) {
    return (state == State::Teasing || state == State::Running) && info.HasSegmentAssigned();
  });
}

TournamentInfoList TournamentsService::GetRunningTournaments() const {
  return Select([](const Info&, State state) { return state == State::Running; });
}

TournamentInfoList TournamentsService::GetJoinedTournaments() const {
  return Select([](const Info& info, State state) { return state != State::Ended && info.HasJoined(); });
}

std::shared_ptr<interfaces::TournamentInfo> TournamentsService::GetClosestTournament() const {
  for (const auto& candidates : {GetJoinedTournaments(), GetVisibleTournaments()})
    if (!candidates.empty()) return candidates.front();
  return nullptr;
}

std::shared_ptr<interfaces::TournamentInfo> TournamentsService::GetNextTournament() const {
  const auto coming =
      Select([](const Info& info, State state) { return state == State::Teasing && info.HasSegmentAssigned(); });
  return coming.empty() ? nullptr : coming.front();
}

std::shared_ptr<interfaces::TournamentInfo> TournamentsService::GetTournament(const std::string& tournamentId) const {
  const auto found = infos.find(tournamentId);
  return found == infos.end() ? nullptr : found->second;
}

void TournamentsService::JoinTournament(const std::string& tournamentId) {
  const auto info = GetTournament(tournamentId);
  const auto* segment = info ? info->GetSegmentDefinition() : nullptr;
  if (!segment) return;
  if (!info->CanBeJoined(Now())) return Tell(l10n->GetText("Tournaments.Message.ToLateToStartJoin"));
  if (CanPay(segment->EntryCost)) tournamentsFunctions->JoinTournament({.TournamentId = tournamentId}).Forget();
}

void TournamentsService::RestartTournament(const std::string& tournamentId) {
  const auto info = GetTournament(tournamentId);
  const auto* segment = info ? info->GetSegmentDefinition() : nullptr;
  if (!segment || info->Progress->GameProgresses.empty()) return;
  if (!TournamentExtensions::RestartPossible(*info->Tournament, Now()))
    return Tell(l10n->GetText("Tournaments.Message.ToLateToRestart"));
  if (CanPay(segment->RestartCost)) StartAgain(tournamentId).Forget();
}

base::Task<> TournamentsService::StartAgain(std::string tournamentId) {
  const auto reply = co_await tournamentsFunctions->RestartTournament({.TournamentId = tournamentId});
  // The one reason that can't be checked here. The player has already been told of a lost connection.
  if (reply && reply->ErrorCode == shared::RequestErrorCode::InvalidData)
    Tell(l10n->GetText("Tournaments.Message.LastGameNotOver"));
}

bool TournamentsService::CanPay(const std::vector<shared::Item>& cost) {
  const auto* missing = shared::ItemListExtensions::FindMissing(inventoryService->Inventory(), cost);
  if (!missing) return true;
  inventoryService->ShowOutOfCurrencyPopup(*missing);
  return false;
}

void TournamentsService::PlayTournamentGame(const std::string& tournamentId, int gameIndex) {
  const auto info = GetTournament(tournamentId);
  if (!info || !info->HasSegmentAssigned())
    return base::LogError("TournamentId: {} invalid tournament data", tournamentId);
  const auto index = static_cast<std::size_t>(gameIndex);
  if (index != info->Progress->GameProgresses.size() || index >= info->Definition.Games.size())
    return base::LogError("TournamentId: {} gameIndex is not the CurrentGameIndex", tournamentId);
  if (!TournamentExtensions::GameStartPossible(*info->Tournament, Now()))
    return Tell(l10n->GetText("Tournaments.Message.ToLateToStartGame"));
  const shared::TournamentGame& game = info->Definition.Games[index];
  shared::TicketData ticket{.TableGroupId = info->Definition.TableGroupId,
                            .TableId = info->GetTournamentTableId(info->GetSegmentIndex()),
                            .Data = {{TicketDataConstants::TournamentIdKey, tournamentId},
                                     {TicketDataConstants::NumberOfRoundsKey, std::to_string(game.Rounds)},
                                     {TicketDataConstants::RulesetKey, game.RuleSet},
                                     {TicketDataConstants::StartedFromKey, shared::StartedFromValue::ListTournament}}};
  // `merge` keeps what is there already, so the game's own values win over the table's.
  ticket.Data.merge(tableGroupProvider->GetTableTicketData(ticket.TableGroupId, ticket.TableId));
  mainState->StartCoreGameEvent().Trigger(std::move(ticket));
}

void TournamentsService::OpenTournamentScreen(bool openedAfterFinishedGame, const std::string& referrer) {
  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::TournamentsEnabled))
    return Tell(l10n->GetText("Generic.ComingSoon"));
  const auto* profile = playerProfileService->MyPublicProfile();
  if (!profile || profile->Level < GetFeatureUnlockLevel())
    return Tell(l10n->GetText("Generic.PlayerLevelUnlock", {std::to_string(GetFeatureUnlockLevel())}));
  uiSystem->OpenMultipleCloseAllOthers({&uiCatalog->TournamentScreen}, UiCanvasList::Screens,
                                       {interfaces::TournamentScreenUiData{{}, openedAfterFinishedGame, referrer}});
}

void TournamentsService::Tell(const std::string& text) {
  messageBus->PublishOnMainThread(interfaces::BlimpMessages::Show{{}, text});
}

base::Task<> TournamentsService::CheckPendingTournamentRewards() {
  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::TournamentsEnabled)) co_return;
  // `infos` can change while this waits for replies.
  const auto known = infos;
  for (const auto& [id, info] : known) {
    if (!info->Progress || info->Progress->EndTime >= Now()) continue;
    auto result = info->Progress->Result;
    if (!result && !std::exchange(info->WasFinishedByClient, true)) {
      const auto reply = co_await tournamentsFunctions->FinishTournament({.TournamentId = id});
      if (reply && reply->Payload) result = reply->Payload->TournamentResult;
      // Without a result, a later check asks again.
      info->WasFinishedByClient = result.has_value();
    }
    if (result && result->HasJoined) ShowEnd({{}, id, *info->Progress, *result});
  }
}

// The player sees one popup after the other. One that is open or waiting isn't added again.
void TournamentsService::ShowEnd(interfaces::TournamentEndPopupUiData end) {
  if (base::FindBy(ends, &interfaces::TournamentEndPopupUiData::TournamentId, end.TournamentId)) return;
  ends.push_back(std::move(end));
  if (ends.size() == 1) ShowEnds().Forget();
}

base::Task<> TournamentsService::ShowEnds() {
  for (; !ends.empty(); ends.pop_front())
    co_await foundation::ShowInTurn(*this, *uiSystem, *views, uiCatalog->TournamentEndPopup,
                                    UiCanvasList::ForegroundScreens, {ends.front()});
}

int TournamentsService::GetCurrentRank(const std::string& tournamentId) const {
  const auto info = GetTournament(tournamentId);
  return info && info->Leaderboard
             ? shared::TopLeaderboardExtensions::GetRankForUser(*info->Leaderboard, firebaseService->GetCurrentUserId())
             : shared::TopLeaderboardExtensions::NoRank;
}

std::string TournamentsService::GetRankText(int rank, int maxRanks, bool hasRanked) const {
  if (!hasRanked) return "-";
  return rank < 0 ? std::to_string(maxRanks + 1) + "+" : shell::GetFormattedNumber(rank + 1);
}

int TournamentsService::GetFeatureUnlockLevel() const {
  return shared::GetUnlockLevel(*configService->Values().FeatureUnlock, TournamentsConstants::FeatureUnlockName);
}

}  // namespace meta
