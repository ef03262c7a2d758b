#pragma once

#include <boost/describe.hpp>
#include <filesystem>
#include <map>
#include <string>

#include "games/common/adjust_service.h"

namespace games {

// The accounts and pages of an app's operator. They come from a file on the player's machine, never from the project;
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

  // The player's name at the stand-ins for outside accounts, and the link to a photo if there is one:
  // "card fan https://example.com/fan.png". If empty, every sign-in is cancelled.
  std::string StandInAccount;
  // The address for mail from players.
  std::string SupportEmail;
  // Whole texts, with a heading in the first line.
  std::string TermsAndConditions, Imprint, PrivacyPolicy;

  // Reads the file of a game, such as "skat", from the folder of the service. Without a file, everything is empty.
  static OutsideAccounts Load(const std::filesystem::path& folder, const std::string& game);
};
BOOST_DESCRIBE_STRUCT(OutsideAccounts, (),
                      (LandingPageUrl, StorePageLinkUrl, SurveyUrl, FacebookAppName, FacebookAppId, FacebookClientToken,
                       Adjust, RewardedAdUnitIds, StandInAccount, SupportEmail, TermsAndConditions, Imprint,
                       PrivacyPolicy))

}  // namespace games
