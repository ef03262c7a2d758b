#pragma once

#include "interfaces/audio.h"
#include "match/screen/seat_presenter.h"
#include "platform/haptics.h"

namespace match {

// A seat that follows the messages which all games but Skat and Mau Mau share.
class BaseCoreGamePlayerPresenter : public SeatPresenter {
 public:
  virtual void Init(const PlayerInfoData& playerInfoData);

 private:
  static constexpr double YourTurnHintDelay = 0.4;

  void OnActivePlayerChanged(const CoreGameMessages::ActivePlayerChanged& message);
  void SetLocalPlayerActive(bool isActive);

  base::Routine yourTurnHint;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<platform::IHaptics> haptics;
  BOOST_DESCRIBE_CLASS(BaseCoreGamePlayerPresenter, (SeatPresenter), (), (), ())
};

}  // namespace match
