#pragma once

#include <memory>
#include <optional>
#include <string>

#include "base/clock.h"
#include "base/container.h"
#include "base/task.h"
#include "platform/accounts/sign_in_client.h"

namespace backend {

// Keeps the token that proves who the player is. All who ask while it is fetched share one request, and it serves until
// shortly before its end or until somebody else signs in.
class IdTokenCache final : public base::Owner {
 public:
  static constexpr base::Duration TokenExpirationMargin = std::chrono::minutes{2};
  static constexpr base::Duration DefaultTokenExpiration = std::chrono::hours{1} - TokenExpirationMargin;

  void Initialize();

  // None when nobody is signed in, or when the user changed meanwhile. A failure is not kept: the next call tries anew.
  base::Task<std::optional<std::string>> GetToken();

 private:
  struct Entry {
    std::string userId;
    // Time since start.
    base::Duration expires;
    base::TaskSource<std::optional<std::string>> token;
  };

  base::Task<> Fetch(std::shared_ptr<Entry> fetched);
  // Gives up after the last retry.
  base::Task<std::string> FetchWithRetries(std::shared_ptr<Entry> fetched);
  void OnIdTokenChanged();
  std::optional<base::Duration> FindExpiration(const std::string& token) const;

  base::Inject<platform::ISignInClient> signIn;
  base::Inject<base::ServerClock> serverClock;
  std::shared_ptr<Entry> entry;
};

}  // namespace backend
