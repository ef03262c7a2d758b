#pragma once

#include "games/maumau/table/maumau_hands.h"
#include "match/cards/card_location_container.h"

namespace maumau {

// The cards of a table of Mau Mau, which follow the messages of the match.
class MauMauCardLocationContainer final : public match::CardLocationContainer {
 public:
  // Call it when the match is known.
  void Init();
  void Stop() { messageBus->UnsubscribeAll(*this); }
  // Removes all cards. The local hand then belongs to nobody.
  void Reset();

 private:
  using Location = SimMauMauCardLocation;

  std::optional<int> NumberOf(const std::string& locationName) const override;
  std::string NameOf(int location) const override;

  void ResetTable(const MauMauClientDataModel& model);
  void SeatPlayers(const MauMauClientDataModel& model);
  void FillDrawPile();

  engine::Child<MauMauLocalPlayerLocation> LocalHand;
  // Round the table, from the local player's left on.
  engine::Children<MauMauRemotePlayerLocation> OpponentHand;
  BOOST_DESCRIBE_CLASS(MauMauCardLocationContainer, (match::CardLocationContainer), (), (), (LocalHand, OpponentHand))

  base::Inject<foundation::IMessageBus> messageBus;
};

// Which of the three places around the table are taken, in the order of the seats after the local one.
std::vector<std::size_t> GetOpponentPlaces(int numberOfPlayers);

}  // namespace maumau
