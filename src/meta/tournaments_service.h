#pragma once

#include <deque>
#include <functional>
#include <map>

#include "backend/config/config_service.h"
#include "backend/config/feature_flags_service.h"
#include "backend/firebase/firebase_settings.h"
#include "backend/firebase/listeners.h"
#include "backend/functions/tournaments_functions.h"
#include "base/container.h"
#include "foundation/view_sequence.h"
#include "interfaces/competitions.h"
#include "interfaces/inventory.h"
#include "interfaces/main_state.h"
#include "interfaces/player_profile.h"
#include "interfaces/tables.h"
#include "shell/texts/localization.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

// Follows the scheduled tournaments and the player's part in them. All their time limits follow the device's clock.
class TournamentsService final : public interfaces::ITournamentsService, public base::Owner {
 public:
  void Dispose();

  base::Task<> StartService() override;
  interfaces::TournamentInfoList GetVisibleTournaments() const override;
  interfaces::TournamentInfoList GetRunningTournaments() const override;
  interfaces::TournamentInfoList GetJoinedTournaments() const override;
  std::shared_ptr<interfaces::TournamentInfo> GetClosestTournament() const override;
  std::shared_ptr<interfaces::TournamentInfo> GetNextTournament() const override;
  std::shared_ptr<interfaces::TournamentInfo> GetTournament(const std::string& tournamentId) const override;

  void JoinTournament(const std::string& tournamentId) override;
  void OpenTournamentScreen(bool openedAfterFinishedGame, const std::string& referrer) override;
  void PlayTournamentGame(const std::string& tournamentId, int gameIndex) override;
  void RestartTournament(const std::string& tournamentId) override;

  base::Task<> CheckPendingTournamentRewards() override;
  base::Task<shared::TopLeaderboard> GetLeaderboard(std::string tournamentId, bool forceRefresh) override;
  int GetCurrentRank(const std::string& tournamentId) const override;
  std::string GetRankText(int rank, int maxRanks, bool hasRanked) const override;
  int GetFeatureUnlockLevel() const override;

 private:
  using State = shared::TournamentState;
  struct Info final : interfaces::TournamentInfo {
    // The state at the last check.
    State HandledState = State::Unknown;
    bool CouldBeJoined = false;
    // The service was asked for the result, in this run of the app.
    bool WasFinishedByClient = false;
  };
  struct LoadedLeaderboard {
    shared::TopLeaderboard Leaderboard;
    base::TimePoint LastUpdated;
  };

  static base::TimePoint Now() { return base::MainLoop::Current().GetClock().UtcNow(); }

  base::Task<> Load();
  // Follows the tournaments that end between yesterday and a week from now.
  base::Task<> ListenToSchedule();
  template <class Record>
  void Follow(const platform::QuerySnapshot& changed, void (TournamentsService::*add)(const std::string&, Record));
  void AddTournament(const std::string& tournamentId, shared::Tournament tournament);
  void AddTournamentProgress(const std::string& tournamentId, shared::TournamentProgress progress);
  // Null, with a line in the log, when the design has no such tournament.
  std::shared_ptr<Info> Provide(const std::string& tournamentId, const std::string& definitionId);

  void TellOfUpdate();
  base::Routine TellInNextFrame();
  base::Task<> FollowTime();
  // Handles tournaments that have begun or ended since the last check, or can't be joined any more.
  base::Task<> HandleTransitions();
  base::Task<> CheckUnassignedTournaments();
  base::Task<> AssignTournament(std::string tournamentId);
  base::Task<> RefreshLeaderboard(std::string tournamentId);
  void StoreLeaderboard(const std::string& tournamentId, const shared::TopLeaderboard& leaderboard);
  interfaces::TournamentInfoList Select(const std::function<bool(const Info&, State)>& fits) const;

  void ShowEnd(interfaces::TournamentEndPopupUiData end);
  base::Task<> ShowEnds();
  bool CanPay(const std::vector<shared::Item>& cost);
  base::Task<> StartAgain(std::string tournamentId);
  void Tell(const std::string& text);

  std::map<std::string, std::shared_ptr<Info>> infos;
  std::map<std::string, LoadedLeaderboard> leaderboards;
  // The first is shown; the others wait for it.
  std::deque<interfaces::TournamentEndPopupUiData> ends;
  bool isInitialized = false;
  base::TimePoint scheduleDay;
  base::Routine telling;
  base::Task<> runningCheck = base::Task<>::Done();
  backend::QueryListener scheduledListener, progressListener;

  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<backend::ConfigService> configService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<backend::TournamentsFunctions> tournamentsFunctions;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<engine::ViewLoader> views;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IInventoryService> inventoryService;
  base::Inject<interfaces::IMainState> mainState;
  base::Inject<interfaces::ITableGroupProvider> tableGroupProvider;
  base::Inject<shell::L10N> l10n;
};

}  // namespace meta
