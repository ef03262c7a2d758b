#include "meta_ui/wheel/reward_wheel.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/node_tweens.h"
#include "engine/views/attributes.h"

namespace meta_ui {
namespace {

using engine::Ease;
using engine::FadeTo;
using engine::Sequence;

// To full light and back.
Sequence Blink(const base::Owner& owner, engine::Image& light, float seconds) {
  Sequence blink{owner};
  blink.Append(FadeTo(light, 1, seconds / 2)).Append(FadeTo(light, 0, seconds / 2));
  return blink;
}

}  // namespace

void RewardWheelFieldView::Init(const shared::Item& item) {
  IconImage->SetItem(item);
  AmountText->Init(item.Amount);
}

void RewardWheelFieldView::Init(const shared::Item& item, const shared::Item& oldItem) {
  IconImage->SetItem(item);
  AmountText->Animate(oldItem.Amount, item.Amount, CountTime);
}

void RewardWheelView::Configure(engine::Attributes& attributes) {
  WheelRotationDuration = attributes.Number("seconds", WheelRotationDuration);
}

void RewardWheelView::InitWheel(const std::vector<shared::Item>& newPrizes,
                                const std::vector<shared::Item>* oldPrizes) {
  ResetWheel();
  for (const RewardWheelFieldView* field : fieldObjects) field->GetNode().Destroy();
  fieldObjects.clear();
  if (lightImageComponents.empty()) CreateLights();
  const auto count = std::min<std::size_t>(newPrizes.size(), FieldCount);
  for (std::size_t index = 0; index < count; ++index) {
    // Light and dark fields take turns.
    engine::Node& node = viewLoader->Build(index % 2 == 0 ? "wheel/FieldLight" : "wheel/FieldDark", *Wheel);
    node.SetRotation(FieldAngle * static_cast<float>(index));
    RewardWheelFieldView* const field = fieldObjects.emplace_back(node.Get<RewardWheelFieldView>());
    if (oldPrizes && index < oldPrizes->size()) {
      field->Init(newPrizes[index], (*oldPrizes)[index]);
    } else {
      field->Init(newPrizes[index]);
    }
  }
  Wheel->SetRotation(0);
  Dial->SetRotation(0);
  HideEffects();
}

// Each on the border between two fields.
void RewardWheelView::CreateLights() {
  for (int index = 0; index < FieldCount; ++index) {
    engine::Node& node = viewLoader->Build("wheel/Light", *Wheel);
    node.SetRotation(FieldAngle * static_cast<float>(index) - FieldAngle / 2);
    lightImageComponents.push_back(node.FindBelow("On")->Get<engine::Image>());
    lightImageComponents.back()->SetAlpha(0);
  }
  sparkleDist = WinningFieldSparkles[4].GetNode().GetLocalPosition().x;
  fieldShineInitialPosition = FieldShine->GetNode().GetLocalPosition();
  glitterInitialPosition = Glitter->GetNode().GetLocalPosition();
}

void RewardWheelView::HideEffects() {
  for (const engine::Child<engine::Image>* effect :
       {&HighlightField, &DarkenFields, &HighlightFieldWhite, &FieldShine, &Glitter, &SpinButtonGlow}) {
    (*effect)->SetAlpha(0);
  }
  for (engine::Image* sparkle : WinningFieldSparkles) sparkle->SetAlpha(0);
  for (engine::Image* light : lightImageComponents) light->SetAlpha(0);
}

void RewardWheelView::ResetWheel() {
  masterSequence.Kill();
  hintSpinButtonSequence.Kill();
  winningAnimationSequence.Kill();
}

void RewardWheelView::PrepareWheel(int winIndex) {
  winnerIndex = winIndex;
  const float angle = FieldAngle * static_cast<float>(winIndex);
  WinningFieldContainer->SetRotation(angle);
  WinningFieldContainerLastChild->SetRotation(angle);
  WinningFieldContainerLastChild->SetAsLastSibling();
}

void RewardWheelView::EnableSpinButton() {
  SpinWheelButton->SetInteractable(true);
  SpinWheelButtonContent->SetActive(true);
  SpinButtonEdgeHighlight->SetActive(true);
  hintSpinButtonSequence.Kill();
  hintSpinButtonSequence = GetHintSpinButtonSeq();
}

void RewardWheelView::DisableSpinButton() {
  SpinWheelButton->SetInteractable(false);
  hintSpinButtonSequence.Kill();
  SpinButtonGlow->SetAlpha(0);
  SpinButtonEdgeHighlight->SetActive(false);
  SpinWheelButtonContent->SetActive(false);
}

Sequence RewardWheelView::GetHintSpinButtonSeq() {
  constexpr float Whole = HintSpinButtonLoopDuration;
  Sequence glow = Blink(*this, *SpinButtonGlow, Whole);
  glow.SetEase(Ease::InOutSine);
  Sequence hint{*this};
  hint.Append(RotateBy(*SpinButtonEdgeHighlight, -360, Whole));
  hint.Insert(0, glow);
  hint.Insert(Whole / 2, [this] { SpinButtonSparkle->SetAlpha(0); });
  hint.Insert(Whole / 2, Blink(*this, *SpinButtonSparkle, Whole / 2));
  hint.SetLoops(-1);
  return hint;
}

void RewardWheelView::SpinWheel() {
  constexpr double FurthestOff = 0.39;
  OnSpinStart.Raise();
  const float range = static_cast<float>((random.NextDouble() * 2 - 1) * FurthestOff);
  const float distance = GetRotationDistance(winnerIndex, range);
  Sequence spin{*this};
  spin.Append(RotateBy(*Wheel, -distance, WheelRotationDuration).SetEase(Ease::Linear));
  spin.Insert(0, GetDialSeq(distance));
  // Wheel and dial slow down together.
  spin.SetEase(Ease::OutExpo).OnComplete([this] { PlayWinningAnimation(); });
  masterSequence = spin;
}

int RewardWheelView::GetDialLoops(float rotationDistance) {
  return static_cast<int>(std::nearbyint(rotationDistance / FieldAngle));
}

Sequence RewardWheelView::GetDialSeq(float rotationDistance) {
  constexpr float Tilt = 45;
  const float secondsForDegree = WheelRotationDuration / rotationDistance;
  Sequence dial{*this};
  dial.AppendInterval(secondsForDegree * DialWaitDistance);
  dial.Append([this] { audioService->PlaySfx(audioCatalog->BonusWheelSpin); });
  dial.Append(RotateTo(*Dial, Tilt, secondsForDegree * DialUpDistance));
  dial.Append(RotateTo(*Dial, 0, secondsForDegree * DialDownDistance));
  dial.AppendInterval(secondsForDegree * (FieldAngle - DialWaitDistance - DialUpDistance - DialDownDistance));
  dial.SetLoops(GetDialLoops(rotationDistance));
  return dial;
}

void RewardWheelView::PlayWinningAnimation() {
  OnSpinEnd.Raise();
  Sequence highlighted = GetLightRotationSeq();
  highlighted.Insert(0, GetHighlightFieldSeq());
  Sequence zoomed = GetLightRotationSeq();
  zoomed.Insert(0, GetZoomCoinSeq());
  Sequence winning{*this};
  winning.Append(GetAdjacentLightPulsingSeq()).Append(highlighted).Append(zoomed).Append(GetShineFieldSeq());
  winning.AppendInterval(0.5f);
  winning.OnComplete([this] { OnWinAnimationEnd.Raise(); });
  winningAnimationSequence = winning;
}

Sequence RewardWheelView::GetAdjacentLightPulsingSeq() {
  Sequence pulse{*this};
  pulse.Append(Blink(*this, *lightImageComponents[winnerIndex], LightPulseBlinkDuration));
  pulse.Insert(0, Blink(*this, *lightImageComponents[(winnerIndex + 1) % FieldCount], LightPulseBlinkDuration));
  pulse.SetLoops(3).OnStart([this] { audioService->PlaySfx(audioCatalog->BonusWheelReward); });
  return pulse;
}

Sequence RewardWheelView::GetLightRotationSeq() {
  Sequence run{*this};
  for (int light = FieldCount - 1; light >= 0; --light) {
    run.Append(Blink(*this, *lightImageComponents[(light + winnerIndex) % FieldCount], LightPulseRotationDuration));
  }
  return run;
}

Sequence RewardWheelView::GetHighlightFieldSeq() {
  Sequence highlight{*this};
  highlight.Append([this] { HighlightField->SetAlpha(0); });
  highlight.Append(FadeTo(*HighlightField, 1, HighlightDuration));
  highlight.Insert(0, FadeTo(*DarkenFields, 1, HighlightDuration));
  return highlight;
}

Sequence RewardWheelView::GetZoomCoinSeq() {
  constexpr float GlitterFall = -50;
  engine::Node& amount = fieldObjects[winnerIndex]->GetAmountNode();
  Sequence glitter{*this};
  glitter.Append([this] { Glitter->GetNode().SetLocalPosition(glitterInitialPosition); });
  glitter.Append(FadeTo(*Glitter, 1, GlitterDuration / 4));
  glitter.Append(FadeTo(*Glitter, 0, GlitterDuration * 3 / 4));
  glitter.Insert(0, MoveYTo(Glitter->GetNode(), GlitterFall, GlitterDuration));
  Sequence zoom{*this};
  zoom.Append(ScaleTo(amount, 1.5f, ZoomCoinDuration / 2)).Append(ScaleTo(amount, 1, ZoomCoinDuration / 2));
  zoom.Insert(ZoomCoinDuration / 2, glitter);
  return zoom;
}

Sequence RewardWheelView::GetShineFieldSeq() {
  engine::Node& shineNode = FieldShine->GetNode();
  Sequence sparkling{*this};
  sparkling.Append([this, &shineNode] {
    shineNode.SetLocalPosition(fieldShineInitialPosition);
    shineNode.SetScale(1);
    FieldShine->SetAlpha(1);
  });
  sparkling.Append(ScaleTo(shineNode, 0, ShineDuration));
  sparkling.Insert(0, MoveTo(shineNode, {}, ShineDuration));
  for (engine::Image* sparkle : WinningFieldSparkles) {
    Sequence way{*this};
    way.Append([this, sparkle] {
      engine::Node& node = sparkle->GetNode();
      node.SetLocalPosition({sparkleDist, node.GetLocalPosition().y});
      sparkle->SetAlpha(1);
    });
    way.Append(MoveXTo(sparkle->GetNode(), -sparkleDist, SparkleFieldDuration).SetEase(Ease::InSine));
    way.Append([sparkle] { sparkle->SetAlpha(0); });
    sparkling.Insert(ShineDuration / 2, way);
  }
  Sequence shine = Blink(*this, *HighlightFieldWhite, HighlightWhiteDuration);
  shine.Append(sparkling);
  return shine;
}

void RewardWheelView::ShowPreviousWin(int previousIndex, float range) {
  Wheel->SetRotation(Wheel->GetRotation() - GetRotationDistance(previousIndex, range));
  WinningFieldContainer->SetRotation(FieldAngle * static_cast<float>(previousIndex));
  HighlightField->SetAlpha(1);
}

}  // namespace meta_ui
