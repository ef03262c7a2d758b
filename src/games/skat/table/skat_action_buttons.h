#pragma once

#include "engine/motion/animator.h"
#include "foundation/ui_system.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/skat_ids.h"
#include "match/widgets/card_widget.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"

namespace skat {

// The last full trick, each card at the seat that played it.
class LastTrickWidget final : public engine::Component {
 public:
  void InitLastTrickCards(const SkatLocalModel& model);

 private:
  // The local player's first.
  engine::Children<match::CardWidget> LastTrickCard;
  engine::Child<engine::Node> LastTrickCardsContainer, LastTrickEmptyContainer;
  BOOST_DESCRIBE_CLASS(LastTrickWidget, (), (), (), (LastTrickCard, LastTrickCardsContainer, LastTrickEmptyContainer))
};

// The buttons beside the player's hand: give the rest away, claim it, and look at the last trick.
class SkatActionButtonsContainer final : public foundation::UiChildPresenter {
 private:
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnClosed() override { messageBus->UnsubscribeAll(*this); }

  void Refresh(const SkatLocalModel& model);
  // Publishes `Request` when the player says yes. If it is risky, he reads what it may cost him.
  template <class Request>
  void Ask(const std::string& question, bool isRisky);
  void ShowLastTrick();
  void HideLastTrick();

  engine::Child<engine::Button> ShowLastTrickButton, HideLastTrickButton;
  engine::Child<shell::ActivatableButton> GiftRestButton, RestIsMineButton;
  engine::Child<skat::LastTrickWidget> LastTrick;
  engine::Child<engine::ClipPlayer> LastTrickPlayer;
  BOOST_DESCRIBE_CLASS(SkatActionButtonsContainer, (), (), (),
                       (ShowLastTrickButton, HideLastTrickButton, GiftRestButton, RestIsMineButton, LastTrick,
                        LastTrickPlayer))

  bool isNullGame = false;
  bool isSolo = false;
  bool isClaimBinding = false;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<shell::L10N> l10n;
  base::Inject<SkatUiCatalog> skatUiCatalog;
};

}  // namespace skat
