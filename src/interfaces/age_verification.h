#pragma once

#include "base/task.h"
#include "base/time.h"

namespace interfaces {

// Asks new players once how old they are, if the game has to.
class IAgeVerificationService {
 public:
  virtual ~IAgeVerificationService() = default;
  virtual bool AgeCheckRequired() const = 0;
  // Ends when the player has passed.
  virtual base::Task<bool> ShowAgeVerificationScreen() = 0;
  virtual int GetMinAge() const = 0;
  virtual int GetMaxWrongTries() const = 0;
  virtual base::Duration GetWrongAnswerTimeout() const = 0;
};

}  // namespace interfaces
