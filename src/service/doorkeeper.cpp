#include "service/doorkeeper.h"

#include <algorithm>

namespace service {

std::shared_ptr<Doorkeeper::Guest> Doorkeeper::Enter(std::string address, std::function<void()> sendAway) {
  std::erase_if(guests, [](const auto& guest) { return guest.expired(); });
  const auto isSilent = [](const Guest& guest) { return !guest.isBusy; };
  const auto isFromThere = [&](const Guest& guest) { return guest.address == address; };
  const auto isSilentFromThere = [&](const Guest& guest) { return isSilent(guest) && isFromThere(guest); };
  if (Count(isFromThere) >= limits.perAddress && !SendAwayOldest(isSilentFromThere)) return nullptr;
  if (guests.size() >= limits.all && !SendAwayOldest(isSilent)) return nullptr;

  auto guest = std::make_shared<Guest>(Guest{.address = std::move(address), .sendAway = std::move(sendAway)});
  guest->lastHeard = ++heard;
  guests.push_back(guest);
  return guest;
}

bool Doorkeeper::HasGuests() const {
  return std::any_of(guests.begin(), guests.end(), [](const auto& guest) { return !guest.expired(); });
}

void Doorkeeper::Hear(Guest& guest, bool isBusy) {
  guest.isBusy = isBusy;
  guest.lastHeard = ++heard;
}

void Doorkeeper::StartConversation(Guest& guest, std::string player, std::function<void()> sendAway) {
  Hear(guest, true);
  guest.sendAway = std::move(sendAway);
  if (player.empty()) return;
  const auto isHis = [&](const Guest& other) { return other.player == player; };
  if (Count(isHis) >= limits.perPlayer) SendAwayOldest(isHis);
  guest.player = std::move(player);
}

template <class Condition>
std::size_t Doorkeeper::Count(Condition condition) const {
  return static_cast<std::size_t>(std::count_if(guests.begin(), guests.end(), [&](const auto& entry) {
    const auto guest = entry.lock();
    return guest && condition(*guest);
  }));
}

template <class Condition>
bool Doorkeeper::SendAwayOldest(Condition condition) {
  std::shared_ptr<Guest> oldest;
  for (const auto& entry : guests) {
    const auto guest = entry.lock();
    if (guest && condition(*guest) && (!oldest || guest->lastHeard < oldest->lastHeard)) oldest = guest;
  }
  if (!oldest) return false;
  std::erase_if(guests, [&](const auto& entry) { return entry.lock() == oldest; });
  oldest->sendAway();
  return true;
}

}  // namespace service
