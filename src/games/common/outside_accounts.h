#pragma once

#include <boost/describe.hpp>
#include <filesystem>
#include <map>
#include <string>

#include "games/common/adjust_service.h"

namespace games {

// How the operator of an app is known to others. It stands in a file on the player's machine and never in the project;
// what is empty there is switched off in the app.
struct OutsideAccounts {
  std::string LandingPageUrl;
  std::string StorePageLinkUrl;
  std::string SurveyUrl;
  std::string FacebookAppName;
  std::string FacebookAppId;
  std::string FacebookClientToken;
  AdjustIntegrationSettings Adjust;
  // By video id.
  std::map<std::string, std::string> RewardedAdUnitIds;

  // As whom players sign in at the stand-ins of outside accounts, and the link to a photo if there is one:
  // "card fan https://example.com/fan.png". Empty: they always decline.
  std::string StandInAccount;
  // Who answers players' mail.
  std::string SupportEmail;
  // Whole texts, with a heading in the first line.
  std::string TermsAndConditions, Imprint, PrivacyPolicy;

  // From the folder of the service, by the name of the game's own views: "skat". All empty where there is no file.
  static OutsideAccounts Load(const std::filesystem::path& folder, const std::string& game);
};
BOOST_DESCRIBE_STRUCT(OutsideAccounts, (),
                      (LandingPageUrl, StorePageLinkUrl, SurveyUrl, FacebookAppName, FacebookAppId, FacebookClientToken,
                       Adjust, RewardedAdUnitIds, StandInAccount, SupportEmail, TermsAndConditions, Imprint,
                       PrivacyPolicy))

}  // namespace games
