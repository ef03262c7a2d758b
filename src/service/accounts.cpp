#include "service/accounts.h"

#include "base/codec.h"
#include "shared/wire/troubles.h"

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

// Outside accounts are only simulated. Their "proof" is the player's name, followed by the address of his photo if he
// has one: "card fan https://example.com/f.png".
std::size_t EndOfName(std::string_view proof) {
  return std::min(proof.find(" https://"), proof.size());
}

std::string NameIn(std::string_view proof) {
  return std::string{proof.substr(0, EndOfName(proof))};
}

std::string PhotoIn(std::string_view proof) {
  const std::size_t end = EndOfName(proof);
  return end == proof.size() ? "" : std::string{proof.substr(end + 1)};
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

Accounts::Accounts(Database& accountDatabase, const base::Clock& serviceClock, bool trustsStandIns,
                   bool beganAfterDamage)
    : database(accountDatabase),
      clock(serviceClock),
      signer(LoadSigningKey(accountDatabase)),
      acceptsStandIns(trustsStandIns),
      followsDamage(beganAfterDamage) {
  database.Run(
      "CREATE TABLE IF NOT EXISTS users (id TEXT PRIMARY KEY, anonymous INTEGER);"
      "CREATE TABLE IF NOT EXISTS devices (digest TEXT PRIMARY KEY, user TEXT);"
      "CREATE TABLE IF NOT EXISTS credentials (provider TEXT, digest TEXT, user TEXT, PRIMARY KEY (provider, digest));"
      "CREATE INDEX IF NOT EXISTS credentials_by_user ON credentials (user);"
      "CREATE TABLE IF NOT EXISTS photos (user TEXT, provider TEXT, url TEXT, PRIMARY KEY (user, provider));"
      "CREATE TABLE IF NOT EXISTS sessions (digest TEXT PRIMARY KEY, user TEXT)");
}

std::optional<shared::SignInReply> Accounts::Answer(std::string_view route, const shared::SignInRequest& request) {
  using Routes = shared::AccountRoutes;
  if (route == Routes::SignInAnonymously) return StartSession(MakeUser(true));
  if (route == Routes::SignInWithCustomToken) {
    const auto claims = signer.Verify(request.Token, GuestToken, clock.UtcNow());
    return claims ? StartSession(claims->userId) : Refused("The guest token is not valid");
  }
  if (route == Routes::SignInWithCredential || route == Routes::LinkCredential || route == Routes::UnlinkProvider)
    return AnswerCredential(route, request);
  if (route == Routes::RefreshSession) return RefreshSession(request.Token);
  if (route == Routes::SignOut) {
    database.Prepare("DELETE FROM sessions WHERE digest = ?").Bind(Digest(request.Token)).Run();
    return shared::SignInReply{};
  }
  return std::nullopt;
}

shared::SignInReply Accounts::AnswerCredential(std::string_view route, const shared::SignInRequest& request) {
  using Routes = shared::AccountRoutes;
  if (!acceptsStandIns || request.ProviderId.empty()) return Refused("There are no such outside accounts");
  if (route == Routes::SignInWithCredential) return SignInWithCredential(request);
  const auto claims = Verify(request.IdToken);
  if (!claims) return Refused("Not signed in");
  return route == Routes::LinkCredential ? LinkCredential(claims->userId, request)
                                         : UnlinkProvider(claims->userId, request.ProviderId);
}

std::optional<std::string> Accounts::FindOwner(const shared::SignInRequest& credential) {
  auto rows = database.Prepare("SELECT user FROM credentials WHERE provider = ? AND digest = ?");
  if (!rows.Bind(credential.ProviderId).Bind(Digest(NameIn(credential.Token))).Step()) return std::nullopt;
  return rows.Text(0);
}

shared::SignInReply Accounts::SignInWithCredential(const shared::SignInRequest& credential) {
  if (const auto owner = FindOwner(credential)) return StartSession(*owner);
  if (credential.Token.empty()) return Refused("The outside account proves nothing");
  const std::string userId = MakeUser(false);
  LinkCredential(userId, credential);
  return StartSession(userId);
}

shared::SignInReply Accounts::LinkCredential(const std::string& userId, const shared::SignInRequest& credential) {
  if (credential.Token.empty()) return Refused("The outside account proves nothing");
  const auto owner = FindOwner(credential);
  if (owner && *owner != userId) return Refused(shared::AccountErrors::CredentialAlreadyInUse);
  if (owner) return {.User = Describe(userId)};
  for (const auto& provider : Describe(userId).Providers)
    if (provider.ProviderId == credential.ProviderId) return Refused("Another account of this provider is linked");
  database.Prepare("INSERT INTO credentials VALUES (?, ?, ?)")
      .Bind(credential.ProviderId)
      .Bind(Digest(NameIn(credential.Token)))
      .Bind(userId)
      .Run();
  database.Prepare("INSERT OR REPLACE INTO photos VALUES (?, ?, ?)")
      .Bind(userId)
      .Bind(credential.ProviderId)
      .Bind(PhotoIn(credential.Token))
      .Run();
  database.Prepare("UPDATE users SET anonymous = 0 WHERE id = ?").Bind(userId).Run();
  return {.User = Describe(userId)};
}

shared::SignInReply Accounts::UnlinkProvider(const std::string& userId, const std::string& providerId) {
  database.Prepare("DELETE FROM credentials WHERE provider = ? AND user = ?").Bind(providerId).Bind(userId).Run();
  return {.User = Describe(userId)};
}

std::string Accounts::MakeGuestToken(std::string_view deviceId) {
  std::string userId = FindGuest(deviceId);
  if (userId.empty()) {
    userId = MakeUser(false);
    database.Prepare("INSERT INTO devices VALUES (?, ?)").Bind(Digest(deviceId)).Bind(userId).Run();
  }
  return signer.Sign({std::string(GuestToken), userId, clock.UtcNow() + GuestTokenLife});
}

std::string Accounts::FindGuest(std::string_view deviceId) const {
  auto rows = database.Prepare("SELECT user FROM devices WHERE digest = ?");
  return rows.Bind(Digest(deviceId)).Step() ? rows.Text(0) : "";
}

void Accounts::ForgetDevice(std::string_view deviceId) {
  database.Prepare("DELETE FROM devices WHERE digest = ?").Bind(Digest(deviceId)).Run();
}

std::optional<TokenClaims> Accounts::Verify(std::string_view idToken) const {
  return signer.Verify(idToken, IdToken, clock.UtcNow());
}

bool Accounts::IsLinked(const std::string& userId, const std::string& providerId) const {
  auto rows = database.Prepare("SELECT 1 FROM credentials WHERE user = ? AND provider = ?");
  return rows.Bind(userId).Bind(providerId).Step();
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
  if (!rows.Bind(Digest(refreshToken)).Step())
    return Refused(followsDamage ? shared::ProgressDamaged : "There is no such session");
  return Welcome(rows.Text(0), refreshToken);
}

shared::SignInReply Accounts::Welcome(const std::string& userId, std::string refreshToken) const {
  shared::SignInReply reply;
  reply.User = Describe(userId);
  reply.IdToken = signer.Sign({std::string(IdToken), userId, clock.UtcNow() + IdTokenLife});
  reply.RefreshToken = std::move(refreshToken);
  return reply;
}

shared::SignedInUser Accounts::Describe(const std::string& userId) const {
  shared::SignedInUser user{.UserId = userId};
  auto users = database.Prepare("SELECT anonymous FROM users WHERE id = ?");
  user.IsAnonymous = users.Bind(userId).Step() && users.Number(0) != 0;
  auto providers = database.Prepare(
      "SELECT provider, ifnull(url, '') FROM credentials LEFT JOIN photos USING (user, provider)"
      " WHERE user = ? ORDER BY provider");
  for (providers.Bind(userId); providers.Step();) user.Providers.push_back({providers.Text(0), providers.Text(1)});
  return user;
}

}  // namespace service
