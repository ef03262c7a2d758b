#pragma once

#include "engine/motion/animator.h"
#include "interfaces/audio.h"
#include "meta_ui/trophies/trophy_widgets.h"

namespace meta_ui {

// Celebrates a cup that was won, or has grown.
class TournamentTrophyRankUpPopupPresenter final
    : public foundation::UiPresenterWith<interfaces::TournamentTrophyRankUpPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;

  engine::Child<engine::Button> CloseButton;
  engine::Child<engine::Node> TapToCloseInfo, ContainerWithInfo, ContainerWithoutInfo;
  engine::Children<TrophyWidget> TrophyWidgets;
  engine::Child<engine::Text> HeaderText, InfoText;
  engine::Child<engine::Animator> Celebration;
  base::Inject<interfaces::ITrophyCollectionService> trophyCollectionService;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(TournamentTrophyRankUpPopupPresenter,
                       (foundation::UiPresenterWith<interfaces::TournamentTrophyRankUpPopupUiData>), (), (),
                       (CloseButton, TapToCloseInfo, ContainerWithInfo, ContainerWithoutInfo, TrophyWidgets, HeaderText,
                        InfoText, Celebration))
};

}  // namespace meta_ui
