#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace service {

// The home behind an address, the same for all its connections. With IPv6, a home has all the addresses that share
// their first half.
std::string HomeOf(const std::string& address);

// Decides who may be connected when many want to be. The connection that has been silent longest makes room for a new
// one, so that silent ones can't keep others out.
class Doorkeeper {
 public:
  struct Limits {
    // Conversations, which are open WebSockets.
    std::size_t all = 500;
    std::size_t perHome = 200;
    // Of one player, who may have several apps; as many again at tables.
    std::size_t perPlayer = 10;
    // Additional places, in total and for each home, for connections without a conversation. However many keep
    // connecting, a newcomer has a moment to speak before he has to make room himself.
    std::size_t newcomers = 100;
  };
  // A connection; it ends when its owner lets go of it.
  struct Guest {
    std::string home;
    // Whose conversation it is; empty before it begins.
    std::string player;
    bool isAtTable = false;
    // Is in a conversation.
    bool isBusy = false;
    std::function<void()> sendAway;
    // The guest heard last has the highest number.
    std::uint64_t lastHeard = 0;
  };

  explicit Doorkeeper(Limits doorLimits) : limits(doorLimits) {}
  Doorkeeper() : Doorkeeper(Limits{}) {}

  // Null when everybody inside is busy.
  std::shared_ptr<Guest> Enter(std::string home, std::function<void()> sendAway);
  bool HasGuests() const;
  void Hear(Guest& guest, bool isBusy);
  // The guest's conversation now belongs to a player, whose oldest one ends when he has too many. False when his home
  // has too many, or the house is full and no home has far more than his; but players at tables always find room.
  bool StartConversation(Guest& guest, std::string player, bool isAtTable);

 private:
  using Guests = std::vector<std::shared_ptr<Guest>>;

  // Conversations that a player needs: his own, and one that was cut off but still seems alive.
  static constexpr std::size_t Needed = 2;

  Guests Inside() const;
  template <class Condition>
  std::size_t Count(Condition condition) const;
  // False when the condition holds for nobody.
  template <class Condition>
  bool SendAwayOldest(Condition condition);
  // In a full house the player with the most conversations loses one, even at a table: otherwise a few could fill it.
  void ThinOut(const std::string& home);
  template <class Condition>
  void SendAwaySpare(Condition mayGo);
  bool MakeRoomToTalk(const std::string& home);
  // Ends a conversation in the home that has the most, but never one of a player at a table.
  bool SendAwayFromCrowd(const std::string& newcomersHome);

  const Limits limits;
  std::vector<std::weak_ptr<Guest>> guests;
  std::uint64_t heard = 0;
};

}  // namespace service
