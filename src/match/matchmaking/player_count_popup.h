#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/container.h"
#include "engine/nodes/canvas.h"
#include "engine/views/parts.h"
#include "engine/widgets/dropdown.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/text.h"
#include "foundation/ui_presenter.h"
#include "interfaces/fake_card_set_keys.h"
#include "shell/widgets/buttons.h"

namespace match {

struct DEBUG_PlayerCountPopupUiData : foundation::IUiData {
  struct Data {
    int HumanPlayerCount = 1;
    // Deals the same cards again.
    std::optional<int> RandomSeed;
    // Empty for shuffled cards.
    std::string FakeCardSet;
  };
  int MaxPlayers = 1;
  std::function<void(const Data&)> TicketDataCallback;
};

// For developers: how many people play, and with which cards.
class DEBUG_PlayerCountPopupPresenter final : public foundation::UiPresenterWith<DEBUG_PlayerCountPopupUiData> {
  static constexpr const char* NoFakeCardSet = "No Fake Card Set";

  void OnLoaded() override;
  void OnSetUiData() override;
  void OnSeedTyped(std::string seed);
  void OnCardSetChosen(int choice);
  void Answer(int humanPlayerCount);

  engine::Child<engine::Text> MessageText;
  engine::Children<shell::GenericButton> Buttons;
  engine::Child<engine::InputField> RandomSeed;
  engine::Child<engine::CanvasGroup> SeedGroup;
  engine::Child<engine::Dropdown> FakeCardSets;
  base::OptionalInject<interfaces::IFakeCardSetKeys> fakeCardSetKeys;
  BOOST_DESCRIBE_CLASS(DEBUG_PlayerCountPopupPresenter, (), (), (),
                       (MessageText, Buttons, RandomSeed, SeedGroup, FakeCardSets))
};

}  // namespace match
