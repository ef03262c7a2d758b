#pragma once

#include <optional>

#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "interfaces/shop.h"
#include "shared/design/packs.h"
#include "shell/texts/localization.h"
#include "shell/widgets/timer_texts.h"

namespace meta_ui {

// What a pack costs, on the button that buys it; or how long the player waits until he can have it again.
class PriceLabelWidget final : public engine::Component {
 public:
  // `metadata` is what the store says about a pack for real money.
  void Init(const shared::PackDefinition& newPack, const std::optional<interfaces::ProductMetadata>& metadata);

 private:
  void SetPriceLabel(const std::optional<interfaces::ProductMetadata>& metadata);
  std::string PriceOf(const std::optional<interfaces::ProductMetadata>& metadata) const;
  void ShowWaiting(bool isWaiting);

  shared::PackDefinition pack;
  engine::Child<engine::Text> LabelText;
  engine::Child<shell::TimerServiceTextWidget> TimerServiceTextWidget;
  // The button's faces: for money, for items or nothing, and while the player has to wait.
  engine::OptionalChild<engine::Node> MoneyFace, ItemsFace, WaitingFace;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(PriceLabelWidget, (), (), (),
                       (LabelText, TimerServiceTextWidget, MoneyFace, ItemsFace, WaitingFace))
};

}  // namespace meta_ui
