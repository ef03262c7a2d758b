#include "shell/screens/coming_soon.h"

#include "interfaces/blimp_messages.h"

namespace shell {

void ComingSoon::Tell() const {
  messageBus->Publish(interfaces::BlimpMessages::Show{{}, l10n->GetText("Generic.ComingSoon")});
}

}  // namespace shell
