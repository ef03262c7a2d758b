#pragma once

#include <string>

namespace interfaces {

// Lets the player tell others about the app.
class INativeSharingService {
 public:
  virtual ~INativeSharingService() = default;
  virtual void Share(const std::string& title, const std::string& text, const std::string& url,
                     const std::string& trackingId) = 0;
  virtual void ShareGenericAppRecommendation() = 0;
};

// Lets the player rate the app. It never learns what he said.
class IAppRatingService {
 public:
  virtual ~IAppRatingService() = default;
  virtual void ShowInAppRating() = 0;
};

}  // namespace interfaces
