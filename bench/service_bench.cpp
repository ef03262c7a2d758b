// How many calls the service answers over loopback, and how long a write takes to reach who listens:
//   service_bench [SECONDS]
// The last column compares with the same exchange on a server that does nothing but answer.

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <fmt/format.h>
#include <thread>

#include "base/codec.h"
#include "service/bare_app.h"
#include "service/server.h"
#include "service/service.h"

namespace {

using Clock = std::chrono::steady_clock;

// Answers as many bytes as the service does, without looking at the question.
class Echo final : public service::WebHandler {
 public:
  service::WebReply Answer(const service::WebRequest&) override { return {200, std::string(80, ' '), {}}; }
  service::WebReply Refuse(int status, std::string) override { return {status, "", {}}; }
  std::unique_ptr<service::TextSession> Open(const service::WebRequest&, service::TextPeer&,
                                             service::WebReply&) override {
    return nullptr;
  }
};

// Calls a second that `clients` apps make together, each from its own threads.
double Measure(const std::string& address, int clients, double seconds, const std::string& route,
               const std::string& body) {
  std::atomic<int> ready = 0;
  std::atomic<long> calls = 0;
  std::atomic<bool> isOver = false;
  std::vector<std::thread> apps;
  for (int client = 0; client < clients; ++client) {
    apps.emplace_back([&, client] {
      service::AppNetwork network;
      service::BareApp app(network, address);
      if (!route.empty()) {
        app.SignIn();
        app.Post("Login", "{}");
      }
      ++ready;
      while (ready < clients) std::this_thread::yield();
      for (long call = 0; !isOver; ++call) {
        const auto reply = app.Post(route, body, std::to_string(client) + '-' + std::to_string(call));
        if (reply.Status != 200) throw base::Error("Refused: " + reply.Body + reply.ErrorText);
        ++calls;
      }
    });
  }
  while (ready < clients) std::this_thread::yield();
  calls = 0;
  const auto start = Clock::now();
  std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
  const double rate = static_cast<double>(calls) / std::chrono::duration<double>(Clock::now() - start).count();
  isOver = true;
  for (std::thread& app : apps) app.join();
  return rate;
}

void MeasureListener(const std::string& address) {
  service::AppNetwork network;
  service::BareApp app(network, address);
  app.SignIn();
  service::DocumentTalk writer(network, address, app.session.IdToken);
  service::DocumentTalk reader(network, address, app.session.IdToken);
  reader.Send({.Id = 1, .Operation = shared::DocumentOperation::Listen, .Path = app.Own("UserPrefs")});
  reader.Next();
  std::vector<double> times;
  for (int write = 0; write < 1000; ++write) {
    const auto start = Clock::now();
    writer.Send({.Id = 2,
                 .Operation = shared::DocumentOperation::Write,
                 .Path = app.Own("UserPrefs"),
                 .Fields = base::FreeValue(shared::DocumentToJson(shared::DocumentMap{{"Count", write}}))});
    reader.Next();
    times.push_back(std::chrono::duration<double, std::milli>(Clock::now() - start).count());
  }
  std::sort(times.begin(), times.end());
  fmt::print("write to callback    {:8.2f} ms in the middle, {:.2f} ms for 99 of 100\n", times[times.size() / 2],
             times[times.size() * 99 / 100]);
}

}  // namespace

int main(int count, char** arguments) {
  const double seconds = count > 1 ? std::atof(arguments[1]) : 2;
  const auto folder = std::filesystem::temp_directory_path() / ("bench-" + base::ToHex(base::RandomBytes(6)));
  {
    const service::Service running({.folder = folder});
    const std::string address = shared::GameAddress(running.Info(), "skt");
    Echo echo;
    service::Server bare(echo, "127.0.0.1", 0);
    std::thread bareThread([&] { bare.Run([] {}); });
    for (const int clients : {1, 8}) {
      const double most = Measure("http://" + bare.Address(), clients, seconds, "", "{}");
      const double reads = Measure(address, clients, seconds, "GetVariants", "{}");
      const double writes = Measure(address, clients, seconds, "SetPlayerRegion", R"({"PlayerRegion":"BY"})");
      fmt::print("{} client{}   reading {:8.0f} calls/s, {:.2f} of the bare server's {:.0f}\n", clients,
                 clients == 1 ? " " : "s", reads, reads / most, most);
      fmt::print("            writing {:8.0f} calls/s, {:.2f}\n", writes, writes / most);
    }
    bare.Stop();
    bareThread.join();
    MeasureListener(address);
  }
  std::filesystem::remove_all(folder);
}
