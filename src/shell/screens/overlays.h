#pragma once

#include <string>

#include "base/container.h"
#include "engine/pointer.h"
#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "foundation/view_loader.h"
#include "interfaces/app_service.h"
#include "interfaces/blimp_messages.h"

namespace shell {

// The base of views that cover the app for a while: it swallows the back key.
class CoveringPresenter : public foundation::UiPresenter {
 public:
  bool BackButtonPressed() override { return true; }
};

class BlackScreenPresenter final : public CoveringPresenter {};
class InteractionBlockScreenPresenter final : public CoveringPresenter {};
class WaitForServerBlockScreenPresenter final : public CoveringPresenter {};

// Darkens the screen. Where the player touched last, it takes touches a moment longer than it is visible: a second tap
// on "Zur Lobby" must not press what is there in the lobby.
class FadeTransitionScreenPresenter final : public foundation::UiPresenter {
  void OnBeforeClose() override { LastTouch->SetPosition(pointer->GetPressPosition()); }

  engine::Child<engine::Node> LastTouch;
  base::Inject<engine::Pointer> pointer;
  BOOST_DESCRIBE_CLASS(FadeTransitionScreenPresenter, (), (), (), (LastTouch))
};

// A notice that disappears when its animation ends.
class BlimpTextView final : public engine::Component {
 public:
  // Row 0 is the usual place; each further row is next to the last one.
  void Init(const interfaces::BlimpMessages::Show& message, int newRow);
  const std::string& GetText() const { return shown.Text; }
  bool StandsAt(interfaces::BlimpMessages::Show::Position position, int otherRow) const {
    return shown.TextPosition == position && row == otherRow;
  }

 private:
  engine::Child<engine::Node> Plate;
  engine::Child<engine::Text> BlimpText;
  interfaces::BlimpMessages::Show shown;
  int row = 0;
  BOOST_DESCRIBE_CLASS(BlimpTextView, (), (), (), (Plate, BlimpText))
};

// Turns bus messages into notices; the same text is never shown twice at a time. Notices don't move: a newer one takes
// the next free row.
class BlimpScreenPresenter final : public foundation::UiPresenter {
  void OnBeforeOpen() override;
  void OnClosed() override { Container->DestroyChildren(); }
  void Show(const interfaces::BlimpMessages::Show& message);

  engine::Child<engine::Node> Container;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IViewLoader> viewLoader;
  BOOST_DESCRIBE_CLASS(BlimpScreenPresenter, (), (), (), (Container))
};

}  // namespace shell
