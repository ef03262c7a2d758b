#include "engine/motion/ease.h"

#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float Pi = std::numbers::pi_v<float>;

float InPower(float time, int power) {
  return static_cast<float>(std::pow(time, power));
}

float OutPower(float time, int power) {
  return 1 - InPower(1 - time, power);
}

float InOutPower(float time, int power) {
  return time < 0.5f ? InPower(2 * time, power) / 2 : 1 - InPower(2 - 2 * time, power) / 2;
}

float OutBack(float time, float overshoot) {
  const float left = time - 1;
  return 1 + left * left * ((overshoot + 1) * left + overshoot);
}

// Four arcs, each a quarter as high as the one before.
float OutBounce(float time) {
  constexpr float Steepness = 7.5625f;
  constexpr float Unit = 2.75f;
  if (time < 1 / Unit) return Steepness * time * time;
  float middle = 2.625f;
  float height = 0.984375f;
  if (time < 2 / Unit) {
    middle = 1.5f;
    height = 0.75f;
  } else if (time < 2.5f / Unit) {
    middle = 2.25f;
    height = 0.9375f;
  }
  const float fromMiddle = time - middle / Unit;
  return Steepness * fromMiddle * fromMiddle + height;
}

float OutElastic(float time) {
  constexpr float Period = 0.3f;
  return 1 + std::exp2(-10 * time) * std::sin((time - Period / 4) * 2 * Pi / Period);
}

}  // namespace

float Eased(Ease ease, float time, float overshoot) {
  if (time <= 0) return 0;
  if (time >= 1) return 1;
  switch (ease) {
    case Ease::Linear:
      return time;
    case Ease::InSine:
      return 1 - std::cos(time * Pi / 2);
    case Ease::InOutSine:
      return (1 - std::cos(time * Pi)) / 2;
    case Ease::InQuad:
      return InPower(time, 2);
    case Ease::OutQuad:
      return OutPower(time, 2);
    case Ease::InCubic:
      return InPower(time, 3);
    case Ease::OutCubic:
      return OutPower(time, 3);
    case Ease::InOutCubic:
      return InOutPower(time, 3);
    case Ease::OutQuart:
      return OutPower(time, 4);
    case Ease::InExpo:
      return std::exp2(10 * (time - 1));
    case Ease::OutExpo:
      return 1 - std::exp2(-10 * time);
    case Ease::OutCirc:
      return std::sqrt(1 - (time - 1) * (time - 1));
    case Ease::OutBack:
      return OutBack(time, overshoot);
    case Ease::OutBounce:
      return OutBounce(time);
    case Ease::OutElastic:
      return OutElastic(time);
  }
  return time;
}

}  // namespace engine
