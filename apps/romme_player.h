#pragma once

#include "driven_player.h"
#include "games/romme/romme_game.h"
#include "games/romme/table/romme_piles_manager.h"

// A finger on a table of Romme.
class RommeFinger : public DrivenPlayer {
 protected:
  using DrivenPlayer::DrivenPlayer;

  romme::RommeClientModel& Model() { return app.Get<romme::RommeClientModel>(); }
  const romme::RommePileView* Find(romme::RommePileType type) const {
    return app.Get<romme::RommePilesManager>().GetPileView(type);
  }
  void TapPile(romme::RommePileType type) {
    const romme::RommePileView* pile = Find(type);
    if (pile && pile->GetTopCard()) app.GetFinger().Tap(pile->GetTopCard()->GetNode().GetPosition());
  }
  // The corner of a card that no other one covers.
  engine::Vec2 PlaceOf(int card) const {
    return app.Get<romme::RommePilesManager>().GetPileForCard(card)->GetCardView(card)->GetNode().ToWorld({-90, 120});
  }
  void TapCard(int card) { app.GetFinger().Tap(PlaceOf(card)); }
};

// Draws, lays down the melds that he is offered, and discards the rightmost card that he may.
class RommePlayer final : public RommeFinger {
 public:
  using RommeFinger::RommeFinger;

  void Act() {
    if (!IsTimeToLook()) return;
    CloseCelebration();
    if (app.Sees("SkipButton")) SavePicture("romme_layoff");
    ClickIfSeen("ContinueButton");
    if (!Model().IsLocalPlayerActive()) return;
    if (Model().GetClientState() == romme::ClientState::Draw) return TapPile(romme::RommePileType::Draw);
    if (Model().GetClientState() != romme::ClientState::Meld || !Model().IsBoardInteractable()) return;
    SavePicture("romme");
    if (app.Sees("CreateMeldButtons1")) return app.Click("CreateMeldButtons1");
    Discard();
  }

 private:
  void Discard() {
    const auto cards = Find(romme::RommePileType::PlayerHand)->GetRommeCardViews();
    for (auto card = cards.rbegin(); card != cards.rend(); ++card) {
      if (!Model().IsDiscardingCardAllowed((*card)->GetId())) continue;
      if (!(*card)->IsSelected()) TapCard((*card)->GetId());
      return TapPile(romme::RommePileType::Discard);
    }
  }
};
