#pragma once

#include "engine/motion/animator.h"
#include "engine/views/parts.h"
#include "foundation/ui_presenter.h"
#include "games/romme/model/romme_client_model.h"
#include "games/romme/romme_ids.h"
#include "shell/texts/localization.h"

namespace romme {

// Lights up the parts of the table where the player may act now, or tells him what he has to do first.
class UserFeedbackController final : public foundation::UiChildPresenter {
  using Messages = RommeCoreGameBusMessages;

  void OnBeforeOpen() override;
  void ShowPileHighlights(ClientState state);
  void ShowWarning();

  engine::Child<engine::Animator> MeldAreaAnimator, DrawAreaAnimator, DiscardAreaAnimator;
  BOOST_DESCRIBE_CLASS(UserFeedbackController, (foundation::UiChildPresenter), (), (),
                       (MeldAreaAnimator, DrawAreaAnimator, DiscardAreaAnimator))

  // The lesson turns these off, to teach one pile after the other.
  bool allowDrawPileHighlight = true;
  bool allowDiscardPileHighlight = true;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<RommeClientModel> rommeClientModel;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<RommeAudioCatalog> rommeAudioCatalog;
};

}  // namespace romme
