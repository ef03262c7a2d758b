#pragma once

#include "base/container.h"
#include "engine/nodes/component.h"
#include "engine/widgets/text.h"
#include "interfaces/audio.h"
#include "shell/texts/localization.h"

namespace shell {

// How everything that can be pressed feels: a click, and a bounce. With a first child named "Wrapper" only that
// bounces, and the touched area keeps its size.
class ButtonFeel {
 public:
  static constexpr float Scale = 1.05f;
  static constexpr float ScaleTime = 0.8f;

  void PlayClick() const;
  static void Bounce(engine::Node& node, float scale);
  static void Reset(engine::Node& node);

  // Sets every text below the node.
  void SetLabel(engine::Node& node, const std::string& key, std::vector<std::string> parameters, int plural) const;
  static void SetLabelPlain(engine::Node& node, const std::string& text);

 private:
  // Views in tests and in the gallery do without sound and texts.
  base::OptionalInject<interfaces::IAudioService> audioService;
  base::OptionalInject<interfaces::AudioCatalog> audioCatalog;
  base::OptionalInject<L10N> l10n;
};

}  // namespace shell
