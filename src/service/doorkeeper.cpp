#include "service/doorkeeper.h"

#include <algorithm>
#include <boost/asio/ip/address.hpp>
#include <map>
#include <set>

namespace service {

namespace ip = boost::asio::ip;

std::string HomeOf(const std::string& address) {
  const ip::address whole = ip::make_address(address);
  if (whole.is_v4()) return address;
  if (whole.to_v6().is_v4_mapped()) return ip::make_address_v4(ip::v4_mapped, whole.to_v6()).to_string();
  auto bytes = whole.to_v6().to_bytes();
  std::fill(bytes.begin() + 8, bytes.end(), 0);
  return ip::address_v6(bytes).to_string();
}

std::shared_ptr<Doorkeeper::Guest> Doorkeeper::Enter(std::string home, std::function<void()> sendAway) {
  std::erase_if(guests, [](const auto& guest) { return guest.expired(); });
  const auto isSilent = [](const Guest& guest) { return !guest.isBusy; };
  const auto isFromThere = [&](const Guest& guest) { return guest.home == home; };
  const auto isSilentFromThere = [&](const Guest& guest) { return isSilent(guest) && isFromThere(guest); };
  if (Count(isFromThere) >= limits.perHome + limits.newcomers && !SendAwayOldest(isSilentFromThere)) return nullptr;
  if (guests.size() >= limits.all + limits.newcomers && !SendAwayOldest(isSilent)) return nullptr;

  auto guest = std::make_shared<Guest>(Guest{.home = std::move(home), .sendAway = std::move(sendAway)});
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

bool Doorkeeper::StartConversation(Guest& guest, std::string player, bool isAtTable) {
  Hear(guest, true);
  const auto isHis = [&](const Guest& other) { return other.player == player && other.isAtTable == isAtTable; };
  if (!player.empty() && Count(isHis) >= limits.perPlayer) SendAwayOldest(isHis);
  ThinOut(guest.home);
  const auto isHisTable = [&](const Guest& other) { return other.player == player && other.isAtTable; };
  if (!isAtTable && Count(isHisTable) == 0 && !MakeRoomToTalk(guest.home)) return false;
  guest.player = std::move(player);
  guest.isAtTable = isAtTable;
  return true;
}

void Doorkeeper::ThinOut(const std::string& home) {
  const auto isBusy = [](const Guest& guest) { return guest.isBusy; };
  const auto isBusyThere = [&](const Guest& guest) { return guest.isBusy && guest.home == home; };
  if (Count(isBusyThere) > limits.perHome) SendAwaySpare(isBusyThere);
  if (Count(isBusy) > limits.all) SendAwaySpare(isBusy);
}

template <class Condition>
void Doorkeeper::SendAwaySpare(Condition mayGo) {
  // By player, those at tables separately.
  std::map<std::pair<std::string, bool>, std::size_t> counts;
  for (const auto& guest : Inside())
    if (!guest->player.empty() && mayGo(*guest)) ++counts[{guest->player, guest->isAtTable}];
  const auto most = std::max_element(counts.begin(), counts.end(),
                                     [](const auto& left, const auto& right) { return left.second < right.second; });
  if (most == counts.end() || most->second <= Needed) return;
  SendAwayOldest(
      [&](const Guest& guest) { return mayGo(guest) && most->first == std::pair(guest.player, guest.isAtTable); });
}

// The counts include the guest who wants to talk.
bool Doorkeeper::MakeRoomToTalk(const std::string& home) {
  const auto isBusy = [](const Guest& guest) { return guest.isBusy; };
  const auto isBusyThere = [&](const Guest& guest) { return guest.isBusy && guest.home == home; };
  if (Count(isBusyThere) > limits.perHome) return false;
  return Count(isBusy) <= limits.all || SendAwayFromCrowd(home);
}

bool Doorkeeper::SendAwayFromCrowd(const std::string& newcomersHome) {
  const Guests inside = Inside();
  std::set<std::string> playersAtTables;
  for (const auto& guest : inside)
    if (guest->isAtTable) playersAtTables.insert(guest->player);
  const auto mayGo = [&](const Guest& guest) {
    return guest.isBusy && !guest.player.empty() && !playersAtTables.contains(guest.player);
  };

  std::map<std::string, std::size_t> homes{{newcomersHome, 0}};
  for (const auto& guest : inside) homes[guest->home] += mayGo(*guest) ? 1 : 0;
  const auto& [crowd, count] = *std::max_element(
      homes.begin(), homes.end(), [](const auto& left, const auto& right) { return left.second < right.second; });
  if (count <= homes[newcomersHome] + limits.perPlayer) return false;
  return SendAwayOldest([&](const Guest& guest) { return mayGo(guest) && guest.home == crowd; });
}

Doorkeeper::Guests Doorkeeper::Inside() const {
  Guests inside;
  for (const auto& entry : guests)
    if (auto guest = entry.lock()) inside.push_back(std::move(guest));
  return inside;
}

template <class Condition>
std::size_t Doorkeeper::Count(Condition condition) const {
  const Guests inside = Inside();
  return static_cast<std::size_t>(
      std::count_if(inside.begin(), inside.end(), [&](const auto& guest) { return condition(*guest); }));
}

template <class Condition>
bool Doorkeeper::SendAwayOldest(Condition condition) {
  std::shared_ptr<Guest> oldest;
  for (const auto& guest : Inside())
    if (condition(*guest) && (!oldest || guest->lastHeard < oldest->lastHeard)) oldest = guest;
  if (!oldest) return false;
  std::erase_if(guests, [&](const auto& entry) { return entry.lock() == oldest; });
  oldest->sendAway();
  return true;
}

}  // namespace service
