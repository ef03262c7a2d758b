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
  // The apps that use the service share this lock. A service that ends because nobody uses it owns it alone.
  static constexpr const char* UsersLock = "users";

  // Where it listens: "127.0.0.1:40123".
  std::string Address;
  // The secret half of the device digest that opens guest accounts.
  std::string GuestSalt;
  int ProcessId = 0;
  // Identifies the build when an app started the service; empty when a person did.
  std::string Build;
};
BOOST_DESCRIBE_STRUCT(ServiceInfo, (), (Address, GuestSalt, ProcessId, Build))

// The default folder for the data of this user's service.
std::string DefaultServiceFolder();

// None when the service's folder has no readable file. A result doesn't mean that the service still runs.
std::optional<ServiceInfo> ReadServiceInfo(const std::string& serviceFolder);

// The address of one game (by its short id), without a slash at its end: accounts and documents are right below it.
std::string GameAddress(const ServiceInfo& service, std::string_view game);

// The template of the backend calls, with the placeholders "{serviceName}" and "{urlRequest}".
std::string BackendRouteTemplate(const ServiceInfo& service, std::string_view game);

}  // namespace shared
