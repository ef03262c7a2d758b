#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/time.h"

namespace service {

struct TokenClaims {
  // What the token is good for: "id" or "guest".
  std::string use;
  std::string userId;
  base::TimePoint expires;
};

// Signs and checks the tokens of one game. They are JWTs, so that apps can read their expiry.
class TokenSigner {
 public:
  explicit TokenSigner(std::string signingKey) : key(std::move(signingKey)) {}

  std::string Sign(const TokenClaims& claims) const;
  // None for a token that is forged, expired or meant for something else.
  std::optional<TokenClaims> Verify(std::string_view token, std::string_view use, base::TimePoint now) const;

 private:
  std::string SignatureOf(std::string_view text) const;
  std::string key;
};

}  // namespace service
