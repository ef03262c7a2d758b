#pragma once

#include <optional>
#include <string>

#include "base/clock.h"
#include "base/container.h"
#include "shell/texts/localization.h"

namespace match {

// The label of a button that counts down to the moment in which the service goes on by itself.
class ContinueCountDown {
 public:
  // Without an end there is no number.
  std::string GetText(const std::optional<base::TimePoint>& closingTime) const;

 private:
  base::Inject<shell::L10N> l10n;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace match
