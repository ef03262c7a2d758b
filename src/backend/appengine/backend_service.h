#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "backend/appengine/backend_settings.h"
#include "backend/appengine/backend_version_affinity_service.h"
#include "backend/appengine/blocking_call_view.h"
#include "backend/appengine/client_identity.h"
#include "backend/firebase/firebase_service.h"
#include "base/clock.h"
#include "base/container.h"
#include "base/json.h"
#include "base/log.h"
#include "base/task.h"
#include "interfaces/demo_loop_runner.h"
#include "platform/net/http_client.h"
#include "shared/wire/backend_response.h"
#include "shared/wire/route_template.h"

namespace backend {

// Gives the headers that prove who is calling.
using CustomAuthHandler = std::function<base::Task<platform::HttpHeaders>()>;

struct CallOptions {
  // Blocks the player's input during the call, and shows him a popup when it fails.
  bool IsBlocking = false;
  // For all attempts together.
  base::Duration Timeout = std::chrono::seconds{30};
  // Goes to this version of the service instead of the one that the client keeps to.
  std::optional<std::string> BackendVersion;
  // Fill the placeholders of the route.
  std::map<std::string, shared::RouteValue> RequestParameters;
};

// None when nobody is signed in: nothing was sent then.
template <shared::BackendFunction Function>
using BackendReply = std::optional<shared::BackendResponse<typename Function::ResponsePayload>>;

// Calls the functions of the backend:
//   const auto reply = co_await backendService->Call<MetaGameRequests::Login>(info, {.DeviceModel = "..."});
// What goes wrong on the way becomes an error code of the reply. Exceptions are only thrown for a route with unfilled
// placeholders, and for a backend of another version than the forced one.
class IBackendService {
 public:
  virtual ~IBackendService() = default;

  // From the last reply that reported it; empty before.
  virtual const std::string& CurrentBackendVersion() const = 0;
  virtual std::optional<base::TimePoint> BackendExpiration() const = 0;
  // Who is calling, for the connection to a match. Fails when nobody is signed in.
  virtual base::Task<platform::HttpHeaders> GetHttpRequestHeaders(std::string matchId) = 0;

  // As the player who is signed in.
  template <shared::BackendFunction Function>
  base::Task<BackendReply<Function>> Call(const shared::AppEngineInfo& info,
                                          const typename Function::RequestPayload& payload, CallOptions options = {}) {
    if (!IsAuthenticated()) return base::Task<BackendReply<Function>>::FromResult(std::nullopt);
    return CallAs<Function>(GetPlayerAuth(), info, payload, std::move(options));
  }

  template <shared::BackendFunction Function>
  base::Task<BackendReply<Function>> CallUnauthenticated(const shared::AppEngineInfo& info,
                                                         const typename Function::RequestPayload& payload,
                                                         CallOptions options = {}) {
    const auto nobody = [] { return base::Task<platform::HttpHeaders>::FromResult({}); };
    return CallAs<Function>(nobody, info, payload, std::move(options));
  }

  template <shared::BackendFunction Function>
  base::Task<BackendReply<Function>> CallAs(CustomAuthHandler customAuth, const shared::AppEngineInfo& info,
                                            const typename Function::RequestPayload& payload,
                                            CallOptions options = {}) {
    if (!customAuth) {
      base::LogWarning("No auth handler provided");
      return base::Task<BackendReply<Function>>::FromResult(std::nullopt);
    }
    using Payload = typename Function::ResponsePayload;
    auto received = std::make_shared<std::optional<Payload>>();
    UntypedCall call{.Info = &info,
                     .RequestUrl = Function::RequestType,
                     .Json = base::ToJson(payload, {.writeNulls = false}),
                     .Auth = std::move(customAuth),
                     .ReadPayload = [received](const std::string& json) { *received = base::FromJson<Payload>(json); },
                     .Options = std::move(options)};
    return AddPayload<Function>(GetOwner(), Send(std::move(call)), std::move(received));
  }

 protected:
  struct UntypedCall {
    const shared::AppEngineInfo* Info;
    std::string RequestUrl;
    std::string Json;
    CustomAuthHandler Auth;
    // Throws a JsonError when the text does not fit.
    std::function<void(const std::string&)> ReadPayload;
    CallOptions Options;
  };

  virtual base::Task<shared::BackendResponseInternal> Send(UntypedCall call) = 0;
  // Warns when nobody is signed in.
  virtual bool IsAuthenticated() const = 0;
  virtual CustomAuthHandler GetPlayerAuth() = 0;
  virtual const base::Owner& GetOwner() const = 0;

 private:
  template <class Function, class Payload>
  static base::Task<BackendReply<Function>> AddPayload(const base::Owner&,
                                                       base::Task<shared::BackendResponseInternal> reply,
                                                       std::shared_ptr<std::optional<Payload>> received) {
    const auto envelope = co_await reply;
    co_return shared::BackendResponse<Payload>{envelope.ErrorCode, envelope.ErrorText, std::move(*received)};
  }
};

class BackendService final : public IBackendService, public base::Owner {
 public:
  const std::string& CurrentBackendVersion() const override { return currentBackendVersion; }
  std::optional<base::TimePoint> BackendExpiration() const override { return backendExpiration; }
  base::Task<platform::HttpHeaders> GetHttpRequestHeaders(std::string matchId) override;

 private:
  base::Task<shared::BackendResponseInternal> Send(UntypedCall call) override;
  bool IsAuthenticated() const override;
  CustomAuthHandler GetPlayerAuth() override;
  const base::Owner& GetOwner() const override { return *this; }

  base::Task<platform::HttpHeaders> AuthorizePlayer();
  base::Task<shared::BackendResponseInternal> SendPostRequest(UntypedCall call, std::string route);

  static shared::BackendResponseInternal ReadReply(const platform::HttpReply& reply, const std::string& url);
  void CheckForcedVersion(const shared::BackendResponseInternal& reply) const;
  void ReportFailure(const UntypedCall& call, const shared::BackendResponseInternal& reply);

  base::Inject<platform::IHttpClient> http;
  base::Inject<ClientIdentity> clientIdentity;
  base::Inject<IFirebaseService> firebaseService;
  base::Inject<FirebaseSettings> firebaseSettings;
  base::Inject<BackendVersionAffinityService> affinityService;
  base::Inject<IBlockingCallView> blockingCallView;
  base::Inject<interfaces::BuildTimeSettings> buildTimeSettings;
  base::Inject<base::ServerClock> serverClock;
  base::OptionalInject<interfaces::IDemoLoopRunner> demoLoopRunner;

  std::string currentBackendVersion;
  std::optional<base::TimePoint> backendExpiration;
};

}  // namespace backend
