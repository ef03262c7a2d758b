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

// Apps show all messages, so expired ones have to go. One with a gift stays until that is collected.
void RemoveExpiredMessages(const Ledger& ledger, const std::string& userId);

// Puts the letters that the player's level brings into his inbox, each only once.
void DeliverLetters(const Ledger& ledger, const std::string& userId);

}  // namespace service
