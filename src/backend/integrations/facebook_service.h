#pragma once

#include <string>

#include "base/container.h"
#include "interfaces/build_time_settings.h"
#include "platform/social/facebook_sdk.h"

namespace backend {

// How the game is known to the outside network.
struct FacebookIntegrationSettings {
  std::string AppName;
  std::string AppId;
  std::string ClientToken;
};

// Logging in with an account of the outside network.
class IFacebookService {
 public:
  virtual ~IFacebookService() = default;
  virtual base::Task<> InitializeAsync() = 0;
  virtual bool IsInitialized() const = 0;
  virtual base::Task<platform::FacebookLoginResult> Login() = 0;
  virtual void SetAdvertiserTrackingEnabled(bool isEnabled) = 0;
};

class FacebookService final : public IFacebookService, public base::Owner {
 public:
  // Goes on without the network when it does not answer in time; the app's start waits for this.
  base::Task<> InitializeAsync() override;
  bool IsInitialized() const override { return sdk->IsInitialized(); }
  base::Task<platform::FacebookLoginResult> Login() override;
  void SetAdvertiserTrackingEnabled(bool isEnabled) override;

 private:
  base::Task<> Start();

  base::Inject<platform::IFacebookSdk> sdk;
  base::Inject<FacebookIntegrationSettings> settings;
};

// For builds without the integration.
class DummyFacebookService final : public IFacebookService {
 public:
  base::Task<> InitializeAsync() override { return base::Task<>::Done(); }
  bool IsInitialized() const override { return false; }
  base::Task<platform::FacebookLoginResult> Login() override { throw base::Error("This build has no Facebook login"); }
  void SetAdvertiserTrackingEnabled(bool) override {}
};

void InstallFacebook(base::Container& container, const interfaces::BuildTimeSettings& settings);

}  // namespace backend
