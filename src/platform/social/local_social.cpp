#include "platform/social/local_social.h"

namespace platform {

using Answer = LocalSocialSettings::Answer;

base::Task<std::optional<std::string>> LocalPlayGames::SignIn() {
  co_await base::RealSeconds(settings.secondsToAnswer);
  co_return settings.answer == Answer::SignedIn ? std::optional{settings.account} : std::nullopt;
}

base::Task<> LocalFacebookSdk::Initialize(std::string, std::string) {
  isInitialized = true;
  return base::Task<>::Done();
}

base::Task<FacebookLoginResult> LocalFacebookSdk::LogInWithReadPermissions(std::vector<std::string>) {
  co_await base::RealSeconds(settings.secondsToAnswer);
  switch (settings.answer) {
    case Answer::SignedIn:
      co_return FacebookLoginResult{.AccessToken = settings.account};
    case Answer::Cancelled:
      co_return FacebookLoginResult{.Cancelled = true};
    case Answer::Failed:
      break;
  }
  co_return FacebookLoginResult{.Error = "The network is out of reach"};
}

}  // namespace platform
