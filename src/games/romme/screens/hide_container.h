#pragma once

#include "engine/nodes/canvas.h"
#include "engine/views/attributes.h"
#include "foundation/ui_presenter.h"
#include "games/romme/model/romme_core_game_messages.h"

namespace romme {

// Hides a part of the table while the cards are counted at the end of a round. The next round shows it again.
//   <CanvasGroup with="HideContainerPresenter" seconds="0.3">
class HideContainerPresenter final : public foundation::UiChildPresenter {
 public:
  void Configure(engine::Attributes& attributes);

 private:
  void OnBeforeOpen() override;
  void Hide();
  void Show();

  // 0 hides it at once.
  float seconds = 0;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(HideContainerPresenter, (foundation::UiChildPresenter), (), (), ())
};

}  // namespace romme
