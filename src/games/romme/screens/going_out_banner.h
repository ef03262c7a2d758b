#pragma once

#include "engine/motion/animator.h"
#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "foundation/ui_presenter.h"
#include "games/romme/model/going_out_banner_data.h"
#include "games/romme/model/romme_core_game_messages.h"
#include "games/romme/romme_ids.h"
#include "shell/texts/localization.h"

namespace romme {

// Tells who has gone out, or who has won when nobody could, and closes itself.
class GoingOutBannerPresenter final : public foundation::UiPresenterWith<GoingOutBannerUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  void Finish();

  engine::Child<engine::Animator> Animator;
  engine::Child<engine::Text> LocalPlayerText, OpponentText, PlayedOutText;
  BOOST_DESCRIBE_CLASS(GoingOutBannerPresenter, (), (), (), (Animator, LocalPlayerText, OpponentText, PlayedOutText))

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<RommeAudioCatalog> rommeAudioCatalog;
};

}  // namespace romme
