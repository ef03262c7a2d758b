#pragma once

#include "engine/nodes/layout.h"
#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "foundation/view_loader.h"
#include "shell/texts/localization.h"

namespace shell {

// A longer text in paragraphs: the first is a heading, as are those that begin with a number sign; those that begin
// with a dash are points of a list.
class InfoTextWidget final : public engine::Component {
 public:
  void SetKey(const std::string& key);

 private:
  base::Inject<L10N> l10n;
  base::Inject<foundation::IViewLoader> viewLoader;
};

}  // namespace shell
