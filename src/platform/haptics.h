#pragma once

#include "base/log.h"

namespace platform {

enum class HapticPreset { SoftImpact, Warning };

// Lets the player feel what happens: the device trembles a little.
class IHaptics {
 public:
  virtual ~IHaptics() = default;
  // The one switch for all of it, on at first.
  virtual void SetEnabled(bool isEnabled) = 0;
  virtual void Play(HapticPreset preset) = 0;
};

// A computer on a desk doesn't tremble: the log tells what a phone would do.
class LocalHaptics final : public IHaptics {
 public:
  void SetEnabled(bool enable) override { isEnabled = enable; }
  void Play(HapticPreset preset) override {
    if (isEnabled) base::LogInfo("Haptics: {}", preset == HapticPreset::Warning ? "warning" : "soft impact");
  }

 private:
  bool isEnabled = true;
};

}  // namespace platform
