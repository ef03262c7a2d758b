#include "service/service.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <unistd.h>

#include "base/codec.h"
#include "base/file.h"
#include "base/json.h"
#include "base/log.h"
#include "service/envelope.h"
#include "shared/wire/troubles.h"

namespace service {
namespace {

// Room for a game's write-ahead log, which grows to about this size before its first checkpoint.
constexpr std::uintmax_t LeastSpace = 4 << 20;

std::string MakeFolder(const ServiceOptions& options) {
  if (!std::filesystem::is_directory(options.design)) throw base::Error("There is no game design in " + options.design);
  const std::string& folder = options.folder;
  base::MakePrivateFolder(folder);
  if (std::filesystem::space(folder).available < LeastSpace) throw base::Error("There is no space left in " + folder);
  return folder;
}

// The salt of earlier runs stays: the devices that know it keep their accounts.
std::string LoadGuestSalt(const std::string& folder) {
  const auto earlier = shared::ReadServiceInfo(folder);
  if (earlier && !earlier->GuestSalt.empty()) return earlier->GuestSalt;
  return base::ToHex(base::RandomBytes(16));
}

std::uint16_t PortOf(std::string_view address) {
  std::uint16_t port = 0;
  std::from_chars(address.data() + address.rfind(':') + 1, address.data() + address.size(), port);
  return port;
}

}  // namespace

// One WebSocket and its game. Keeps a game that has ended alive until its last conversation is closed.
class Service::Conversation final : public TextSession {
 public:
  Conversation(Service& service, std::shared_ptr<Game> sessionGame, TextPeer& sessionPeer,
               std::unique_ptr<TextSession> gameSession)
      : game(std::move(sessionGame)),
        peer(sessionPeer),
        session(std::move(gameSession)),
        conversations(service.conversations) {
    conversations.insert(this);
  }
  ~Conversation() override { conversations.erase(this); }

  void OnText(const std::string& text) override { session->OnText(text); }
  std::string_view PlayerId() const override { return session->PlayerId(); }
  bool IsAtTable() const override { return session->IsAtTable(); }

  const std::shared_ptr<Game> game;
  TextPeer& peer;

 private:
  std::unique_ptr<TextSession> session;
  std::set<Conversation*>& conversations;
};

Service::Service(ServiceOptions serviceOptions, std::unique_ptr<base::Clock> serviceClock)
    : options(std::move(serviceOptions)),
      lock(MakeFolder(options) + '/' + shared::ServiceInfo::RunningLock),
      clock(serviceClock ? std::move(serviceClock) : std::make_unique<base::SystemClock>()),
      alarms(*clock),
      surroundings{*clock,
                   alarms,
                   LoadGuestSalt(options.folder),
                   options.country,
                   options.version,
                   options.design,
                   options.hosts,
                   options.videos,
                   options.allowsCheats,
                   options.allowsCheats || options.host == LoopbackAddress},
      server(Listen()) {
  base::WritePrivateFile(std::filesystem::path(options.folder) / shared::ServiceInfo::FileName,
                         base::ToJson(Info(), {.indented = true}) + '\n');
  thread = std::thread([this] { server->Run([this] { Tick(); }); });
}

Service::~Service() {
  server->Stop();
  thread.join();
  server.reset();
}

shared::ServiceInfo Service::Info() const {
  return {server->Address(), surroundings.guestSalt, getpid(), options.build};
}

bool Service::IsInUse() const {
  bool isInUse = server->HasGuests();
  if (isInUse) return true;
  server->RunThere([&] {
    isInUse = std::any_of(games.begin(), games.end(),
                          [](const auto& entry) { return entry.second && entry.second->IsPlayed(); });
  });
  return isInUse;
}

std::unique_ptr<Server> Service::Listen() {
  if (!lock.TryOwn()) throw FolderInUse("Another service works in " + options.folder);
  WebHandler& handler = *this;
  const auto earlier = options.port == 0 ? shared::ReadServiceInfo(options.folder) : std::nullopt;
  if (earlier) {
    try {
      return std::make_unique<Server>(handler, options.host, PortOf(earlier->Address));
    } catch (const base::Error&) {
      // Another program has the port now.
    }
  }
  return std::make_unique<Server>(handler, options.host, options.port);
}

void Service::Tick() {
  alarms.Ring();
  EndDamagedGames();
}

std::shared_ptr<Game> Service::FindGame(std::string_view path, std::string_view& address) {
  const auto idEnd = path.find('/', 1);
  if (!path.starts_with('/') || idEnd == std::string_view::npos) return nullptr;
  address = path.substr(idEnd + 1);
  for (const shared::GameId id :
       {shared::GameId::Skat, shared::GameId::MauMau, shared::GameId::Tarot, shared::GameId::Romme}) {
    if (path.substr(1, idEnd - 1) != shared::ShortIdOf(id)) continue;
    auto& game = games[id];
    if (!game) game = StartGame(id);
    return game;
  }
  return nullptr;
}

std::string Service::DatabaseOf(shared::GameId id) const {
  return options.folder + '/' + std::string(shared::ShortIdOf(id)) + ".db";
}

std::shared_ptr<Game> Service::StartGame(shared::GameId id) {
  try {
    return std::make_shared<Game>(id, DatabaseOf(id), surroundings);
  } catch (const DatabaseDamaged&) {
    base::LogException(std::current_exception(), DatabaseOf(id));
  }
  PutDatabaseAside(id);
  return std::make_shared<Game>(id, DatabaseOf(id), surroundings);
}

void Service::PutDatabaseAside(shared::GameId id) {
  const std::string file = DatabaseOf(id);
  const auto aside = PutAside(file, clock->UtcNow());
  base::LogError("{} is damaged. It now lies in {}, and the game begins anew.", file, aside.string());
}

void Service::EndDamagedGames() {
  for (auto& [id, game] : games) {
    if (!game || !game->IsDamaged()) continue;
    for (Conversation* conversation : conversations)
      if (conversation->game == game) conversation->peer.Close("The game begins anew");
    game.reset();
    try {
      PutDatabaseAside(id);
    } catch (const std::exception&) {
      base::LogException(std::current_exception(), DatabaseOf(id));
    }
  }
}

WebReply Service::Answer(const WebRequest& request) {
  std::string_view address;
  try {
    if (const auto game = FindGame(request.path, address)) return game->Answer(request, address);
    return Refuse(400, "There is no such game");
  } catch (const DatabaseFull&) {
    base::LogException(std::current_exception(), request.path);
    return Failure(507, shared::RequestErrorCode::Failed, shared::DiskFull, clock->UtcNow(), options.version);
  } catch (const std::exception& error) {
    base::LogException(std::current_exception(), request.path);
    return Refuse(500, "The service failed");
  }
}

WebReply Service::Refuse(int status, std::string reason) {
  return Failure(status, shared::RequestErrorCode::InvalidData, std::move(reason), clock->UtcNow(), options.version);
}

std::unique_ptr<TextSession> Service::Open(const WebRequest& request, TextPeer& peer, WebReply& refusal) {
  std::string_view address;
  const auto game = FindGame(request.path, address);
  if (!game) {
    refusal = Refuse(400, "There is no such game");
    return nullptr;
  }
  auto session = game->Open(request, address, peer, refusal);
  return session ? std::make_unique<Conversation>(*this, game, peer, std::move(session)) : nullptr;
}

}  // namespace service
