#pragma once

#include "backend/functions/backend_function.h"
#include "shared/domains/inbox.h"

namespace backend {

// What a player does with his messages.
struct InboxFunctions {
  Blocking<shared::InboxRequests::CollectMessage> CollectMessage;
  Quiet<shared::InboxRequests::MarkMessageRead> MarkMessageRead;
  Blocking<shared::InboxRequests::DeleteMessage> DeleteMessage;
};

}  // namespace backend
