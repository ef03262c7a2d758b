#include "backend/appengine/backend_service.h"

#include <ctime>
#include <fmt/format.h>
#include <iomanip>
#include <sstream>

#include "backend/appengine/secret_mask.h"
#include "base/guid.h"
#include "base/log.h"
#include "shared/wire/tracking.h"

namespace backend {
namespace {

using platform::HttpOutcome;
using platform::HttpReply;
using shared::BackendResponseInternal;
using shared::HttpHeaderKeys;
using shared::RequestErrorCode;

constexpr base::Duration MinimumRetryBudget = std::chrono::seconds{5};
constexpr base::Duration BackOff = std::chrono::seconds{3};

// The events of the statistics would fill the log.
bool IsLogSuppressed(const std::string& requestUrl) {
  return requestUrl == shared::FrontendTrackingRequests::TrackEvent::RequestUrl;
}

std::string Bearer(const std::string& token) {
  return "Bearer " + token;
}

bool IsConnectionProblem(const HttpReply& reply) {
  return reply.Outcome == HttpOutcome::ConnectionError || reply.Status == 504;
}

// The form is up to the backend: also "Sat, 31 Jan 2026 08:15:00 GMT" or "01/31/2026 08:15:00" instead of ISO 8601.
std::optional<base::TimePoint> ReadTime(const std::string& text) {
  for (const char* format : {"%a, %d %b %Y %T GMT", "%m/%d/%Y %T"}) {
    std::istringstream stream{text};
    std::tm time{};
    const bool isRead =
        stream >> std::get_time(&time, format) && stream.peek() == std::istringstream::traits_type::eof();
    if (isRead) return base::FromUnixMilliseconds(std::int64_t{timegm(&time)} * 1000);
  }
  return base::ParseIsoTime(text);
}

}  // namespace

bool BackendService::IsAuthenticated() const {
  if (firebaseService->IsAuthenticated()) return true;
  base::LogWarning("User not authenticated");
  return false;
}

CustomAuthHandler BackendService::GetPlayerAuth() {
  return [this] { return AuthorizePlayer(); };
}

base::Task<platform::HttpHeaders> BackendService::AuthorizePlayer() {
  const auto token = co_await firebaseService->GetCurrentUserToken();
  if (token) co_return platform::HttpHeaders{{HttpHeaderKeys::Authorization, Bearer(*token)}};
  base::LogError("User not authenticated");
  co_return platform::HttpHeaders{};
}

base::Task<BackendResponseInternal> BackendService::Send(UntypedCall call) {
  const auto block = call.Options.IsBlocking ? blockingCallView->Block() : nullptr;

  const bool isLogged = !IsLogSuppressed(call.RequestUrl);
  if (isLogged) base::LogInfo("Request: {} Payload {}", call.RequestUrl, MaskSecrets(call.Json));

  const std::string route =
      call.Options.RequestParameters.empty()
          ? call.RequestUrl
          : shared::RouteTemplate{call.RequestUrl}.Draft().Populate(call.Options.RequestParameters).Create();
  BackendResponseInternal reply = co_await SendPostRequest(call, route);
  CheckForcedVersion(reply);
  if (!reply.BackendVersion.empty()) currentBackendVersion = reply.BackendVersion;
  if (reply.Expiration) backendExpiration = reply.Expiration;

  if (reply.ErrorCode == RequestErrorCode::Success) serverClock->SeedUtcServer(reply.ServerTime, reply.ResponseTime);
  if (reply.Payload) {
    try {
      call.ReadPayload(*reply.Payload);
    } catch (const base::JsonError& error) {
      reply.ErrorCode = RequestErrorCode::Failed;
      reply.ErrorText = fmt::format("Unreadable payload: {}", error.what());
    }
  }

  if (reply.ErrorCode != RequestErrorCode::Success) {
    ReportFailure(call, reply);
  } else if (isLogged) {
    base::LogInfo("Response: SUCCESS in {:.3f}s; request: '{}'; backend version: '{}'; payload: '{}'",
                  base::ToSeconds(reply.ResponseTime), call.RequestUrl, reply.BackendVersion,
                  reply.Payload ? MaskSecrets(*reply.Payload) : "");
  }
  co_return reply;
}

void BackendService::CheckForcedVersion(const BackendResponseInternal& reply) const {
  const bool isTested = demoLoopRunner && demoLoopRunner->Tester();
  if (!buildTimeSettings->ForceBackendVersionAffinity && !isTested) return;
  if (reply.ErrorCode == RequestErrorCode::Failed || reply.ErrorCode == RequestErrorCode::ConnectionError) return;
  const auto& forced = buildTimeSettings->BackendVersionAffinity;
  if (!forced || *forced == reply.BackendVersion) return;
  throw base::Error(
      fmt::format("Wrong backend version (frontend has forced affinity to version: {} but it got backend of version: "
                  "{}-a). If this "
                  "happened during a GitHub pull request check, please re-run all jobs (not only the failed ones).",
                  *forced, reply.BackendVersion));
}

void BackendService::ReportFailure(const UntypedCall& call, const BackendResponseInternal& reply) {
  const std::string message = fmt::format(
      "Response: FAILED in {:.3f}s; request: '{}'; backend version: '{}'; error code: '{}'; error text: '{}'; service: "
      "'{}'",
      base::ToSeconds(reply.ResponseTime), call.RequestUrl, reply.BackendVersion, base::NameOf(reply.ErrorCode),
      reply.ErrorText, call.Info->ServiceName);
  base::LogWarning("{}", message);
  if (call.Options.IsBlocking) blockingCallView->ShowFailure(reply.ErrorCode, message);
}

base::Task<BackendResponseInternal> BackendService::SendPostRequest(UntypedCall call, std::string route) {
  const base::Clock& clock = base::MainLoop::Current().GetClock();
  const base::Duration start = clock.SinceStart();
  const auto elapsed = [&clock, start] { return clock.SinceStart() - start; };
  base::Duration remaining = call.Options.Timeout > base::Duration{} ? call.Options.Timeout : CallOptions{}.Timeout;
  AffinityContext affinity = affinityService->CreateContext(*call.Info, call.Options.BackendVersion);

  // All attempts share a request id: the backend acts on it only once, however often it arrives.
  platform::HttpHeaders headers = clientIdentity->GetHeaders();
  headers.emplace_back("Content-Type", "application/json");
  headers.emplace_back(HttpHeaderKeys::RequestId, base::Guid::New().ToText());

  HttpReply reply;
  std::string url;
  for (;;) {
    url = shared::RouteTemplate{firebaseSettings->AppEngineRouteTemplate}
              .Draft()
              .Populate(shared::Resources::RouteServiceName, affinity.FullServiceName())
              .Populate(shared::Resources::RouteUrlRequest, route)
              .Create();
    platform::HttpRequest request{.Url = url, .Headers = headers, .Body = call.Json};
    try {
      for (auto& header : co_await call.Auth()) request.Headers.push_back(std::move(header));
    } catch (const base::Error& error) {
      co_return BackendResponseInternal{
          .ErrorCode = RequestErrorCode::ConnectionError, .ErrorText = error.what(), .ResponseTime = elapsed()};
    }
    request.Timeout = std::chrono::floor<std::chrono::seconds>(remaining);
    request.Headers.emplace_back(HttpHeaderKeys::Time,
                                 std::to_string(base::ToUnixMilliseconds(serverClock->UtcServer()) / 1000));
    reply = co_await http->Send(std::move(request));
    affinity.UpdateWith(reply);
    if (reply.Outcome == HttpOutcome::Success) break;

    remaining -= elapsed();
    if (!IsConnectionProblem(reply) && !affinity.IsRetriable()) break;
    if (remaining - BackOff <= MinimumRetryBudget) break;
    co_await base::RealSeconds(base::ToSeconds(BackOff));
  }
  BackendResponseInternal answer = ReadReply(reply, url);
  answer.ResponseTime = elapsed();
  co_return answer;
}

BackendResponseInternal BackendService::ReadReply(const HttpReply& reply, const std::string& url) {
  const auto failed = [](std::string text, int status = 0) {
    return BackendResponseInternal{
        .ErrorCode = RequestErrorCode::Failed, .ErrorText = std::move(text), .ResponseCode = status};
  };
  if (reply.Status == 401) return failed("Unauthorized " + url, 401);
  if (reply.Status == 404) return failed("Not found " + url, 404);
  if (reply.Outcome != HttpOutcome::Success && reply.Outcome != HttpOutcome::ProtocolError) {
    auto answer = failed(fmt::format("{} {} {}", base::NameOf(reply.Outcome), reply.ErrorText, url));
    if (reply.Outcome == HttpOutcome::ConnectionError) answer.ErrorCode = RequestErrorCode::ConnectionError;
    return answer;
  }

  BackendResponseInternal answer;
  try {
    answer = base::FromJson<BackendResponseInternal>(reply.Body);
  } catch (const base::JsonError&) {
    answer = failed(fmt::format("Parsing {} error {}", reply.Status, url), reply.Status);
  }
  const std::string* version = reply.FindHeader(HttpHeaderKeys::AppVersion);
  answer.BackendVersion = version ? *version : "";
  if (const std::string* expiration = reply.FindHeader(HttpHeaderKeys::Expiration)) {
    answer.Expiration = ReadTime(*expiration);
  }
  return answer;
}

base::Task<platform::HttpHeaders> BackendService::GetHttpRequestHeaders(std::string matchId) {
  const auto token = co_await firebaseService->GetCurrentUserToken();
  if (!token) throw base::Error("User not authenticated");
  platform::HttpHeaders headers = clientIdentity->GetHeaders();
  headers.emplace_back(HttpHeaderKeys::UserId, firebaseService->GetCurrentUserId());
  headers.emplace_back(HttpHeaderKeys::MatchId, matchId);
  headers.emplace_back(HttpHeaderKeys::UserAgent, fmt::format("{}/{}", shared::FrontendPlatform::Android, matchId));
  headers.emplace_back(HttpHeaderKeys::Authorization, Bearer(*token));
  co_return headers;
}

}  // namespace backend
