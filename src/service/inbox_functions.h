#pragma once

#include "service/ledger.h"
#include "shared/domains/inbox.h"

namespace service {

class InboxFunctions {
 public:
  InboxFunctions(Functions& functions, const Ledger& gameLedger);

 private:
  Reply<shared::InboxRequests::CollectMessage> CollectMessage(UserId userId,
                                                              Request<shared::InboxRequests::CollectMessage> request);
  shared::EmptyPayload MarkMessageRead(UserId userId, Request<shared::InboxRequests::MarkMessageRead> request);
  shared::EmptyPayload DeleteMessage(UserId userId, Request<shared::InboxRequests::DeleteMessage> request);

  const Ledger& ledger;
};

// Apps show every message that is there. One with a gift waits until that is collected.
void RemoveExpiredMessages(const Ledger& ledger, const std::string& userId);

// Puts the letters of the design into the player's inbox that his level brings, each once.
void DeliverLetters(const Ledger& ledger, const std::string& userId);

}  // namespace service
