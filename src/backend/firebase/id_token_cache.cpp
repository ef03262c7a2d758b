#include "backend/firebase/id_token_cache.h"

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

}  // namespace

void IdTokenCache::Initialize() {
  signIn->IdTokenChanged.Subscribe(*this, [this] { OnIdTokenChanged(); });
}

base::Task<std::optional<std::string>> IdTokenCache::GetToken() {
  const auto& user = signIn->CurrentUser();
  if (!user) return base::Task<std::optional<std::string>>::FromResult(std::nullopt);

  if (entry && entry->token.IsDone() && SinceStart() > entry->expires) entry.reset();
  if (entry) return entry->token.GetTask();

  const auto made = std::make_shared<Entry>(Entry{user->UserId, SinceStart() + DefaultTokenExpiration, {}});
  entry = made;
  Fetch(made).Forget();
  return made->token.GetTask();
}

base::Task<> IdTokenCache::Fetch(std::shared_ptr<Entry> fetched) {
  try {
    const std::string token = co_await FetchWithRetries(fetched);
    if (const auto expires = FindExpiration(token)) fetched->expires = *expires;
    fetched->token.TrySetResult(token);
  } catch (...) {
    if (entry == fetched) entry.reset();
    fetched->token.TrySetError(std::current_exception());
  }
}

base::Task<std::string> IdTokenCache::FetchWithRetries(std::shared_ptr<Entry> fetched) {
  const base::Duration start = SinceStart();
  base::LogInfo("Refresh AuthToken: Start");
  for (int retries = MaxRetries;; --retries) {
    try {
      std::string token = co_await signIn->GetIdToken(true);
      base::LogInfo("Refresh AuthToken: Done in: {:.2f}s", base::ToSeconds(SinceStart() - start));
      co_return token;
    } catch (const base::Error&) {
      // Done already: nobody waits any more, since the user has changed.
      if (retries == 0 || fetched->token.IsDone()) throw;
    }
    base::LogWarning("Failed getting token, retrying...");
    co_await base::RealSeconds(1);
    if (fetched->token.IsDone()) throw base::Cancelled{};
  }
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
  if (!entry || (user && user->UserId == entry->userId)) return;
  const auto dropped = std::exchange(entry, nullptr);
  if (dropped->token.IsDone()) return;
  base::LogWarning("Current user changed");
  dropped->token.TrySetResult(std::nullopt);
}

}  // namespace backend
