#include "match/install.h"

#include "match/connection/cost_of_leaving.h"
#include "match/gameplay/match_chat_model.h"
#include "match/match_scene.h"
#include "match/matchmaking/matchmaking_tips_service.h"
#include "match/matchmaking/ticket_service.h"

namespace match {

void InstallMatchmaking(base::Container& startScene, std::vector<std::string> tips) {
  startScene.Single<MatchmakingTipsService>(std::move(tips));
  startScene.Single<TicketService, interfaces::ITicketService>();
  startScene.Single<CostOfLeaving>();
  startScene.Single<MatchChatModel>();
}

void InstallMatches(base::Container& startScene, std::function<void(base::Container& match)> install) {
  startScene.Single<MatchScene, interfaces::IMatchScene>(std::move(install));
}

}  // namespace match
