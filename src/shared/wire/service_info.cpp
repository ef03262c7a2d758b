#include "shared/wire/service_info.h"

#include <cstdlib>

#include "base/file.h"
#include "base/json.h"
#include "base/log.h"

namespace shared {

std::optional<ServiceInfo> ReadServiceInfo(const std::string& serviceFolder) {
  const auto text = base::ReadFile(serviceFolder + "/" + ServiceInfo::FileName);
  if (!text) return std::nullopt;
  try {
    return base::FromJson<ServiceInfo>(*text);
  } catch (const base::JsonError& error) {
    base::LogWarning("Settings file of the service: {}", error.what());
    return std::nullopt;
  }
}

std::string DefaultServiceFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  if (data && *data == '/') return std::string(data) + "/cardgames/service";
  const char* home = std::getenv("HOME");
  return std::string(home ? home : ".") + "/.local/share/cardgames/service";
}

std::string GameAddress(const ServiceInfo& service, std::string_view game) {
  return "http://" + service.Address + "/" + std::string(game);
}

std::string BackendRouteTemplate(const ServiceInfo& service, std::string_view game) {
  return GameAddress(service, game) + "/{serviceName}/{urlRequest}";
}

}  // namespace shared
