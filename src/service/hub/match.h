#pragma once

#include <map>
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
  // Called once, when the match is over, or can't go on: its record then lacks `GameOver`. May complete the record.
  using OnEnd = std::function<void(shared::Match& record)>;
  // Called when a player was away for so long that an agent has taken over his seat.
  using OnSeatLost = std::function<void(const shared::Match& record, const std::string& userId)>;

  Match(shared::Match matchRecord, std::optional<skat::PointPrice> price, const MatchHosts& hosts,
        const base::Clock& serviceClock, Alarms& serviceAlarms, OnEnd endListener, OnSeatLost seatListener);
  Match(const Match&) = delete;
  Match& operator=(const Match&) = delete;

  // The record as it is now. Players see it, so the seed of the cards is not in it.
  const shared::Match& Record();
  // With the scores of the rounds so far. For a player who left between two rounds, the match as it ended for him then.
  shared::Match SummaryFor(const std::string& userId);
  // How much of the match counts for the player: less than 1 if he left between two rounds.
  float PartPlayedBy(const std::string& userId) const;
  rules::CoreGamePlayerStatus StatusOf(const std::string& userId) const;
  // Whether there are cards and scores to see yet.
  bool HasStarted() const { return isStarted; }
  bool IsRunning() const { return isStarted && !isAborted && !record.GameStatus.GameOver; }
  // Whether it is over, with nothing more to show.
  bool IsOver() const { return record.GameStatus.GameOver && (isAborted || !host->IsStillShown()); }
  // Whether the match goes on, and no agent has taken over his seat.
  bool IsPlaying(const std::string& userId) const {
    return !record.GameStatus.GameOver && IsPlayedByHuman(record.GetPlayerIndex(userId));
  }
  // The player will not come back; an agent goes on for him.
  void Leave(const std::string& userId);

  // The client for the connection of this user, who must have a seat.
  std::unique_ptr<HubSession::Client> Connect(const std::string& userId);

  int SeatCount() const override { return static_cast<int>(record.PlayerOrder.size()); }
  const shared::CoreGameDefinition& Definition() const override { return definition; }
  std::optional<skat::PointPrice> PriceOfPoints() const override { return priceOfPoints; }
  const std::vector<std::string>& PlayerOrder() const override { return record.PlayerOrder; }
  bool IsPlayedByHuman(int seat) const override;
  bool HasCome(int seat) const override;
  base::TimePoint Now() const override { return utcAtStart + clock.SinceStart(); }
  Alarm After(base::Duration delay, std::function<void()> work) override;
  void Publish(std::vector<rules::CoreGameStep> copies) override;
  void PublishTo(int seat, rules::CoreGameStep step) override;
  void CountMove(int seat, bool isByHuman) override;
  void MissMove(int seat) override;
  void Finish(MatchResult result) override;

 private:
  // One player's connection. A player who connects again replaces it.
  class Connection;

  // Lets the host act. When it fails, the match is given up: everybody goes home, and gets his stake back unless the
  // result is already known.
  template <class Work>
  void Play(Work work);
  void Abort();
  shared::Match EndedWith(MatchResult result);

  void SetStatus(const std::string& userId, rules::CoreGamePlayerStatus status);
  void OnReady(Connection& connection, int lastIndex);
  void TellWhoIsThere();
  // Tells the others, too, if they saw him asleep.
  void WakeUp(const std::string& userId);
  void OnReplayed(int seat);
  void OnMessage(int seat, const rules::CoreGamePlayerMessage& message);
  void Chat(int seat, const std::string& context, const std::string& key);
  bool MayChat(int seat);
  void StartWhenComplete();
  void StartWithoutLatecomers();

  shared::Match record;
  // By user id.
  std::map<std::string, shared::Match> endedEarly;
  const shared::CoreGameDefinition definition;
  const std::optional<skat::PointPrice> priceOfPoints;
  const base::Clock& clock;
  // The table keeps its own time: turns end when the players were told they would, even if the machine's clock is
  // corrected meanwhile.
  const base::TimePoint utcAtStart;
  Alarms& alarms;
  std::vector<std::vector<rules::CoreGameStep>> steps;
  std::vector<Connection*> connections;
  // The humans who are there.
  std::set<int> readySeats;
  std::unique_ptr<MatchHost> host;
  bool isStarted = false;
  // The match no longer waits for players who are not there yet.
  bool hasWaitedEnough = false;
  bool isAborted = false;
  Alarm startWait;
  // By seat: when its next chat line would be due at an even pace.
  std::vector<base::Duration> chatDue;
  // By seat: a turn that ends before this time doesn't count as missed.
  std::vector<base::Duration> excusedUntil;
  OnEnd onEnd;
  OnSeatLost onSeatLost;
};

}  // namespace service
