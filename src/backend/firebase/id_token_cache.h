#pragma once

#include <memory>
#include <optional>
#include <string>

#include "base/async_lazy.h"
#include "base/clock.h"
#include "base/container.h"
#include "platform/accounts/sign_in_client.h"

namespace backend {

// Keeps the token that proves who the player is. All callers that ask while it is fetched share one request. It serves
// until shortly before it expires, or until somebody else signs in.
class IdTokenCache final : public base::Owner {
 public:
  static constexpr base::Duration TokenExpirationMargin = std::chrono::minutes{2};
  static constexpr base::Duration DefaultTokenExpiration = std::chrono::hours{1} - TokenExpirationMargin;

  void Initialize();

  // None when nobody is signed in, or when the user changed meanwhile. A failure is not kept: the next call tries anew.
  base::Task<std::optional<std::string>> GetToken();

 private:
  using Token = base::AsyncLazy<std::optional<std::string>>;

  // Gives up after the last retry; none when it is stopped.
  base::Task<std::optional<std::string>> Fetch(std::stop_token stop);
  void OnIdTokenChanged();
  std::optional<base::Duration> FindExpiration(const std::string& token) const;

  base::Inject<platform::ISignInClient> signIn;
  base::Inject<base::ServerClock> serverClock;
  std::unique_ptr<Token> currentUserToken;
  std::string tokenOwner;
  // Time since start.
  base::Duration tokenExpirationTime{};
  base::TimePoint tokenUtcAtStart;
};

}  // namespace backend
