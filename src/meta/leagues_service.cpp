#include "meta/leagues_service.h"

#include "base/collections.h"
#include "base/log.h"
#include "base/wait.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/firebase/document_record.h"

namespace meta {

using interfaces::League;
using interfaces::LeaguesMessages;
using interfaces::UiCanvasList;
using shared::LeagueIds;
using shared::LeaguesConstants;

base::Task<> LeagueListener::Init() {
  const std::string& root = firebaseSettings->RootDocumentPath;
  const auto documents = firebaseService->Firestore();
  const auto participant = participantListener.StartListenAsync(
      documents.Document(LeaguesConstants::GetParticipantInfoPath(root, league->LeagueId, league->UserId)),
      [this](const auto& document) { OnParticipant(document); });
  const auto leagueInfo = leagueInfoListener.StartListenAsync(
      documents.Document(LeaguesConstants::GetLeagueInfoPath(root, league->LeagueId)),
      [this](const auto& document) { OnLeagueInfo(document); });
  co_await participant;
  co_await leagueInfo;
}

void LeagueListener::Dispose() {
  participantListener.StopListen();
  leagueInfoListener.StopListen();
  leaderboardListener.StopListen();
}

template <class Message>
void LeagueListener::Tell() {
  Message message;
  message.League = league;
  messageBus->PublishOnMainThread(std::move(message));
}

void LeagueListener::OnParticipant(const platform::DocumentSnapshot& document) {
  league->ParticipantInfo = document.Exists() ? shared::FromDocument<shared::ParticipantInfo>(document.ToDictionary())
                                              : shared::ParticipantInfo{};
  Tell<LeaguesMessages::ParticipantInfoUpdated>();
  FollowLeaderboard(league->ParticipantInfo->LeaderboardRef.Path);
}

void LeagueListener::FollowLeaderboard(const std::string& path) {
  if (!path.empty() && path == leaderboardPath) return;
  leaderboardPath = path;
  leaderboardListener.StopListen();
  league->Leaderboard.reset();
  if (path.empty()) return Tell<LeaguesMessages::LeaderboardUpdated>();
  leaderboardListener.StartListen(firebaseService->Firestore().Document(path),
                                  [this](const auto& document) { OnLeaderboard(document); });
}

void LeagueListener::OnLeagueInfo(const platform::DocumentSnapshot& document) {
  if (document.Exists()) league->LeagueInfo = shared::FromDocument<shared::LeagueInfo>(document.ToDictionary());
  Tell<LeaguesMessages::LeagueInfoUpdated>();
}

void LeagueListener::OnLeaderboard(const platform::DocumentSnapshot& document) {
  league->Leaderboard.reset();
  if (document.Exists()) league->Leaderboard = shared::FromDocument<shared::FixedLeaderboard>(document.ToDictionary());
  Tell<LeaguesMessages::LeaderboardUpdated>();
}

void LeaguesService::Dispose() {
  for (const auto& [id, league] : leagues) league.listener->Dispose();
}

// A league that can't be read must not keep the player out of the lobby.
base::Task<> LeaguesService::StartService() {
  try {
    co_await GetLeagueAsync(LeagueIds::Permanent);
  } catch (const base::Error& error) {
    base::LogError("The league can't be loaded: {}", error.what());
  }
}

base::Task<std::shared_ptr<const League>> LeaguesService::GetLeagueAsync(std::string leagueId) {
  if (!leagues.contains(leagueId)) {
    const auto* definition =
        base::FindBy(*configService->Values().Leagues, &shared::LeagueDefinition::LeagueId, leagueId);
    if (!definition) {
      base::LogWarning("LeagueDefinition not found");
      co_return nullptr;
    }
    auto league = std::make_shared<League>();
    league->LeagueId = leagueId;
    league->LeagueDefinition = *definition;
    league->UserId = firebaseService->GetCurrentUserId();
    LoadedLeague& loaded = leagues[leagueId];
    loaded.listener = container->Create<LeagueListener>(std::move(league));
    loaded.ready = loaded.listener->Init();
  }
  co_await leagues.at(leagueId).ready;
  co_return leagues.at(leagueId).listener->GetLeague();
}

std::shared_ptr<const League> LeaguesService::GetLeague(const std::string& leagueId) const {
  const auto found = leagues.find(leagueId);
  return found != leagues.end() && found->second.ready.IsDone() ? found->second.listener->GetLeague() : nullptr;
}

void LeaguesService::CheckPendingPromotions(std::function<void()> onComplete) {
  if (seasonResults.IsDone()) seasonResults = ShowSeasonResults();
  if (onComplete) base::CallAfter(*this, seasonResults, std::move(onComplete)).Forget();
}

base::Task<> LeaguesService::ShowSeasonResults() {
  std::vector<foundation::AnyUiData> pending;
  for (const auto& [id, league] : leagues) {
    const auto& participant = league.listener->GetLeague()->ParticipantInfo;
    if (!participant) continue;
    for (const shared::SeasonResult& result : participant->PendingSeasonResults)
      pending.emplace_back(interfaces::LeagueSeasonEndedPopupUiData{{}, id, result});
  }
  return foundation::ShowInTurn(*this, *uiSystem, *views, uiCatalog->LeagueSeasonEndPopup,
                                UiCanvasList::ForegroundScreens, std::move(pending));
}

void LeaguesService::OpenLeagueScreen(const std::string& leagueId, const std::string& referrer) {
  OpenScreen(leagueId, referrer).Forget();
}

base::Task<> LeaguesService::OpenScreen(std::string leagueId, std::string referrer) {
  const auto league = co_await GetLeagueAsync(leagueId);
  if (!league || !league->LeagueInfo) co_return TellThatLeagueIsNot(leagueId, "loaded");
  if (!league->LeagueInfo->IsRunning(base::MainLoop::Current().GetClock().UtcNow()))
    co_return TellThatLeagueIsNot(leagueId, "running");
  CheckPendingPromotions([this, referrer] {
    uiSystem->OpenMultipleCloseAllOthers({&uiCatalog->LeagueScreen}, UiCanvasList::Screens,
                                         {interfaces::LeagueScreenUiData{{}, LeagueIds::Permanent, referrer}});
  });
}

void LeaguesService::TellThatLeagueIsNot(const std::string& leagueId, const std::string& state) {
  messageBus->PublishOnMainThread(interfaces::BlimpMessages::Show{{}, "League: " + leagueId + " is not " + state});
}

base::Task<std::optional<shared::FixedLeaderboard>> LeaguesService::LoadLeaderboard(std::string documentPath) {
  const auto document = co_await firebaseService->Firestore().Document(documentPath).GetSnapshotAsync();
  if (!document.Exists()) co_return std::nullopt;
  co_return shared::FromDocument<shared::FixedLeaderboard>(document.ToDictionary());
}

}  // namespace meta
