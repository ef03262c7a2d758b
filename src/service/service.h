#pragma once

#include <atomic>
#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <thread>

#include "base/clock.h"
#include "base/file_lock.h"
#include "service/alarms.h"
#include "service/game.h"
#include "service/server.h"
#include "shared/config/identities.h"
#include "shared/wire/service_info.h"

namespace service {

// Another service runs in the same folder; its address is there.
class FolderInUse : public base::Error {
 public:
  using Error::Error;
};

inline constexpr const char* LoopbackAddress = "127.0.0.1";

struct ServiceOptions {
  // Made when missing, for its owner alone.
  std::string folder;
  // Strangers reach it only when this is not the loopback address.
  std::string host = LoopbackAddress;
  // 0: the port of the last run, so that apps find it again; any free one when it is taken.
  std::uint16_t port = 0;
  std::string version = "1.0.0";
  // The folder of the games' data.
  std::string design = "assets/design";
  // Who hosts which rule set.
  MatchHosts hosts = {};
  // The videos that apps show, each after the short id of its game: "maum/free_chips". Others bring no reward.
  std::set<std::string> videos = {};
  // Functions that give players whatever they ask for.
  bool allowsCheats = false;
  // Where its players are, such as "DE", if that is known.
  std::string country = {};
  // See shared::ServiceInfo.
  std::string build = {};
};

// The whole service, for all games, on a thread of its own. Apps on the same machine find it through
// shared::ServiceInfo, a file in its folder.
class Service final : private WebHandler {
 public:
  explicit Service(ServiceOptions serviceOptions, std::unique_ptr<base::Clock> serviceClock = nullptr);
  Service(const Service&) = delete;
  Service& operator=(const Service&) = delete;
  ~Service();

  shared::ServiceInfo Info() const;
  // Whether anybody is connected or a match is running: nobody gets out of a match by closing his app. From any thread.
  bool IsInUse() const;
  // Returns when all that is due by now is done: for programs that step the service's clock.
  void DoWhatIsDue() {
    server->RunThere([this] { Tick(); });
  }

 private:
  WebReply Answer(const WebRequest& request) override;
  WebReply Refuse(int status, std::string reason) override;
  std::unique_ptr<TextSession> Open(const WebRequest& request, TextPeer& peer, WebReply& refusal) override;

  std::unique_ptr<Server> Listen();
  void Tick();

  class Conversation;
  // The game whose short id starts the path, and the rest of the path; null for an unknown one.
  std::shared_ptr<Game> FindGame(std::string_view path, std::string_view& address);
  std::string DatabaseOf(shared::GameId id) const;
  std::shared_ptr<Game> StartGame(shared::GameId id);
  // A damaged database doesn't repair itself: its game begins anew, with a new one.
  void PutDatabaseAside(shared::GameId id);
  void EndDamagedGames();

  ServiceOptions options;
  base::FileLock lock;
  std::unique_ptr<base::Clock> clock;
  Alarms alarms;
  Surroundings surroundings;
  std::map<shared::GameId, std::shared_ptr<Game>> games;
  std::set<Conversation*> conversations;
  // Destroyed before the games, which its connections use.
  std::unique_ptr<Server> server;
  std::thread thread;
};

}  // namespace service
