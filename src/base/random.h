#pragma once

#include <cstdint>
#include <random>

namespace base {

// Random numbers that no other program has to reproduce, such as for looks and names. The same seed repeats them.
class Random {
 public:
  Random() : engine(std::random_device{}()) {}
  explicit Random(std::uint32_t seed) : engine(seed) {}

  // From 0 to upper - 1.
  int Next(int upper) { return std::uniform_int_distribution{0, upper - 1}(engine); }
  // From 0 to below 1.
  double NextDouble() { return std::uniform_real_distribution{}(engine); }

 private:
  std::mt19937 engine;
};

}  // namespace base
