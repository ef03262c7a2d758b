#include "engine/nodes/geometry.h"

#include <charconv>

namespace engine {

std::optional<Color> Color::FromHex(std::string_view text) {
  if ((text.size() != 7 && text.size() != 9) || text.front() != '#') return std::nullopt;
  std::uint32_t value = 0;
  const auto [end, problem] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
  if (problem != std::errc{} || end != text.data() + text.size()) return std::nullopt;
  if (text.size() == 7) value = value << 8 | 0xFF;
  return Color{static_cast<std::uint8_t>(value >> 24), static_cast<std::uint8_t>(value >> 16),
               static_cast<std::uint8_t>(value >> 8), static_cast<std::uint8_t>(value)};
}

Matrix Matrix::Of(Vec2 position, float degrees, Vec2 scale) {
  if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
  const float radians = degrees * 0.01745329252f;
  const float sine = std::sin(radians);
  const float cosine = std::cos(radians);
  return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
}

Matrix Matrix::Inverse() const {
  const float determinant = a * d - b * c;
  if (determinant == 0) return {0, 0, 0, 0, 0, 0};
  const float ia = d / determinant, ib = -b / determinant, ic = -c / determinant, id = a / determinant;
  return {ia, ib, ic, id, -(ia * x + ic * y), -(ib * x + id * y)};
}

}  // namespace engine
