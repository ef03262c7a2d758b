#include "foundation/clip_ui_presenter_animation.h"

#include "engine/nodes/node.h"
#include "engine/views/attributes.h"

namespace foundation {

void ClipUiPresenterAnimation::Configure(engine::Attributes& attributes) {
  player = &GetNode().Add<engine::ClipPlayer>();
  player->Configure(attributes);
  openClip = attributes.Text("open", "Open");
  closeClip = attributes.Text("close", "Close");
}

void ClipUiPresenterAnimation::PlayOpenAnimation(std::function<void()> animationComplete) {
  Play(openClip, std::move(animationComplete));
}

void ClipUiPresenterAnimation::PlayCloseAnimation(std::function<void()> animationComplete) {
  Play(closeClip, std::move(animationComplete));
}

void ClipUiPresenterAnimation::Play(const std::string& clip, std::function<void()> animationComplete) {
  if (player->Has(clip)) {
    player->Play(clip, std::move(animationComplete));
  } else if (animationComplete) {
    animationComplete();
  }
}

}  // namespace foundation
