#include "shared/wire/tracking.h"

#include <array>
#include <utility>

namespace shared {
namespace {

constexpr std::array<std::pair<std::string_view, std::string_view>, 3> Connections{{
    {TrackingAuthConnect::Google, AuthProviderIds::PlayGames},
    {TrackingAuthConnect::Apple, AuthProviderIds::Apple},
    {TrackingAuthConnect::Facebook, AuthProviderIds::Facebook},
}};

}  // namespace

std::optional<std::string_view> TrackingAuthConnect::GetProviderIdFromConnectType(std::string_view connectType) {
  for (const auto& [type, provider] : Connections) {
    if (type == connectType) return provider;
  }
  return std::nullopt;
}

std::optional<std::string_view> TrackingAuthConnect::GetConnectTypeFromProviderId(std::string_view providerId) {
  for (const auto& [type, provider] : Connections) {
    if (provider == providerId) return type;
  }
  return std::nullopt;
}

bool TrackingAuthConnect::IsConnected(std::string_view connectType, std::span<const LinkedProvider> providers) {
  const auto wanted = GetProviderIdFromConnectType(connectType);
  return wanted && std::any_of(providers.begin(), providers.end(),
                               [&](const LinkedProvider& provider) { return provider.ProviderId == *wanted; });
}

}  // namespace shared
