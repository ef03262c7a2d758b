#pragma once

#include "base/random.h"
#include "engine/motion/tween.h"
#include "engine/nodes/component.h"
#include "engine/nodes/geometry.h"

namespace engine {
class Attributes;
}

namespace shell {

// Bits of coloured paper that fall once, when the view opens.
class Confetti final : public engine::Component {
 public:
  static constexpr int Pieces = 40;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Drop();
  float RandomBetween(float low, float high) { return low + static_cast<float>(random.NextDouble()) * (high - low); }

  base::Random random;
};

// Lets the children of a layout pop up one after another when the view opens.
//   <Layout id="RewardsContainer" with="AppearInTurn" delay="0.4" step="0.09"/>
class AppearInTurn final : public engine::Component {
 public:
  void Configure(engine::Attributes& attributes);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Appear();
  void LetLayoutWork(bool works);

  static constexpr float PopTime = 0.26f;
  float delay = 0.4f;
  float step = 0.09f;
};

}  // namespace shell
