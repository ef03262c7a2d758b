#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace service {

// Where somebody with this address lives: all connections of a home have the same one. Addresses of IPv6 are given out
// by the first half, and whoever has one has a whole world of them.
std::string HomeOf(const std::string& address);

// Decides who may be connected when many want to be. Whoever has been silent for the longest makes room for others, so
// that nobody keeps them out by connecting and saying nothing.
class Doorkeeper {
 public:
  struct Limits {
    // Conversations.
    std::size_t all = 500;
    std::size_t perHome = 200;
    // Of one player, who may have several apps; and as many at tables.
    std::size_t perPlayer = 10;
    // More places, in the house and for each home, that conversations leave free. However many connect all the time,
    // a newcomer has a moment to speak before he has to make room himself.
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
    // Who has been heard last has the highest number.
    std::uint64_t lastHeard = 0;
  };

  explicit Doorkeeper(Limits doorLimits) : limits(doorLimits) {}
  Doorkeeper() : Doorkeeper(Limits{}) {}

  // Null when everybody inside is busy.
  std::shared_ptr<Guest> Enter(std::string home, std::function<void()> sendAway);
  bool HasGuests() const;
  void Hear(Guest& guest, bool isBusy);
  // The guest's conversation now belongs to a player, whose oldest one ends when he has too many. False when the house
  // is full of them, and no home has far more than his; but there is always room for players at tables.
  bool StartConversation(Guest& guest, std::string player, bool isAtTable);

 private:
  using Guests = std::vector<std::shared_ptr<Guest>>;

  // Conversations of one player: his own, and one that was cut off and still seems to live.
  static constexpr std::size_t Needed = 2;

  Guests Inside() const;
  template <class Condition>
  std::size_t Count(Condition condition) const;
  // False when the condition holds for nobody.
  template <class Condition>
  bool SendAwayOldest(Condition condition);
  // In a full house whoever has the most conversations gives one up, also at a table: a few players could fill it.
  void ThinOut(const std::string& home);
  template <class Condition>
  void SendAwaySpare(Condition mayGo);
  bool MakeRoomToTalk(const std::string& home);
  // Players at tables keep what they need.
  bool SendAwayFromCrowd(const std::string& newcomersHome);

  const Limits limits;
  std::vector<std::weak_ptr<Guest>> guests;
  std::uint64_t heard = 0;
};

}  // namespace service
