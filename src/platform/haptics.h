#pragma once

#include "base/log.h"

namespace platform {

enum class HapticPreset { SoftImpact, Warning };

// Lets the player feel what happens: the device vibrates a little.
class IHaptics {
 public:
  virtual ~IHaptics() = default;
  // Switches all haptics on or off. They are on at first.
  virtual void SetEnabled(bool isEnabled) = 0;
  virtual void Play(HapticPreset preset) = 0;
};

// A desktop computer can't vibrate: this logs what a phone would do.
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
