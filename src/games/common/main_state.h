#pragma once

#include "backend/appengine/tracker.h"
#include "backend/config/feature_flags_service.h"
#include "foundation/message_bus.h"
#include "foundation/ui_system.h"
#include "games/common/onboarding_state_chart.h"
#include "interfaces/app_service.h"
#include "interfaces/audio.h"
#include "interfaces/card_sprites.h"
#include "interfaces/collections.h"
#include "interfaces/competitions.h"
#include "interfaces/crm.h"
#include "interfaces/fade_transition_service.h"
#include "interfaces/inbox.h"
#include "interfaces/leagues.h"
#include "interfaces/main_state.h"
#include "interfaces/match_scene.h"
#include "interfaces/missions.h"
#include "interfaces/offers.h"
#include "interfaces/player_profile.h"
#include "interfaces/sticker_collection.h"
#include "interfaces/tickets.h"
#include "match/connection/cost_of_leaving.h"
#include "shell/texts/localization.h"

namespace interfaces {
struct UiCatalog;
}
namespace shell {
struct AlertPopupUiData;
}

namespace games {

// The app after its start-up: loads the player's data, offers to rejoin a match that is still running, leads through
// the first steps, then alternates between lobby and matches.
class MainState final : public interfaces::IMainState, public base::Owner {
 public:
  // See Game::DefaultDeck.
  explicit MainState(std::string defaultDeckId = {}) : defaultDeck(std::move(defaultDeckId)) {}

  void SetupStateChart(const statechart::FsmCreateArgs& args) override;
  statechart::IFsmEvent& StartCoreGameEvent() const override { return *startCoreGameEvent; }
  statechart::IFsmEvent& SwitchToMetaGameEvent() const override { return *switchToMetaGameEvent; }

 private:
  void AddLobbyStates(statechart::IFsmEditor& editor);

  base::Task<> LoadUserData();
  base::Routine LoadCommonUi();
  base::Task<> LoadDefaultCards();
  void StartupComplete();
  void AskToRejoinRunningGame();
  base::Task<> LeaveRunningGame();

  base::Routine LoadMetaGameUi();
  void StartMetaGameListeners();
  void StopMetaGameListeners();
  void TellOfMissedMatches(std::function<void()> onComplete);
  shell::AlertPopupUiData DescribeMissedMatch(const interfaces::MissedMatch& match) const;
  std::string DescribeResult(const interfaces::MissedMatch& match) const;
  void ShowPendingLevelUps(std::function<void()> onComplete);
  void CelebrateNewLevels();

  void StartMatch(const statechart::FsmArgs& args);
  void StopSounds() { audioService->StopAllSfxLoops(); }

  std::string defaultDeck;
  base::Routine celebration;
  statechart::IFsmEvent* startCoreGameEvent = nullptr;
  statechart::IFsmEvent* switchToMetaGameEvent = nullptr;
  statechart::IFsmEvent* rejoinRunningGameEvent = nullptr;
  statechart::IFsmEvent* leaveRunningGameEvent = nullptr;
  interfaces::MatchMakingInitValues matchMakingInitValues;
  // How the last match was left, until the lobby is open again.
  std::optional<interfaces::SwitchToMetaGameEventData> switchToMetaGameEventData;

  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IFadeTransitionService> fadeTransitionService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<interfaces::IMissionsService> missionsService;
  base::Inject<interfaces::ITrophyCollectionService> trophyCollectionService;
  base::Inject<interfaces::IInboxService> inboxService;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<interfaces::ITicketService> ticketService;
  base::Inject<interfaces::ICrmService> crmService;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  base::Inject<match::CostOfLeaving> costOfLeaving;
  base::Inject<backend::ITracker> tracker;
  base::OptionalInject<OnboardingStateChart> onboarding;
  base::Inject<interfaces::IMatchScene> matchScene;
};

}  // namespace games
