#pragma once

#include "base/owner.h"
#include "platform/social/facebook_sdk.h"
#include "platform/social/play_games.h"

namespace platform {

// How the stand-ins for outside accounts answer, to try the app with each answer.
struct LocalSocialSettings {
  enum class Answer { SignedIn, Cancelled, Failed };
  Answer answer = Answer::Cancelled;
  double secondsToAnswer = 0;
  // The name of the account.
  std::string account = "player";
};

class LocalPlayGames final : public IPlayGames, public base::Owner {
 public:
  explicit LocalPlayGames(LocalSocialSettings localSettings = {}) : settings(std::move(localSettings)) {}
  base::Task<std::optional<std::string>> SignIn() override;

 private:
  LocalSocialSettings settings;
};

class LocalFacebookSdk final : public IFacebookSdk, public base::Owner {
 public:
  explicit LocalFacebookSdk(LocalSocialSettings localSettings = {}) : settings(std::move(localSettings)) {}
  bool IsInitialized() const override { return isInitialized; }
  base::Task<> Initialize(std::string appId, std::string clientToken) override;
  base::Task<FacebookLoginResult> LogInWithReadPermissions(std::vector<std::string> permissions) override;
  void SetAdvertiserIdCollectionEnabled(bool) override {}
  void SetAdvertiserTrackingEnabled(bool) override {}

 private:
  LocalSocialSettings settings;
  bool isInitialized = false;
};

}  // namespace platform
