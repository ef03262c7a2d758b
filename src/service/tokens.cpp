#include "service/tokens.h"

#include <algorithm>
#include <boost/describe.hpp>

#include "base/codec.h"
#include "base/json.h"

namespace service {
namespace {

constexpr std::string_view Header = R"({"alg":"HS256","typ":"JWT"})";

struct Jwt {
  std::string sub;
  std::string use;
  std::int64_t exp = 0;
};
BOOST_DESCRIBE_STRUCT(Jwt, (), (sub, use, exp))

std::string ToBase64Url(std::string_view bytes) {
  std::string text = base::ToBase64(base::AsBytes(bytes));
  text.erase(text.find_last_not_of('=') + 1);
  std::replace(text.begin(), text.end(), '+', '-');
  std::replace(text.begin(), text.end(), '/', '_');
  return text;
}

std::optional<std::string> FromBase64Url(std::string text) {
  std::replace(text.begin(), text.end(), '-', '+');
  std::replace(text.begin(), text.end(), '_', '/');
  text.append((4 - text.size() % 4) % 4, '=');
  const auto bytes = base::FromBase64(text);
  return bytes ? std::optional{std::string(base::AsText(*bytes))} : std::nullopt;
}

// In constant time, which doesn't tell how much of a guess was right.
bool AreEqual(std::string_view left, std::string_view right) {
  if (left.size() != right.size()) return false;
  unsigned difference = 0;
  for (std::size_t i = 0; i < left.size(); ++i) difference |= static_cast<unsigned char>(left[i] ^ right[i]);
  return difference == 0;
}

}  // namespace

std::string TokenSigner::SignatureOf(std::string_view text) const {
  return ToBase64Url(base::AsText(base::HmacSha256(base::AsBytes(key), base::AsBytes(text))));
}

std::string TokenSigner::Sign(const TokenClaims& claims) const {
  const Jwt jwt{claims.userId, claims.use, base::ToUnixMilliseconds(claims.expires) / 1000};
  const std::string text = ToBase64Url(Header) + '.' + ToBase64Url(base::ToJson(jwt));
  return text + '.' + SignatureOf(text);
}

std::optional<TokenClaims> TokenSigner::Verify(std::string_view token, std::string_view use,
                                               base::TimePoint now) const {
  const auto claimsEnd = token.rfind('.');
  const auto claimsStart = token.find('.') + 1;
  if (claimsEnd == std::string_view::npos || claimsStart > claimsEnd) return std::nullopt;
  if (!AreEqual(token.substr(claimsEnd + 1), SignatureOf(token.substr(0, claimsEnd)))) return std::nullopt;

  // The signature is right, so the text is our own.
  const auto claims = FromBase64Url(std::string(token.substr(claimsStart, claimsEnd - claimsStart)));
  if (!claims) return std::nullopt;
  const auto jwt = base::FromJson<Jwt>(*claims);
  const base::TimePoint expires = base::FromUnixMilliseconds(jwt.exp * 1000);
  if (jwt.use != use || expires <= now) return std::nullopt;
  return TokenClaims{jwt.use, jwt.sub, expires};
}

}  // namespace service
