#pragma once

#include <string>

namespace interfaces {

// Secures the player's account by linking it to one that he has elsewhere. The player is told how it ended.
class IAccountLinkingService {
 public:
  virtual ~IAccountLinkingService() = default;
  // Whether the app offers such accounts on this device.
  virtual bool OffersFacebook() const = 0;
  virtual bool OffersAccounts() const = 0;
  virtual void LinkGooglePlay() = 0;
  virtual void LinkApple() = 0;
  virtual void LinkFacebook() = 0;
  virtual void LinkGuestAccountToEmailAndPassword(const std::string& email, const std::string& password) = 0;
};

}  // namespace interfaces
