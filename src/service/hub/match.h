#pragma once

#include <set>
#include <string>
#include <vector>

#include "service/hub/hub_session.h"
#include "service/hub/match_host.h"

namespace service {

// One running match: who sits where, every step so far, and the connections of its players. The game's host decides
// what happens.
class Match final : public MatchTable, public std::enable_shared_from_this<Match> {
 public:
  Match(shared::Match matchRecord, const MatchHosts& hosts, const base::Clock& serviceClock, Alarms& serviceAlarms);
  Match(const Match&) = delete;
  Match& operator=(const Match&) = delete;

  // The record as it is now. Players see it, so the seed of the cards is not in it.
  const shared::Match& Record();
  rules::CoreGamePlayerStatus StatusOf(const std::string& userId) const;
  // Whether the player has taken his seat in a running match.
  bool HasPlayed(const std::string& userId) const;
  // The player will not come back; an agent goes on for him.
  void Leave(const std::string& userId);

  // What stands behind the connection of this user, who must have a seat.
  std::unique_ptr<HubSession::Client> Connect(const std::string& userId);

  int SeatCount() const override { return static_cast<int>(record.PlayerOrder.size()); }
  const shared::CoreGameDefinition& Definition() const override { return definition; }
  const std::vector<std::string>& PlayerOrder() const override { return record.PlayerOrder; }
  bool IsPlayedByHuman(int seat) const override;
  base::TimePoint Now() const override { return clock.UtcNow(); }
  Alarm After(base::Duration delay, std::function<void()> work) override {
    return alarms.After(delay, std::move(work));
  }
  void Publish(std::vector<rules::CoreGameStep> copies) override;
  void PublishTo(int seat, rules::CoreGameStep step) override;
  void MissMove(int seat) override;
  void Finish(MatchResult result) override;

 private:
  // One player's connection. A player who connects again replaces it.
  class Connection;

  bool IsRunning() const { return isStarted && !record.GameStatus.GameOver; }
  void SetStatus(const std::string& userId, rules::CoreGamePlayerStatus status);
  void SetActive(const std::string& userId);
  void OnReady(Connection& connection, int lastIndex);
  void OnReplayed(int seat);
  void OnMessage(int seat, const rules::CoreGamePlayerMessage& message);
  void Chat(int seat, const std::string& context, const std::string& key);
  void StartWhenComplete();

  shared::Match record;
  const shared::CoreGameDefinition definition;
  const base::Clock& clock;
  Alarms& alarms;
  std::vector<std::vector<rules::CoreGameStep>> steps;
  std::vector<Connection*> connections;
  std::set<int> readySeats;
  std::unique_ptr<MatchHost> host;
  bool isStarted = false;
  Alarm startWait;
};

}  // namespace service
