#pragma once

#include <boost/describe.hpp>
#include <cstdint>
#include <string>
#include <utility>

#include "base/record.h"

namespace rules {

// The state of a generator, part of every step of a match. The serialized numbers have their highest bit flipped, so
// that two zeros can mean that the state was never set.
struct RandomState {
  std::int64_t SerializedSeed0 = 0;
  std::int64_t SerializedSeed1 = 0;

  std::uint64_t Seed0() const { return Flip(static_cast<std::uint64_t>(SerializedSeed0)); }
  std::uint64_t Seed1() const { return Flip(static_cast<std::uint64_t>(SerializedSeed1)); }
  void SetSeed0(std::uint64_t seed) { SerializedSeed0 = static_cast<std::int64_t>(Flip(seed)); }
  void SetSeed1(std::uint64_t seed) { SerializedSeed1 = static_cast<std::int64_t>(Flip(seed)); }

  bool IsInvalid() const { return SerializedSeed0 == 0 && SerializedSeed1 == 0; }
  std::string ToString() const;
  bool operator==(const RandomState&) const = default;

 private:
  static constexpr std::uint64_t Flip(std::uint64_t seed) { return seed ^ (std::uint64_t{1} << 63); }
};
BOOST_DESCRIBE_STRUCT(RandomState, (), (SerializedSeed0, SerializedSeed1))

// Deals the same cards on every machine from the same seed: xoroshiro128+, seeded through SplitMix64.
class CoreGameRandom {
 public:
  explicit CoreGameRandom(std::uint64_t seed);
  explicit CoreGameRandom(std::int32_t seed) : CoreGameRandom(static_cast<std::uint64_t>(std::int64_t{seed})) {}

  const RandomState& GetInternalState() const { return state; }
  // Throws if the state was never set.
  void SetInternalState(const RandomState& newState);

  // What the next `Next` returns.
  std::uint64_t Peek() const { return state.Seed0() + state.Seed1(); }
  void AdvanceRng();

  std::uint64_t Next();
  // From lower to upper - 1; lower itself when both are equal.
  std::uint64_t Next(std::uint64_t lower, std::uint64_t upper);
  std::int32_t Next(std::int32_t lower, std::int32_t upper);
  std::int32_t Next(std::int32_t upper) { return Next(0, upper); }

  // Draws a number even for the last element, which can't move: what the generator returns next depends on it.
  template <class List>
  void Shuffle(List& list) {
    for (std::uint64_t left = list.size(); left > 0; --left) {
      using std::swap;
      swap(list[Next(std::uint64_t{0}, left)], list[left - 1]);
    }
  }

 private:
  RandomState state;
};

}  // namespace rules
