#pragma once

#include <string>

#include "engine/motion/animator.h"
#include "foundation/ui_presenter.h"

namespace foundation {

// Opens and closes a view with two clips of an animator file; they move the nodes below this one. A clip that the file
// lacks takes no time.
//   <ClipUiPresenterAnimation file="Popup"> ... </ClipUiPresenterAnimation>
class ClipUiPresenterAnimation final : public engine::Component, public IUiPresenterAnimation {
 public:
  void Configure(engine::Attributes& attributes);
  void PlayOpenAnimation(std::function<void()> animationComplete) override;
  void PlayCloseAnimation(std::function<void()> animationComplete) override;

 private:
  void Play(const std::string& clip, std::function<void()> animationComplete);

  engine::ClipPlayer* player = nullptr;
  std::string openClip;
  std::string closeClip;
};

}  // namespace foundation
