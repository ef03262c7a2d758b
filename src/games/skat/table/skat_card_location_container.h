#pragma once

#include "base/task.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/skat_ids.h"
#include "match/cards/card_location_container.h"

namespace skat {

// The 32 cards of a table of Skat, which follow the messages of the match.
class SkatCardLocationContainer final : public match::CardLocationContainer {
 public:
  // Call it when the match is known.
  void Init();
  void Stop() { messageBus->UnsubscribeAll(*this); }
  void Reset();
  match::CardLocation& GetCardLocation(SimSkatCardLocation location);

 private:
  using Location = SimSkatCardLocation;

  std::optional<int> NumberOf(const std::string& locationName) const override;
  std::string NameOf(int location) const override;
  void MoveAllCards(Location source, Location target, bool instant, bool playSound);

  void ResetTable(const SkatLocalModel& model);
  void Move(const SkatCoreGameMessages::VisualizationMoveCard& move);
  void OpenCards(const SkatCoreGameMessages::VisualizationOpenCards& opened);
  void ClearRound(bool instant);
  base::Routine GatherHands(bool instant);

  // The local player's, and those of the next seats.
  engine::Child<match::CardLocation> LocalHand, LeftHand, RightHand;
  BOOST_DESCRIBE_CLASS(SkatCardLocationContainer, (match::CardLocationContainer), (), (),
                       (LocalHand, LeftHand, RightHand))

  base::Routine gathering;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<SkatAudioCatalog> skatAudioCatalog;
};

}  // namespace skat
