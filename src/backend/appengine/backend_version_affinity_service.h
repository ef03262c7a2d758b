#pragma once

#include <optional>
#include <string>

#include "base/container.h"
#include "base/event.h"
#include "interfaces/build_time_settings.h"
#include "platform/net/http_client.h"
#include "shared/wire/app_engine_info.h"

namespace backend {

class BackendVersionAffinityService;

// One call's view of the version that the client keeps to.
class AffinityContext {
 public:
  AffinityContext(BackendVersionAffinityService& service, const shared::AppEngineInfo& info,
                  std::optional<std::string> version)
      : affinityService(service), appEngineService(info), forcedVersion(std::move(version)) {}

  // The prefix of the host: version and name of the service, each followed by "-dot-", or nothing. Notes the version,
  // so it has to be called for each attempt.
  std::string FullServiceName();
  // Lets the client follow the backend to another version.
  void UpdateWith(const platform::HttpReply& reply);
  // The last attempt failed only because the version it went to is gone.
  bool IsRetriable() const { return retriable; }

 private:
  BackendVersionAffinityService& affinityService;
  const shared::AppEngineInfo& appEngineService;
  std::optional<std::string> forcedVersion;
  std::optional<std::string> versionAffinity;
  bool retriable = false;
};

// Keeps the client at the version of the backend that answered first, so that one run of the app sees one backend. It
// moves on when the default service answers with another version, and starts anew when the version has gone.
class BackendVersionAffinityService {
 public:
  // The client has moved from one version to another.
  base::Event<> AffinitySwitched;

  void Initialize() { affinityVersion = settings->BackendVersionAffinity; }

  std::string GetFullServiceName(const shared::AppEngineInfo& info, std::optional<std::string> forcedVersion = {}) {
    return CreateContext(info, std::move(forcedVersion)).FullServiceName();
  }
  AffinityContext CreateContext(const shared::AppEngineInfo& info, std::optional<std::string> forcedVersion = {}) {
    return {*this, info, std::move(forcedVersion)};
  }

  const std::optional<std::string>& AffinityVersion() const { return affinityVersion; }
  void SwitchTo(const std::string& newVersion);
  // Does nothing unless `goneVersion` is the current one: a late answer of an older version must not matter.
  void Drop(const std::string& goneVersion);

 private:
  base::Inject<interfaces::BuildTimeSettings> settings;
  std::optional<std::string> affinityVersion;
};

}  // namespace backend
