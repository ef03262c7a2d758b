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

// Takes the back key and does nothing with it: the base of what covers the app for a while.
class CoveringPresenter : public foundation::UiPresenter {
 public:
  bool BackButtonPressed() override { return true; }
};

class BlackScreenPresenter final : public CoveringPresenter {};
class InteractionBlockScreenPresenter final : public CoveringPresenter {};
class WaitForServerBlockScreenPresenter final : public CoveringPresenter {};

// Darkens the screen. Where the player touched it last, it takes touches a moment longer than it is seen: who taps "Zur
// Lobby" twice wants nothing that lies there in the lobby.
class FadeTransitionScreenPresenter final : public foundation::UiPresenter {
  void OnBeforeClose() override { LastTouch->SetPosition(pointer->GetPressPosition()); }

  engine::Child<engine::Node> LastTouch;
  base::Inject<engine::Pointer> pointer;
  BOOST_DESCRIBE_CLASS(FadeTransitionScreenPresenter, (), (), (), (LastTouch))
};

// A notice that leaves by itself when its clip is over.
class BlimpTextView final : public engine::Component {
 public:
  // Row 0 is the usual place; each further one lies beside the last.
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

// Turns bus messages into notices; the same text is never shown twice at a time. Those that are read stay where they
// are: a newer one takes the next free place.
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
