#pragma once

#include <string>

#include "base/container.h"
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
class FadeTransitionScreenPresenter final : public foundation::UiPresenter {};

// A notice that leaves by itself when its clip is over.
class BlimpTextView final : public engine::Component {
 public:
  void Init(const std::string& text);
  const std::string& GetText() const { return shownText; }

 private:
  engine::Child<engine::Text> BlimpText;
  std::string shownText;
  BOOST_DESCRIBE_CLASS(BlimpTextView, (), (), (), (BlimpText))
};

// Turns bus messages into notices; the same text is never shown twice at a time.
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
