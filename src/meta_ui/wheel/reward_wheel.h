#pragma once

#include <optional>
#include <vector>

#include "base/event.h"
#include "base/random.h"
#include "engine/motion/tween.h"
#include "interfaces/audio.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/progress.h"

namespace meta_ui {

// One prize on the wheel.
class RewardWheelFieldView final : public engine::Component {
 public:
  void Init(const shared::Item& item);
  // Counts up from the amount of `oldItem`.
  void Init(const shared::Item& item, const shared::Item& oldItem);
  engine::Node& GetAmountNode() const { return AmountText->GetNode(); }

 private:
  static constexpr float CountTime = 1;
  engine::Child<ItemIconImage> IconImage;
  engine::Child<shell::AnimateCountTextWidget> AmountText;
  BOOST_DESCRIBE_CLASS(RewardWheelFieldView, (), (), (), (IconImage, AmountText))
};

// The wheel with ten prizes and its button. It is told which field has won, turns to it and celebrates.
class RewardWheelView final : public engine::Component {
 public:
  static constexpr int FieldCount = 10;
  static constexpr float FieldAngle = 36;

  base::Event<> OnSpinStart;
  // The wheel has stopped, and the celebration begins.
  base::Event<> OnSpinEnd;
  base::Event<> OnWinAnimationEnd;

  engine::Child<shell::GenericButton> SpinWheelButton;
  engine::Child<engine::Text> SpinWheelButtonText;
  engine::Child<engine::Node> SpinWheelButtonLoading;

  // With old prizes each field counts from the old amount to the new one.
  void InitWheel(const std::vector<shared::Item>& newPrizes, const std::vector<shared::Item>* oldPrizes = nullptr);
  void ResetWheel();
  void PrepareWheel(int winIndex);
  void SpinWheel();
  // Puts the wheel where an earlier spin stopped. `range` is the distance from the field's middle, in fields.
  void ShowPreviousWin(int previousIndex, float range);
  void EnableSpinButton();
  void DisableSpinButton();

  // From rest to the winning field, in degrees.
  static float GetRotationDistance(int winnerIndex, float range) {
    return FieldAngle * (static_cast<float>(winnerIndex) + range) + 2 * 360;
  }
  // How often the dial ticks on the way.
  static int GetDialLoops(float rotationDistance);

  void Configure(engine::Attributes& attributes);

 private:
  static constexpr float DialWaitDistance = 9;
  static constexpr float DialUpDistance = 13.5f;
  static constexpr float DialDownDistance = 9;
  static constexpr float HintSpinButtonLoopDuration = 2;
  static constexpr float LightPulseRotationDuration = 0.1f;
  static constexpr float LightPulseBlinkDuration = 0.2f;
  static constexpr float HighlightDuration = 0.5f;
  static constexpr float ZoomCoinDuration = 0.5f;
  static constexpr float GlitterDuration = 0.5f;
  static constexpr float HighlightWhiteDuration = 0.5f;
  static constexpr float ShineDuration = 1;
  static constexpr float SparkleFieldDuration = 1;

  void CreateLights();
  void HideEffects();
  void PlayWinningAnimation();
  engine::Sequence GetHintSpinButtonSeq();
  engine::Sequence GetDialSeq(float rotationDistance);
  engine::Sequence GetAdjacentLightPulsingSeq();
  engine::Sequence GetLightRotationSeq();
  engine::Sequence GetHighlightFieldSeq();
  engine::Sequence GetZoomCoinSeq();
  engine::Sequence GetShineFieldSeq();

  float WheelRotationDuration = 10;
  std::vector<RewardWheelFieldView*> fieldObjects;
  std::vector<engine::Image*> lightImageComponents;
  int winnerIndex = 0;
  float sparkleDist = 0;
  engine::Vec2 fieldShineInitialPosition;
  engine::Vec2 glitterInitialPosition;
  engine::Tween masterSequence, hintSpinButtonSequence, winningAnimationSequence;
  base::Random random;

  engine::Child<engine::Node> SpinWheelButtonContent, Wheel, Dial, SpinButtonEdgeHighlight, WinningFieldContainer,
      WinningFieldContainerLastChild;
  engine::Child<engine::Image> SpinButtonSparkle, SpinButtonGlow, HighlightField, DarkenFields, Glitter, FieldShine,
      HighlightFieldWhite;
  engine::Children<engine::Image> WinningFieldSparkles;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  BOOST_DESCRIBE_CLASS(RewardWheelView, (), (SpinWheelButton, SpinWheelButtonText, SpinWheelButtonLoading), (),
                       (SpinWheelButtonContent, Wheel, Dial, SpinButtonEdgeHighlight, WinningFieldContainer,
                        WinningFieldContainerLastChild, SpinButtonSparkle, SpinButtonGlow, HighlightField, DarkenFields,
                        Glitter, FieldShine, HighlightFieldWhite, WinningFieldSparkles))
};

}  // namespace meta_ui
