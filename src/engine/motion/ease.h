#pragma once

#include <boost/describe.hpp>

namespace engine {

// The pace of a movement; animator files use the same names.
enum class Ease {
  Linear,
  InSine,
  InOutSine,
  InQuad,
  OutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  OutQuart,
  InExpo,
  OutExpo,
  OutCirc,
  OutBack,
  OutBounce,
  OutElastic
};
BOOST_DESCRIBE_ENUM(Ease, Linear, InSine, InOutSine, InQuad, OutQuad, InCubic, OutCubic, InOutCubic, OutQuart, InExpo,
                    OutExpo, OutCirc, OutBack, OutBounce, OutElastic)

inline constexpr float UsualOvershoot = 1.70158f;

// The share of the way after a share of the time. Exactly 0 at the start and 1 at the end; may leave that range in
// between. `overshoot` is how far OutBack goes beyond the end.
float Eased(Ease ease, float time, float overshoot = UsualOvershoot);

}  // namespace engine
