#include "match/screen/continue_count_down.h"

#include <algorithm>

#include "shell/texts/text_format.h"

namespace match {

std::string ContinueCountDown::GetText(const std::optional<base::TimePoint>& closingTime) const {
  if (!closingTime) return l10n->GetText("Generic.Continue");
  const auto left = std::chrono::floor<std::chrono::seconds>(*closingTime - serverClock->UtcServer());
  return l10n->GetText("Generic.ContinueWithTimer",
                       {shell::GetFormattedTime(std::max<base::Duration>(left, std::chrono::seconds{1}))});
}

}  // namespace match
