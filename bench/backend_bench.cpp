// Calls per second over loopback, with one client and with eight, relative to a bare server that only answers; and the
// time from a write to its listener.

#include <algorithm>
#include <fmt/format.h>
#include <thread>

#include "base/codec.h"
#include "platform/documents/document_client.h"
#include "platform/net/network.h"
#include "service/service.h"
#include "shared/wire/backend_response.h"

namespace {

constexpr std::chrono::seconds MeasuredTime{2};

double SecondsSince(std::chrono::steady_clock::time_point start) {
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// Sends as many bytes as the service, without looking at the request.
class BareServer final : private service::WebHandler {
 public:
  std::string Address() const { return "http://" + server.Address(); }
  ~BareServer() {
    server.Stop();
    thread.join();
  }

 private:
  service::WebReply Answer(const service::WebRequest&) override { return {200, std::string(80, ' '), {}}; }
  service::WebReply Refuse(int status, std::string) override { return {status, "", {}}; }
  std::unique_ptr<service::TextSession> Open(const service::WebRequest&, service::TextPeer&,
                                             service::WebReply&) override {
    return nullptr;
  }

  service::Server server{*this, "127.0.0.1", 0};
  std::thread thread{[this] { server.Run([] {}); }};
};

// One player's app, with a network thread of its own.
class Client final : public base::Owner {
 public:
  explicit Client(const std::string& gameAddress, const std::filesystem::path& session) : address(gameAddress) {
    network.Install(container);
    container.Single<platform::SignInClient, platform::ISignInClient>(address, session);
    container.Single<platform::DocumentClient, platform::IDocumentClient>(address);
    container.Start();
  }

  base::Task<> SignIn() {
    co_await container.Get<platform::ISignInClient>().SignInAnonymously();
    token = co_await container.Get<platform::ISignInClient>().GetIdToken(false);
    co_await Call("Login");
  }

  base::Task<> CallUntil(std::string route, std::chrono::steady_clock::time_point end) {
    while (std::chrono::steady_clock::now() < end) {
      co_await Call(route);
      ++calls;
    }
  }

  // Milliseconds from each write to the callback.
  base::Task<std::vector<double>> MeasureListener(int writes) {
    auto& documents = container.Get<platform::IDocumentClient>();
    const platform::DocumentReference preferences(
        documents, "Default/v1/UserPrefs/" + container.Get<platform::ISignInClient>().CurrentUser()->UserId);
    std::vector<double> times;
    auto start = std::chrono::steady_clock::now();
    const auto registration = preferences.Listen([&](const auto& document) {
      if (document.Exists()) times.push_back(SecondsSince(start) * 1000);
    });
    for (int write = 0; write < writes; ++write) {
      start = std::chrono::steady_clock::now();
      co_await preferences.MergeAsync({{"Count", write}});
    }
    co_return times;
  }

  int calls = 0;

 private:
  base::Task<> Call(std::string route) {
    const auto reply = co_await container.Get<platform::IHttpClient>().Send(
        {.Url = address + "//" + route, .Headers = {{"Authorization", "Bearer " + token}}, .Body = "{}"});
    if (reply.Outcome != platform::HttpOutcome::Success) throw base::Error(route + ": " + reply.ErrorText + reply.Body);
  }

  std::string address;
  std::string token;
  platform::Network network;
  base::Container container;
};

template <class T>
T Await(base::MainLoop& loop, base::Task<T> task) {
  while (!task.IsDone()) loop.RunFrame();
  return task.Result();
}

double MeasureCalls(base::MainLoop& loop, std::vector<std::unique_ptr<Client>>& clients, std::size_t count,
                    const std::string& route) {
  std::vector<base::Task<>> running;
  const auto start = std::chrono::steady_clock::now();
  for (std::size_t client = 0; client < count; ++client) {
    clients[client]->calls = 0;
    running.push_back(clients[client]->CallUntil(route, start + MeasuredTime));
  }
  for (const auto& task : running) Await(loop, task);
  int calls = 0;
  for (std::size_t client = 0; client < count; ++client) calls += clients[client]->calls;
  return calls / SecondsSince(start);
}

void Run(const std::filesystem::path& folder) {
  const service::Service service({.folder = folder.string()});
  base::SystemClock clock;
  base::MainLoop loop{clock};
  std::vector<std::unique_ptr<Client>> clients;
  for (int client = 0; client < 8; ++client) {
    clients.push_back(std::make_unique<Client>(shared::GameAddress(service.Info(), "skt"),
                                               folder / fmt::format("session{}", client)));
    Await(loop, clients.back()->SignIn());
  }
  const BareServer bareServer;
  std::vector<std::unique_ptr<Client>> bareClients;
  for (int client = 0; client < 8; ++client)
    bareClients.push_back(std::make_unique<Client>(bareServer.Address(), folder / "none"));
  for (const std::size_t count : {std::size_t{1}, clients.size()}) {
    const double most = MeasureCalls(loop, bareClients, count, "");
    for (const char* route : {"GetVariants", "Login"}) {
      const double calls = MeasureCalls(loop, clients, count, route);
      fmt::print("{:<12} {} client{}  {:8.0f} calls/s, {:.2f} of the bare server\n", route, count,
                 count == 1 ? " " : "s", calls, calls / most);
    }
  }
  auto times = Await(loop, clients[0]->MeasureListener(500));
  std::sort(times.begin(), times.end());
  fmt::print("write to listener   median {:.2f} ms, slowest {:.2f} ms\n", times[times.size() / 2], times.back());
}

}  // namespace

int main() {
  const auto folder = std::filesystem::temp_directory_path() / ("backend_bench_" + base::ToHex(base::RandomBytes(4)));
  std::filesystem::create_directories(folder);
  int result = 0;
  try {
    Run(folder);
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    result = 1;
  }
  std::filesystem::remove_all(folder);
  return result;
}
