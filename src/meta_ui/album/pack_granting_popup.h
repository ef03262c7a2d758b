#pragma once

#include "backend/config/config_service.h"
#include "engine/motion/animator.h"
#include "engine/widgets/layer_composition.h"
#include "interfaces/audio.h"
#include "interfaces/sticker_collection.h"
#include "meta_ui/widgets/items.h"

namespace meta_ui {

// A pack of stickers falls onto the table, shines in the colour of its kind and flies to the player.
class CollectionsPackGrantingPopupPresenter final
    : public foundation::UiPresenterWith<interfaces::CollectionsPackGrantingPopupUiData> {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;

  engine::Children<ItemIconImage> PackIcon;
  engine::Child<engine::LayerComposition> LayerComposition;
  engine::Child<engine::Animator> Animator;
  base::Inject<backend::ConfigService> configService;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  BOOST_DESCRIBE_CLASS(CollectionsPackGrantingPopupPresenter,
                       (foundation::UiPresenterWith<interfaces::CollectionsPackGrantingPopupUiData>), (), (),
                       (PackIcon, LayerComposition, Animator))
};

}  // namespace meta_ui
