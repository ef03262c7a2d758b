#pragma once

#include "base/container.h"
#include "interfaces/audio.h"
#include "platform/haptics.h"

namespace match {

// Sound and vibration that call the player back to the table: it is his turn.
class TurnCall {
 public:
  void operator()() const {
    haptics->Play(platform::HapticPreset::SoftImpact);
    audioService->PlaySfx(audioCatalog->TurnStarted);
  }

 private:
  base::Inject<platform::IHaptics> haptics;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
};

}  // namespace match
