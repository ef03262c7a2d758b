#pragma once

#include <map>

#include "backend/config/config_service.h"
#include "backend/firebase/firebase_settings.h"
#include "backend/firebase/listeners.h"
#include "base/container.h"
#include "foundation/view_sequence.h"
#include "interfaces/leagues.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

// Keeps a league up to date. The board changes with the season and with the player's division.
class LeagueListener final : public base::Owner {
 public:
  LeagueListener(std::shared_ptr<interfaces::League> listenedLeague) : league(std::move(listenedLeague)) {}
  // Ends when the season and the player's place have arrived.
  base::Task<> Init();
  const std::shared_ptr<interfaces::League>& GetLeague() const { return league; }
  void Dispose();

 private:
  void OnParticipant(const platform::DocumentSnapshot& document);
  void OnLeagueInfo(const platform::DocumentSnapshot& document);
  void OnLeaderboard(const platform::DocumentSnapshot& document);
  void FollowLeaderboard(const std::string& path);
  template <class Message>
  void Tell();

  std::shared_ptr<interfaces::League> league;
  std::string leaderboardPath;
  backend::DocumentListener participantListener, leagueInfoListener, leaderboardListener;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<foundation::IMessageBus> messageBus;
};

class LeaguesService final : public interfaces::ILeaguesService, public base::Owner {
 public:
  void Dispose();

  base::Task<> StartService() override;
  base::Task<std::shared_ptr<const interfaces::League>> GetLeagueAsync(std::string leagueId) override;
  std::shared_ptr<const interfaces::League> GetLeague(const std::string& leagueId) const override;
  void CheckPendingPromotions(std::function<void()> onComplete) override;
  void OpenLeagueScreen(const std::string& leagueId, const std::string& referrer) override;
  base::Task<std::optional<shared::FixedLeaderboard>> LoadLeaderboard(std::string documentPath) override;

 private:
  struct LoadedLeague {
    std::unique_ptr<LeagueListener> listener;
    // Callers that ask meanwhile wait for the same league.
    base::Task<> ready = base::Task<>::Done();
  };

  base::Task<> ShowSeasonResults();
  base::Task<> OpenScreen(std::string leagueId, std::string referrer);
  void TellThatLeagueIsNot(const std::string& leagueId, const std::string& state);

  std::map<std::string, LoadedLeague> leagues;
  base::Task<> seasonResults = base::Task<>::Done();
  base::Inject<base::Container> container;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::ConfigService> configService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<engine::ViewLoader> views;
  base::Inject<interfaces::UiCatalog> uiCatalog;
};

}  // namespace meta
