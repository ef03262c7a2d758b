#include "match/gameplay/match_chat_cool_down.h"

namespace match {

void MatchChatCoolDown::Initialize(const base::ServerClock& serverClock, std::function<void()> callback) {
  clock = &serverClock;
  coolDownStateChangedCallback = std::move(callback);
  // Long ago, so that a growing pause starts at zero after the first line.
  lastFinishedTimestamp = clock->UtcServer() - 2 * std::chrono::seconds{coolDownInSeconds};
}

bool MatchChatCoolDown::TryStartCoolDown() {
  if (coolDownInSeconds == 0) return true;
  if (IsCoolingDown()) return false;
  isCoolingDown = true;
  base::CallAfter(*this, GetNextCoolDownPeriod(), [this] { OnCoolDownFinished(); }).Forget();
  coolDownStateChangedCallback();
  return true;
}

bool MatchChatCoolDown::IsCoolingDown() const {
  return coolDownType != CoolDownType::None && coolDownInSeconds != 0 && isCoolingDown;
}

int MatchChatCoolDown::GetNextCoolDownPeriod() {
  if (coolDownType == CoolDownType::None) return 0;
  if (coolDownType == CoolDownType::Basic) return coolDownInSeconds;
  const bool isSoon = clock->UtcServer() - lastFinishedTimestamp < std::chrono::seconds{coolDownInSeconds};
  coolDownFactor = isSoon ? coolDownFactor + 1 : 0;
  return coolDownInSeconds * coolDownFactor;
}

void MatchChatCoolDown::OnCoolDownFinished() {
  lastFinishedTimestamp = clock->UtcServer();
  isCoolingDown = false;
  coolDownStateChangedCallback();
}

}  // namespace match
