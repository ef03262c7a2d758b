#include "match/screen/continue_count_down.h"

#include <algorithm>

#include "shell/texts/text_format.h"

namespace match {

void ContinueCountDown::Start(base::Owner& owner, shell::GenericButton& button,
                              std::optional<base::TimePoint> closingTime) {
  constexpr base::Duration LastNumber = std::chrono::seconds{1};
  Stop();
  if (!closingTime) return button.SetLabel("Generic.Continue");
  const base::Duration left = *closingTime - serverClock->UtcServer();
  const base::Duration number = std::max<base::Duration>(std::chrono::floor<std::chrono::seconds>(left), LastNumber);
  button.SetLabelPlain(l10n->GetText("Generic.ContinueWithTimer", {shell::GetFormattedTime(number)}));
  if (left <= LastNumber) return;
  nextNumber = base::CallAfter(owner, base::ToSeconds(left - number),
                               [this, &owner, &button, closingTime] { Start(owner, button, closingTime); });
}

}  // namespace match
