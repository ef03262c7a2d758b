#pragma once

#include <memory>
#include <optional>
#include <string>

#include "backend/config/feature_flags_service.h"
#include "backend/firebase/listeners.h"
#include "backend/functions/ticket_functions.h"
#include "base/container.h"
#include "foundation/fsm_factory.h"
#include "foundation/message_bus.h"
#include "foundation/ui_system.h"
#include "interfaces/app_service.h"
#include "interfaces/card_sprites.h"
#include "interfaces/fade_transition_service.h"
#include "interfaces/leagues.h"
#include "interfaces/main_state.h"
#include "interfaces/match_scene.h"
#include "interfaces/player_profile.h"
#include "interfaces/tables.h"
#include "interfaces/tickets.h"
#include "match/connection/match_connection.h"
#include "match/gameplay/gameplay.h"
#include "match/matchmaking/table_exit.h"
#include "shell/texts/localization.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// One table start of a player: the search, the match, and the way back. The game plays in the state "playing".
class MatchmakingStateChart final : public base::Owner {
 public:
  void Initialize();
  void Dispose();

 private:
  void CreateEvents(statechart::IFsmDomain& domain);
  void AddStates(statechart::IFsmEditor& editor);
  void AddCoreGameStates(statechart::IFsmEditor& editor);
  void AddTicketStates(statechart::IFsmEditor& editor);
  void AddSearchStates(statechart::IFsmEditor& editor, statechart::IFsmVertexEditor& cancelMatchmaking,
                       statechart::IFsmVertexEditor& searchFailed);
  void AddMatchStates(statechart::IFsmEditor& editor);

  void JoinNewGame();
  void JoinRunningGame();
  void ClearContextInitValues();
  base::Routine InitUi();
  base::Task<> OpenPlayerCountPopup();
  void DisposeMatchmaking();

  // --- The ticket
  base::Task<> CreateTicketAsync();
  platform::DocumentReference TicketDocument() const;
  void SubscribeToTicket();
  // Tells the player when the service is out of reach, which a search alone doesn't show.
  base::Routine WatchService();
  void OnTicket(const platform::DocumentSnapshot& document);
  bool IsTicketLost() const;
  // The match has gone on without the player, and may have ended long ago.
  bool IsSeatLost() const;
  void OnCancelMatchmaking(const MatchmakingMessages::CancelMatchmaking& message);
  base::Task<> CancelTicketAsync();
  // Gives back what was paid and tells the player why there is no match.
  base::Task<> SettleFailedSearch();
  std::string GetReasonForFailure() const;

  // --- The match
  base::Task<> LoadCardAssets();
  base::Task<> DownloadHumanPublicProfiles();
  void PublishMatchDataLoadedMessage();
  base::Task<> HandleMatchOver();

  base::Inject<interfaces::MatchMakingInitValues> matchMakingInitValues;
  base::Inject<interfaces::IMainState> mainState;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<IGameplayStateChart> gameplayStateChart;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IFsmFactory> fsmFactory;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<backend::TicketFunctions> ticketFunctions;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<interfaces::ITicketService> ticketService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  base::Inject<interfaces::IFadeTransitionService> fadeTransitionService;
  base::Inject<interfaces::ITableGroupProvider> tableGroupProvider;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<shell::L10N> l10n;
  base::Inject<MatchModel> matchModel;
  base::Inject<MatchConnection> connection;
  base::Inject<TableExit> tableExit;
  base::OptionalInject<interfaces::ICardAssetLoadingStrategy> cardAssetLoadingStrategy;
  base::Inject<shared::IPlayerAvatars> playerAvatars;
  backend::DocumentListener ticketListener;

  statechart::IFsmEvent* disposeStateChartEvent = nullptr;
  statechart::IFsmEvent* receivedTicketIdEvent = nullptr;
  statechart::IFsmEvent* ticketIdFailedEvent = nullptr;
  statechart::IFsmEvent* receivedTicketEvent = nullptr;
  statechart::IFsmEvent* receivedMatchDataEvent = nullptr;
  statechart::IFsmEvent* matchingCanceledEvent = nullptr;
  statechart::IFsmEvent* abortGameplayTimeoutEvent = nullptr;
  statechart::IFsmEvent* gameStateChangedEvent = nullptr;

  bool cancelMatchmakingRequested = false;
  // The id of the ticket to listen to. Empty until a new one is created.
  std::string subscribeToTicketId;
  bool isTicketGone = false;
  // The service found a match before it received the cancellation.
  bool isGameStillRunning = false;
  std::shared_ptr<statechart::IFsm> fsm;
};

}  // namespace match
