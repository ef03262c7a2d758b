#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string_view>

namespace engine {

struct Vec2 {
  float x = 0;
  float y = 0;
  bool operator==(const Vec2&) const = default;
};
constexpr Vec2 operator+(Vec2 a, Vec2 b) {
  return {a.x + b.x, a.y + b.y};
}
constexpr Vec2 operator-(Vec2 a, Vec2 b) {
  return {a.x - b.x, a.y - b.y};
}
constexpr Vec2 operator*(Vec2 a, Vec2 b) {
  return {a.x * b.x, a.y * b.y};
}
constexpr Vec2 operator*(Vec2 a, float factor) {
  return {a.x * factor, a.y * factor};
}
inline float Length(Vec2 a) {
  return std::hypot(a.x, a.y);
}

// Left, bottom, width, height; y points up.
struct Rect {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;
  bool operator==(const Rect&) const = default;

  constexpr float Right() const { return x + width; }
  constexpr float Top() const { return y + height; }
  constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  constexpr Vec2 Size() const { return {width, height}; }
  constexpr bool Contains(Vec2 point) const {
    return point.x >= x && point.x <= Right() && point.y >= y && point.y <= Top();
  }
};

// Insets from the edges of a rectangle.
struct Margins {
  float left = 0;
  float top = 0;
  float right = 0;
  float bottom = 0;
};

struct Color {
  std::uint8_t r = 255;
  std::uint8_t g = 255;
  std::uint8_t b = 255;
  std::uint8_t a = 255;
  bool operator==(const Color&) const = default;

  // "#RRGGBB" or "#RRGGBBAA"
  static std::optional<Color> FromHex(std::string_view text);
  constexpr Color WithAlpha(float alpha) const {
    return {r, g, b, static_cast<std::uint8_t>(std::clamp(alpha, 0.0f, 1.0f) * 255 + 0.5f)};
  }
};

// A 2D transform: rotation, scale and translation.
struct Matrix {
  float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;

  static Matrix Of(Vec2 position, float degrees, Vec2 scale);
  constexpr Vec2 operator*(Vec2 point) const { return {a * point.x + c * point.y + x, b * point.x + d * point.y + y}; }
  constexpr Matrix operator*(const Matrix& inner) const {
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,     a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.x + c * inner.y + x, b * inner.x + d * inner.y + y};
  }
  // The zero transform for scale 0, which has no inverse.
  Matrix Inverse() const;
  float Degrees() const { return std::atan2(b, a) * 57.29577951f; }
  Vec2 Scale() const { return {std::hypot(a, b), (a * d - b * c < 0 ? -1.0f : 1.0f) * std::hypot(c, d)}; }
};

}  // namespace engine
