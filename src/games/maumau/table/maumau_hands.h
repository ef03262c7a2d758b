#pragma once

#include "base/clock.h"
#include "games/maumau/model/maumau_core_game_messages.h"
#include "match/cards/local_hand_location.h"
#include "shell/texts/localization.h"

namespace maumau {

// The player's own hand, sorted by suit. A notice says why a card doesn't fit.
class MauMauLocalPlayerLocation final : public match::LocalHandLocation {
 public:
  // Makes the last card glow after it was announced.
  void SetLastCard(bool show);

 private:
  void OnCreated() override;
  void SetCardDefaultValues(match::CardView& card) override;
  void PositionCard(match::CardView& card, float duration) override;
  void PlayCard(int id, int location) override;
  int GetTapLocation() const override { return static_cast<int>(SimMauMauCardLocation::Discard); }
  void RefuseCard(int id) override;

  void RefreshLegalActions(const MauMauClientDataModel& model);
  std::string GetWarning(int id) const;

  MauMauCoreGameMessages::DataModel data;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(MauMauLocalPlayerLocation, (match::LocalHandLocation), (), (), ())
};

// The hand of another player. Its cards vanish below the picture that shows how many he has.
class MauMauRemotePlayerLocation final : public match::CardLocation {
  void CardAtFinalPosition(match::CardView& card) override;
};

}  // namespace maumau
