#pragma once

#include "service/ledger.h"
#include "shared/domains/inbox.h"

namespace service {

class InboxFunctions {
 public:
  InboxFunctions(Functions& functions, const Ledger& gameLedger);

 private:
  using Message = shared::InboxRequests::MessagePayload;

  shared::InboxRequests::CollectMessage::ResponsePayload CollectMessage(const std::string& userId,
                                                                        const Message& request);
  shared::EmptyPayload MarkMessageRead(const std::string& userId, const Message& request);
  shared::EmptyPayload DeleteMessage(const std::string& userId, const Message& request);

  const Ledger& ledger;
};

// Apps show every message that is there.
void RemoveExpiredMessages(const Ledger& ledger, const std::string& userId);

}  // namespace service
