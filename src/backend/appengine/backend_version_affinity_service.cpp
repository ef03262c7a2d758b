#include "backend/appengine/backend_version_affinity_service.h"

#include "shared/wire/backend_response.h"

namespace backend {
namespace {

constexpr const char* Separator = "-dot-";

}  // namespace

std::string AffinityContext::FullServiceName() {
  versionAffinity = forcedVersion ? forcedVersion : affinityService.AffinityVersion();
  std::string name = versionAffinity ? *versionAffinity + Separator : "";
  if (!appEngineService.DefaultService) name += appEngineService.ServiceName + Separator;
  return name;
}

void AffinityContext::UpdateWith(const platform::HttpReply& reply) {
  retriable = false;
  if (!appEngineService.DefaultService || forcedVersion) return;

  const std::string* version = reply.FindHeader(shared::HttpHeaderKeys::AppVersion);
  if (reply.Outcome == platform::HttpOutcome::Success) {
    if (version && *version != versionAffinity) affinityService.SwitchTo(*version);
    return;
  }
  if (!versionAffinity || reply.Status != 404 || version) return;
  affinityService.Drop(*versionAffinity);
  retriable = true;
}

void BackendVersionAffinityService::SwitchTo(const std::string& newVersion) {
  if (affinityVersion == newVersion) return;
  const bool wasActive = affinityVersion.has_value();
  affinityVersion = newVersion;
  if (wasActive) AffinitySwitched.Raise();
}

void BackendVersionAffinityService::Drop(const std::string& goneVersion) {
  if (affinityVersion == goneVersion) affinityVersion.reset();
}

}  // namespace backend
