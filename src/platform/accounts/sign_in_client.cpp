#include "platform/accounts/sign_in_client.h"

#include <fmt/format.h>

#include "base/file.h"
#include "base/json.h"
#include "base/log.h"
#include "shared/wire/troubles.h"

namespace platform {
namespace {

// What is kept between runs. Without a user only `LostUserId` is set.
struct SavedSession {
  shared::SignedInUser User;
  std::string RefreshToken;
  std::string LostUserId;
};
BOOST_DESCRIBE_STRUCT(SavedSession, (), (User, RefreshToken, LostUserId))

std::optional<SavedSession> LoadSession(const std::filesystem::path& file) {
  const auto text = base::ReadFile(file);
  if (!text) return std::nullopt;
  try {
    return base::FromJson<SavedSession>(*text);
  } catch (const base::JsonError& error) {
    base::LogWarning("The session is lost: {}", error.what());
    return std::nullopt;
  }
}

}  // namespace

SignInClient::SignInClient(std::string gameAddress, std::filesystem::path sessionFile)
    : address(std::move(gameAddress)), file(std::move(sessionFile)) {
  auto session = LoadSession(file);
  if (!session) return;
  lostUserId = std::move(session->LostUserId);
  if (session->User.UserId.empty()) return;
  user = std::move(session->User);
  refreshToken = std::move(session->RefreshToken);
}

base::Task<shared::SignedInUser> SignInClient::SignInAnonymously() {
  return SignIn(shared::AccountRoutes::SignInAnonymously, {});
}

base::Task<shared::SignedInUser> SignInClient::SignInWithCustomToken(std::string customToken) {
  return SignIn(shared::AccountRoutes::SignInWithCustomToken, {.Token = std::move(customToken)});
}

base::Task<shared::SignedInUser> SignInClient::SignInWithCredential(AuthCredential credential) {
  return SignIn(shared::AccountRoutes::SignInWithCredential,
                {.Token = std::move(credential.Token), .ProviderId = std::move(credential.ProviderId)});
}

base::Task<shared::SignedInUser> SignInClient::LinkWithCredential(AuthCredential credential) {
  return ChangeProviders(shared::AccountRoutes::LinkCredential,
                         {.Token = std::move(credential.Token), .ProviderId = std::move(credential.ProviderId)});
}

base::Task<shared::SignedInUser> SignInClient::UnlinkProvider(std::string providerId) {
  return ChangeProviders(shared::AccountRoutes::UnlinkProvider, {.ProviderId = std::move(providerId)});
}

base::Task<shared::SignedInUser> SignInClient::ChangeProviders(const char* route, shared::SignInRequest request) {
  request.IdToken = co_await GetIdToken(false);
  const auto reply = co_await Ask(route, std::move(request));
  if (user && user->UserId == reply.User.UserId) {
    user = reply.User;
    KeepSession();
  }
  co_return reply.User;
}

base::Task<shared::SignedInUser> SignInClient::SignIn(const char* route, shared::SignInRequest request) {
  Enter(co_await Ask(route, std::move(request)));
  co_return *user;
}

void SignInClient::SignOut() {
  if (!user) return;
  Ask(shared::AccountRoutes::SignOut, {.Token = std::exchange(refreshToken, "")}).Forget();
  lostUserId.clear();
  Leave();
}

base::Task<std::string> SignInClient::GetIdToken(bool forceRefresh) {
  // Leave() keeps the refresh token, so that a user whom the service has refused can still ask it why.
  if (refreshToken.empty()) throw SignInError("Nobody is signed in", true);
  if (!forceRefresh && !idToken.empty()) co_return idToken;

  const std::string session = refreshToken;
  try {
    auto reply = co_await Ask(shared::AccountRoutes::RefreshSession, {.Token = session});
    std::string token = reply.IdToken;
    // The token is good for the user who asked, but somebody else may have signed in since.
    if (session == refreshToken) Enter(std::move(reply));
    co_return token;
  } catch (const SignInError& error) {
    // The service does not know this user any more.
    if (error.IsRefused && user && session == refreshToken) {
      lostUserId = std::string_view(error.what()) == shared::ProgressDamaged ? user->UserId : "";
      Leave();
    }
    throw;
  }
}

base::Task<shared::SignInReply> SignInClient::Ask(const char* route, shared::SignInRequest request) {
  const HttpReply reply = co_await http->Send(
      {.Url = address + "/" + route, .Headers = {{"Content-Type", "application/json"}}, .Body = base::ToJson(request)});
  if (reply.Status == 0) throw SignInError(reply.ErrorText, false);
  shared::SignInReply answer;
  try {
    answer = base::FromJson<shared::SignInReply>(reply.Body);
  } catch (const base::JsonError& error) {
    throw SignInError(fmt::format("Unreadable answer ({}): {}", reply.Status, error.what()), false);
  }
  if (!answer.Error.empty()) throw SignInError(answer.Error, reply.Status == 403);
  if (reply.Outcome != HttpOutcome::Success) throw SignInError(fmt::format("Status {}", reply.Status), false);
  co_return answer;
}

void SignInClient::Enter(shared::SignInReply reply) {
  if (user && user->UserId != reply.User.UserId) lostUserId.clear();
  user = std::move(reply.User);
  idToken = std::move(reply.IdToken);
  if (refreshToken != reply.RefreshToken) {
    refreshToken = std::move(reply.RefreshToken);
    KeepSession();
  }
  IdTokenChanged.Raise();
}

void SignInClient::KeepSession() const {
  if (file.empty()) return;
  try {
    const auto session = user ? SavedSession{*user, refreshToken, lostUserId} : SavedSession{.LostUserId = lostUserId};
    base::WritePrivateFile(file, base::ToJson(session));
  } catch (...) {
    base::LogException(std::current_exception(), "This session ends with the app");
  }
}

void SignInClient::Leave() {
  user.reset();
  idToken.clear();
  std::error_code ignored;
  if (lostUserId.empty()) {
    std::filesystem::remove(file, ignored);
  } else {
    KeepSession();
  }
  IdTokenChanged.Raise();
}

}  // namespace platform
