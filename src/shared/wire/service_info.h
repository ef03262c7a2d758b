#pragma once

#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <string_view>

namespace shared {

// What a running service tells the apps of its own machine, in a file that only its user can read.
struct ServiceInfo {
  static constexpr const char* FileName = "service.json";
  // Locked by the service as long as it runs.
  static constexpr const char* RunningLock = "lock";
  // Shared by all apps that use the service, and owned by a service that ends because there are none.
  static constexpr const char* UsersLock = "users";

  // Where it listens: "127.0.0.1:40123".
  std::string Address;
  // The secret half of the device digest that opens guest accounts.
  std::string GuestSalt;
  int ProcessId = 0;
  // What it was built from, as the app that started it knows it; empty when a person started it.
  std::string Build;
};
BOOST_DESCRIBE_STRUCT(ServiceInfo, (), (Address, GuestSalt, ProcessId, Build))

// Where the service of this user keeps everything, unless told otherwise.
std::string DefaultServiceFolder();

// None when there is no readable file in the service's folder. That the service still runs is not sure.
std::optional<ServiceInfo> ReadServiceInfo(const std::string& serviceFolder);

// The address of one game (by its short id), without a slash at its end: accounts and documents are right below it.
std::string GameAddress(const ServiceInfo& service, std::string_view game);

// The template of the backend calls, with the placeholders "{serviceName}" and "{urlRequest}".
std::string BackendRouteTemplate(const ServiceInfo& service, std::string_view game);

}  // namespace shared
