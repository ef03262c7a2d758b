#include "backend/integrations/facebook_service.h"

#include "base/log.h"

namespace backend {
namespace {

constexpr double LongestStartSeconds = 10;

}  // namespace

base::Task<> FacebookService::InitializeAsync() {
  if (IsInitialized()) co_return;
  const auto start = Start();
  const auto timeIsUp = base::CallAfter(*this, LongestStartSeconds, [] {});
  co_await base::WhenAny(*this, {start, timeIsUp});
  if (!start.IsDone()) base::LogWarning("Facebook does not answer; it stays switched off");
  timeIsUp.Stop();
}

base::Task<> FacebookService::Start() {
  co_await sdk->Initialize(settings->AppId, settings->ClientToken);
  SetAdvertiserTrackingEnabled(true);
}

base::Task<platform::FacebookLoginResult> FacebookService::Login() {
  return sdk->LogInWithReadPermissions({"public_profile"});
}

void FacebookService::SetAdvertiserTrackingEnabled(bool isEnabled) {
  sdk->SetAdvertiserIdCollectionEnabled(isEnabled);
  sdk->SetAdvertiserTrackingEnabled(isEnabled);
}

void InstallFacebook(base::Container& container, const interfaces::BuildTimeSettings& settings) {
  if (settings.FacebookLoginEnabled) {
    container.Single<FacebookService, IFacebookService>();
  } else {
    container.Single<DummyFacebookService, IFacebookService>();
  }
}

}  // namespace backend
