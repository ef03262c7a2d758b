#include "service/accounts.h"

#include "base/codec.h"

namespace service {
namespace {

constexpr base::Duration IdTokenLife = std::chrono::hours{1};
constexpr base::Duration GuestTokenLife = std::chrono::minutes{10};
constexpr std::string_view IdToken = "id";
constexpr std::string_view GuestToken = "guest";

// What the database keeps of secrets: enough to recognise them, not to use them.
std::string Digest(std::string_view secret) {
  return base::ToHex(base::Sha256(base::AsBytes(secret)));
}

std::string LoadSigningKey(Database& database) {
  database.Run("CREATE TABLE IF NOT EXISTS signing_keys (secret TEXT)");
  auto rows = database.Prepare("SELECT secret FROM signing_keys");
  if (rows.Step()) return rows.Text(0);
  const std::string made = base::ToHex(base::RandomBytes(32));
  database.Prepare("INSERT INTO signing_keys VALUES (?)").Bind(made).Run();
  return made;
}

shared::SignInReply Refused(std::string reason) {
  return {.Error = std::move(reason)};
}

}  // namespace

Accounts::Accounts(Database& accountDatabase, const base::Clock& serviceClock)
    : database(accountDatabase), clock(serviceClock), signer(LoadSigningKey(accountDatabase)) {
  database.Run(
      "CREATE TABLE IF NOT EXISTS users (id TEXT PRIMARY KEY, anonymous INTEGER);"
      "CREATE TABLE IF NOT EXISTS devices (digest TEXT PRIMARY KEY, user TEXT);"
      "CREATE TABLE IF NOT EXISTS sessions (digest TEXT PRIMARY KEY, user TEXT)");
}

std::optional<shared::SignInReply> Accounts::Answer(std::string_view route, const shared::SignInRequest& request) {
  using Routes = shared::AccountRoutes;
  if (route == Routes::SignInAnonymously) return StartSession(MakeUser(true));
  if (route == Routes::SignInWithCustomToken) {
    const auto claims = signer.Verify(request.Token, GuestToken, clock.UtcNow());
    return claims ? StartSession(claims->userId) : Refused("The guest token is not valid");
  }
  if (route == Routes::RefreshSession) return RefreshSession(request.Token);
  if (route == Routes::SignOut) {
    database.Prepare("DELETE FROM sessions WHERE digest = ?").Bind(Digest(request.Token)).Run();
    return shared::SignInReply{};
  }
  return std::nullopt;
}

std::string Accounts::MakeGuestToken(std::string_view deviceId) {
  const std::string device = Digest(deviceId);
  const auto tokenFor = [this](std::string userId) {
    return signer.Sign({std::string(GuestToken), std::move(userId), clock.UtcNow() + GuestTokenLife});
  };
  auto rows = database.Prepare("SELECT user FROM devices WHERE digest = ?");
  if (rows.Bind(device).Step()) return tokenFor(rows.Text(0));
  const std::string userId = MakeUser(false);
  database.Prepare("INSERT INTO devices VALUES (?, ?)").Bind(device).Bind(userId).Run();
  return tokenFor(userId);
}

std::optional<TokenClaims> Accounts::Verify(std::string_view idToken) const {
  return signer.Verify(idToken, IdToken, clock.UtcNow());
}

std::string Accounts::MakeUser(bool isAnonymous) {
  const std::string userId = base::ToHex(base::RandomBytes(14));
  database.Prepare("INSERT INTO users VALUES (?, ?)").Bind(userId).Bind(isAnonymous ? 1 : 0).Run();
  return userId;
}

shared::SignInReply Accounts::StartSession(const std::string& userId) {
  std::string refreshToken = base::ToHex(base::RandomBytes(32));
  database.Prepare("INSERT INTO sessions VALUES (?, ?)").Bind(Digest(refreshToken)).Bind(userId).Run();
  return Welcome(userId, std::move(refreshToken));
}

shared::SignInReply Accounts::RefreshSession(const std::string& refreshToken) {
  auto rows = database.Prepare("SELECT user FROM sessions WHERE digest = ?");
  if (!rows.Bind(Digest(refreshToken)).Step()) return Refused("There is no such session");
  return Welcome(rows.Text(0), refreshToken);
}

shared::SignInReply Accounts::Welcome(const std::string& userId, std::string refreshToken) const {
  auto rows = database.Prepare("SELECT anonymous FROM users WHERE id = ?");
  const bool isAnonymous = rows.Bind(userId).Step() && rows.Number(0) != 0;
  shared::SignInReply reply;
  reply.User = {.UserId = userId, .IsAnonymous = isAnonymous};
  reply.IdToken = signer.Sign({std::string(IdToken), userId, clock.UtcNow() + IdTokenLife});
  reply.RefreshToken = std::move(refreshToken);
  return reply;
}

}  // namespace service
