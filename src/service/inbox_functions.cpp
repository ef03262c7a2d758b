#include "service/inbox_functions.h"

namespace service {
namespace {

std::string PathOf(const std::string& userId, const std::string& messageId) {
  CheckName(messageId, "a message id");
  return shared::InboxConstants::GetSystemMessageDocumentPath(std::string(Root), userId, messageId);
}

template <class Change>
void UpdateMessage(const Ledger& ledger, const std::string& userId, const std::string& messageId, Change change) {
  const std::string path = PathOf(userId, messageId);
  if (!ledger.store.Read(path)) RefuseData("There is no such message");
  Update<shared::SystemInboxMessage>(ledger.store, path, change);
}

}  // namespace

InboxFunctions::InboxFunctions(Functions& functions, const Ledger& gameLedger) : ledger(gameLedger) {
  functions.Add<shared::InboxRequests::CollectMessage>(*this, &InboxFunctions::CollectMessage);
  functions.Add<shared::InboxRequests::MarkMessageRead>(*this, &InboxFunctions::MarkMessageRead);
  functions.Add<shared::InboxRequests::DeleteMessage>(*this, &InboxFunctions::DeleteMessage);
}

Reply<shared::InboxRequests::CollectMessage> InboxFunctions::CollectMessage(
    UserId userId, Request<shared::InboxRequests::CollectMessage> request) {
  std::vector<shared::Item> collected;
  UpdateMessage(ledger, userId, request.MessageId, [&](shared::SystemInboxMessage& message) {
    if (message.IsCollected || message.Collectables.empty()) RefuseData("There is nothing to collect");
    message.IsCollected = true;
    collected = message.Collectables;
  });
  ledger.Open(userId).Credit(collected);
  return {collected};
}

shared::EmptyPayload InboxFunctions::MarkMessageRead(UserId userId,
                                                     Request<shared::InboxRequests::MarkMessageRead> request) {
  UpdateMessage(ledger, userId, request.MessageId, [](shared::SystemInboxMessage& message) { message.IsRead = true; });
  return Done;
}

shared::EmptyPayload InboxFunctions::DeleteMessage(UserId userId,
                                                   Request<shared::InboxRequests::DeleteMessage> request) {
  UpdateMessage(ledger, userId, request.MessageId, [](const shared::SystemInboxMessage& message) {
    if (!message.IsDeletable) RefuseData("This message stays");
  });
  ledger.store.Remove(PathOf(userId, request.MessageId));
  return Done;
}

void RemoveExpiredMessages(const Ledger& ledger, const std::string& userId) {
  const std::string inbox = shared::InboxConstants::GetSystemMessagesCollectionPath(std::string(Root), userId);
  for (const auto& [path, message] : LoadAll<shared::SystemInboxMessage>(ledger.store, inbox)) {
    const bool expires = message.ExpireTime > base::TimePoint{};
    // A gift in a letter is the player's, whatever the clock says.
    const bool isEmpty = message.IsCollected || message.Collectables.empty();
    if (expires && isEmpty && message.ExpireTime <= ledger.Now()) ledger.store.Remove(path);
  }
}

void DeliverLetters(const Ledger& ledger, const std::string& userId) {
  Player player = ledger.Open(userId);
  const int level = player.Public().Level;
  player.UpdatePrivate([&](shared::PrivateProfile& own) {
    for (const shared::LetterDefinition& letter : ledger.design.Letters) {
      // Deleted ones don't come back.
      if (letter.MinLevel > level || own.Intercom.contains(letter.Id)) continue;
      own.Intercom[letter.Id] = {1, ledger.Now()};
      Save(ledger.store, PathOf(userId, letter.Id),
           shared::SystemInboxMessage{.Type = static_cast<int>(shared::SystemInboxMessageType::Intercom),
                                      .IntercomId = letter.Id,
                                      .Name = letter.Id,
                                      .Time = ledger.Now(),
                                      .ExpireTime = ledger.Now() + std::chrono::days{letter.DaysToLive},
                                      .IsDeletable = letter.IsDeletable,
                                      .Collectables = letter.Collectables,
                                      .Descriptor = letter.Descriptor});
    }
  });
}

}  // namespace service
