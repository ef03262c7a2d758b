// Runs the service alone, for apps on this or, with --host, on other machines.

#include <charconv>
#include <csignal>
#include <iostream>
#include <string_view>

#include "service/hub/hosts.h"
#include "service/service.h"

namespace {

constexpr const char* Usage =
    "cardservice [--port NUMBER] [--data FOLDER] [--host ADDRESS] [--design FOLDER] [--cheats]\n";

service::ServiceOptions ReadOptions(int count, char** arguments) {
  service::ServiceOptions options{.folder = service::DefaultServiceFolder(), .hosts = service::AllHosts()};
  for (int i = 1; i < count; ++i) {
    const std::string_view name = arguments[i];
    if (name == "--cheats") {
      options.allowsCheats = true;
      continue;
    }
    if (++i == count) throw base::Error("Nothing follows " + std::string(name));
    const std::string_view value = arguments[i];
    if (name == "--data") {
      options.folder = value;
    } else if (name == "--design") {
      options.design = value;
    } else if (name == "--host") {
      options.host = value;
    } else if (name == "--port") {
      const auto end = value.data() + value.size();
      const auto [rest, error] = std::from_chars(value.data(), end, options.port);
      if (error != std::errc{} || rest != end) throw base::Error("Not a port: " + std::string(value));
    } else {
      throw base::Error("Unknown option " + std::string(name));
    }
  }
  return options;
}

}  // namespace

int main(int count, char** arguments) {
  // Before the service starts its thread, which then leaves the signals to this one.
  sigset_t signals;
  sigemptyset(&signals);
  sigaddset(&signals, SIGINT);
  sigaddset(&signals, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
  try {
    const service::ServiceOptions options = ReadOptions(count, arguments);
    const service::Service running(options);
    std::cout << "Listening on " << running.Info().Address << ", data in " << options.folder << std::endl;
    int signal = 0;
    sigwait(&signals, &signal);
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n' << Usage;
    return 1;
  }
}
