// The part of the chart that seats the players and settles the match when it is over.

#include "base/log.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "match/gameplay/match_views.h"
#include "match/matchmaking/matchmaking_state_chart.h"
#include "shared/design/player_avatars.h"

namespace match {

using interfaces::UiCanvasList;

base::Task<> MatchmakingStateChart::LoadCardAssets() {
  if (cardAssetLoadingStrategy) co_await cardAssetLoadingStrategy->LoadCardAssets(matchModel->Ticket);
}

base::Task<> MatchmakingStateChart::DownloadHumanPublicProfiles() {
  auto& profiles = matchModel->PublicProfiles;
  profiles.clear();
  const std::vector<std::string> humanIds = matchModel->Match.HumanIds;
  for (const std::string& userId : humanIds) {
    // A player whose profile is gone still gets a seat and a name.
    const auto profile = co_await playerProfileService->FetchPublicProfile(userId);
    profiles[userId] = profile ? *profile : playerProfileService->CreateFakePlayerBotPublicProfile(userId, {});
  }
  // No two agents share a name, and no agent looks like another player.
  std::vector<std::string> blockedNames;
  std::vector<std::string> faces;
  for (const auto& [userId, profile] : profiles) faces.push_back(profile.Avatar);
  for (const auto& [userId, status] : matchModel->Match.GameStatus.PlayerStatus) {
    if (status != static_cast<int>(rules::CoreGamePlayerStatus::AgentFromBeginning)) continue;
    shared::PublicProfile agent = playerProfileService->CreateFakePlayerBotPublicProfile(userId, blockedNames);
    agent.Avatar = shared::FindFreeAvatar(*playerAvatars, agent.Avatar, faces);
    blockedNames.push_back(agent.PlayerName);
    faces.push_back(agent.Avatar);
    profiles[userId] = std::move(agent);
  }
}

void MatchmakingStateChart::PublishMatchDataLoadedMessage() {
  messageBus->PublishOnMainThread(
      MatchmakingMessages::MatchDataLoaded{{}, firebaseService->GetCurrentUserId(), matchModel->shared_from_this()});
}

base::Task<> MatchmakingStateChart::HandleMatchOver() {
  messageBus->PublishOnMainThread(MatchmakingMessages::MatchOver{{}, matchModel->shared_from_this()});
  messageBus->PublishOnMainThread(interfaces::FlyingRewardsMessages::ClearTargets{});
  for (const auto* layer : {&UiCanvasList::Popups, &UiCanvasList::GameplayPopups, &UiCanvasList::Chat}) {
    uiSystem->CloseAllByLayer(*layer);
  }

  MatchEndPopupUiData data;
  data.MyUserId = firebaseService->GetCurrentUserId();
  data.MatchModel = matchModel->shared_from_this();
  data.PressedBackToLobbyAction = tableExit->BackToLobbyAction();
  data.PressedRematchAction = tableExit->RematchAction();
  if (const auto* profile = playerProfileService->MyPublicProfile()) data.XpInfoBefore = {profile->Level, profile->Xp};
  // Loaded at sign-in. If the league is missing, the result doesn't wait for it.
  if (const auto league = leaguesService->GetLeague(shared::LeagueIds::Permanent)) {
    data.LeagueInfoBefore = {.LeagueId = league->LeagueId,
                             .LeagueUnlocked = data.XpInfoBefore.Level >= league->LeagueDefinition.MinLevel,
                             .LeaguePoints = league->GetCurrentScore(),
                             .Rank = league->GetCurrentRank(),
                             .PromotionStatus = league->GetCurrentPromotionStatus(),
                             .Leaderboard = league->Leaderboard};
  }

  interfaces::ITicketService::ResolveReply reply{.ErrorCode = shared::RequestErrorCode::Failed};
  try {
    reply = co_await ticketService->ResolveTicket(matchModel->Ticket.Id, false, shared::FinishedFromValue::MatchOver);
  } catch (const std::exception& error) {
    base::LogError("The match is not settled: {}", error.what());
  }
  // Without a result there is nothing to see here; the next sign-in settles the ticket.
  if (!reply.IsSuccess() || !reply.Payload) {
    co_await tableExit->SwitchToLobby("BackToLobby");
    co_return;
  }
  // A refund comes without a match: then the last step's record is the best there is.
  if (reply.Payload->Match) matchModel->Match = *reply.Payload->Match;
  data.Rewards = std::move(reply.Payload->Rewards);
  uiSystem->Open(uiCatalog->MatchEndPopup, UiCanvasList::Screens, std::move(data));
}

}  // namespace match
