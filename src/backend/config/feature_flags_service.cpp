#include "backend/config/feature_flags_service.h"

#include "base/log.h"

namespace backend {

using Source = FeatureFlagValueSource;

void FeatureFlagsService::Update(const std::map<std::string, base::FreeValue>& config) {
  if (remoteValues) throw base::Error("Already updated");
  remoteValues.emplace();
  for (const auto& [flagId, value] : config) {
    if (value.is_bool() && defaults->Values.contains(flagId)) remoteValues->emplace(flagId, value.get_bool());
  }
}

FeatureFlagValue FeatureFlagsService::GetFlag(const std::string& flagId) {
  interfaces::ITester* tester = demoLoopRunner ? demoLoopRunner->Tester() : nullptr;
  if (tester) return GetFlagForTest(*tester, flagId);

  const auto forced = developerConsole ? developerConsole->Find(flagId) : std::nullopt;
  if (forced) return {*forced, Source::DeveloperConsole};
  if (remoteValues) {
    const auto remote = remoteValues->find(flagId);
    if (remote != remoteValues->end()) return {remote->second, Source::RemoteConfig};
  }
  return FindDefault(flagId).value_or(FeatureFlagValue{});
}

// Scenarios must play the same whatever the backend says today.
FeatureFlagValue FeatureFlagsService::GetFlagForTest(interfaces::ITester& tester, const std::string& flagId) const {
  tester.SealFeatureFlags();
  if (const auto& mocked = tester.MockFeatureFlags()) {
    const auto found = mocked->find(flagId);
    if (found != mocked->end()) return {found->second, Source::TestMock};
  }
  const auto value = FindDefault(flagId);
  if (!value) base::LogWarning("Feature Flag is missing: {}", flagId);
  return value.value_or(FeatureFlagValue{});
}

std::optional<FeatureFlagValue> FeatureFlagsService::FindDefault(const std::string& flagId) const {
  const auto found = defaults->Values.find(flagId);
  if (found == defaults->Values.end()) return std::nullopt;
  return FeatureFlagValue{found->second, Source::Default};
}

}  // namespace backend
