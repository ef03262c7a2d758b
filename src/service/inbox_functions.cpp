#include "service/inbox_functions.h"

namespace service {
namespace {

std::string PathOf(const std::string& userId, const std::string& messageId) {
  if (messageId.empty() || messageId.find('/') != std::string::npos) RefuseData("Not a message id");
  return shared::InboxConstants::GetSystemMessageDocumentPath(std::string(Root), userId, messageId);
}

shared::SystemInboxMessage Find(const Ledger& ledger, const std::string& path) {
  const auto fields = ledger.store.Read(path);
  if (!fields) RefuseData("There is no such message");
  return shared::FromDocument<shared::SystemInboxMessage>(*fields);
}

}  // namespace

InboxFunctions::InboxFunctions(Functions& functions, const Ledger& gameLedger) : ledger(gameLedger) {
  functions.Add<shared::InboxRequests::CollectMessage>(*this, &InboxFunctions::CollectMessage);
  functions.Add<shared::InboxRequests::MarkMessageRead>(*this, &InboxFunctions::MarkMessageRead);
  functions.Add<shared::InboxRequests::DeleteMessage>(*this, &InboxFunctions::DeleteMessage);
}

shared::InboxRequests::CollectMessage::ResponsePayload InboxFunctions::CollectMessage(const std::string& userId,
                                                                                      const Message& request) {
  const std::string path = PathOf(userId, request.MessageId);
  auto message = Find(ledger, path);
  if (message.IsCollected || message.Collectables.empty()) RefuseData("There is nothing to collect");
  message.IsCollected = true;
  Save(ledger.store, path, message);
  ledger.Open(userId).Credit(message.Collectables);
  return {message.Collectables};
}

shared::EmptyPayload InboxFunctions::MarkMessageRead(const std::string& userId, const Message& request) {
  const std::string path = PathOf(userId, request.MessageId);
  auto message = Find(ledger, path);
  message.IsRead = true;
  Save(ledger.store, path, message);
  return Done;
}

shared::EmptyPayload InboxFunctions::DeleteMessage(const std::string& userId, const Message& request) {
  const std::string path = PathOf(userId, request.MessageId);
  if (!Find(ledger, path).IsDeletable) RefuseData("This message stays");
  ledger.store.Remove(path);
  return Done;
}

void RemoveExpiredMessages(const Ledger& ledger, const std::string& userId) {
  const std::string inbox = shared::InboxConstants::GetSystemMessagesCollectionPath(std::string(Root), userId);
  for (const Document& document : ledger.store.ReadCollection(inbox)) {
    const auto message = shared::FromDocument<shared::SystemInboxMessage>(document.fields);
    const bool expires = message.ExpireTime > base::TimePoint{};
    if (expires && message.ExpireTime <= ledger.Now()) ledger.store.Remove(document.path);
  }
}

}  // namespace service
