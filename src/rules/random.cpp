#include "rules/random.h"

#include <bit>
#include <fmt/format.h>

#include "base/error.h"

namespace rules {
namespace {

std::uint64_t SplitMix64(std::uint64_t& state) {
  state += 0x9e3779b97f4a7c15u;
  std::uint64_t mixed = state;
  mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9u;
  mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111ebu;
  return mixed ^ (mixed >> 31);
}

// The nearest double to an output close to 2^64 is 2^64 itself; such an output belongs to the last value of the span.
std::uint64_t MapToSpan(std::uint64_t output, std::uint64_t span) {
  const double share = static_cast<double>(output) * 0x1p-64;
  const double mapped = share * static_cast<double>(span);
  if (mapped < static_cast<double>(span)) {
    const auto value = static_cast<std::uint64_t>(mapped);
    if (value < span) return value;
  }
  return span == 0 ? 0 : span - 1;
}

}  // namespace

std::string RandomState::ToString() const {
  return fmt::format("{},{}", Seed0(), Seed1());
}

CoreGameRandom::CoreGameRandom(std::uint64_t seed) {
  state.SetSeed0(SplitMix64(seed));
  state.SetSeed1(SplitMix64(seed));
}

void CoreGameRandom::SetInternalState(const RandomState& newState) {
  if (newState.IsInvalid()) throw base::Error("PlayerState doesn't have an RNG state set");
  state = newState;
}

void CoreGameRandom::AdvanceRng() {
  const std::uint64_t first = state.Seed0();
  const std::uint64_t mixed = state.Seed1() ^ first;
  state.SetSeed0(std::rotl(first, 55) ^ mixed ^ (mixed << 14));
  state.SetSeed1(std::rotl(mixed, 36));
}

std::uint64_t CoreGameRandom::Next() {
  const std::uint64_t output = Peek();
  AdvanceRng();
  return output;
}

std::uint64_t CoreGameRandom::Next(std::uint64_t lower, std::uint64_t upper) {
  return lower + MapToSpan(Next(), upper - lower);
}

std::int32_t CoreGameRandom::Next(std::int32_t lower, std::int32_t upper) {
  const auto span = static_cast<std::uint64_t>(std::int64_t{upper} - std::int64_t{lower});
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(lower) +
                                   static_cast<std::uint32_t>(MapToSpan(Next(), span)));
}

}  // namespace rules
