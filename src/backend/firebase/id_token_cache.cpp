#include "backend/firebase/id_token_cache.h"

#include <algorithm>

#include "base/json.h"
#include "base/log.h"
#include "shared/wire/route_template.h"

namespace backend {
namespace {

constexpr int MaxRetries = 3;

struct Jwt {
  // Unix seconds.
  std::int64_t exp = 0;
};
BOOST_DESCRIBE_STRUCT(Jwt, (), (exp))

base::Duration SinceStart() {
  return base::MainLoop::Current().GetClock().SinceStart();
}

// Changes only when the device's clock is set.
base::TimePoint UtcAtStart() {
  return base::MainLoop::Current().GetClock().UtcNow() - SinceStart();
}

}  // namespace

void IdTokenCache::Initialize() {
  signIn->IdTokenChanged.Subscribe(*this, [this] { OnIdTokenChanged(); });
}

base::Task<std::optional<std::string>> IdTokenCache::GetToken() {
  const auto& user = signIn->CurrentUser();
  if (!user) return base::Task<std::optional<std::string>>::FromResult(std::nullopt);

  if (currentUserToken) {
    const auto token = currentUserToken->GetValueAsync();
    // A service on this device uses the same clock, so it may consider the token expired after the clock was set.
    const bool isClockPutRight = std::chrono::abs(UtcAtStart() - tokenUtcAtStart) >= TokenExpirationMargin;
    const bool isUsable =
        !token.IsDone() || (!token.Error() && SinceStart() <= tokenExpirationTime && !isClockPutRight);
    if (isUsable) return token;
  }
  tokenOwner = user->UserId;
  tokenExpirationTime = SinceStart() + DefaultTokenExpiration;
  tokenUtcAtStart = UtcAtStart();
  currentUserToken = std::make_unique<Token>([this](std::stop_token stop) { return Fetch(std::move(stop)); });
  return currentUserToken->GetValueAsync();
}

base::Task<std::optional<std::string>> IdTokenCache::Fetch(std::stop_token stop) {
  const base::Duration start = SinceStart();
  base::LogInfo("Refresh AuthToken: Start");
  for (int retries = MaxRetries; !stop.stop_requested(); --retries) {
    try {
      const std::string token = co_await signIn->GetIdToken(true);
      base::LogInfo("Refresh AuthToken: Done in: {:.2f}s", base::ToSeconds(SinceStart() - start));
      if (stop.stop_requested()) break;
      // From a change of the clock until the service reports its time again, the token may seem to live for hours.
      if (const auto expires = FindExpiration(token)) tokenExpirationTime = std::min(tokenExpirationTime, *expires);
      co_return token;
    } catch (const base::Error&) {
      if (stop.stop_requested()) break;
      if (retries == 0) throw;
    }
    base::LogWarning("Failed getting token, retrying...");
    co_await base::RealSeconds(1);
  }
  co_return std::nullopt;
}

std::optional<base::Duration> IdTokenCache::FindExpiration(const std::string& token) const {
  try {
    const auto claims = shared::AccessTokenHelper::Decode(token);
    const auto exp = claims ? base::FromJson<Jwt>(*claims).exp : 0;
    if (exp == 0) return std::nullopt;
    return SinceStart() + (base::FromUnixMilliseconds(exp * 1000) - TokenExpirationMargin - serverClock->UtcServer());
  } catch (const base::Error&) {
    return std::nullopt;
  }
}

void IdTokenCache::OnIdTokenChanged() {
  const auto& user = signIn->CurrentUser();
  if (!currentUserToken || (user && user->UserId == tokenOwner)) return;
  const auto dropped = std::move(currentUserToken);
  if (dropped->HasValue()) return;
  base::LogWarning("Current user changed");
  dropped->SetValue(std::nullopt);
}

}  // namespace backend
