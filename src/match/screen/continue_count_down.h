#pragma once

#include <optional>

#include "base/clock.h"
#include "base/container.h"
#include "base/task.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"

namespace match {

// The label of a button that counts down to the moment when the service goes on by itself.
class ContinueCountDown {
 public:
  // Shows each number for a second, as long as the owner lives. Without a closing time there is no number.
  void Start(base::Owner& owner, shell::GenericButton& button, std::optional<base::TimePoint> closingTime);
  // Leaves the label alone from here on.
  void Stop() { nextNumber.Stop(); }

 private:
  base::Routine nextNumber;
  base::Inject<shell::L10N> l10n;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace match
