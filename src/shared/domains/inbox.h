#pragma once

#include "shared/conditions/condition.h"
#include "shared/conditions/intercom.h"
#include "shared/design/item.h"
#include "shared/wire/backend_response.h"

namespace shared {

enum class SystemInboxMessageType { Intercom = 1, CustomerSupportMessage = 105 };
BOOST_DESCRIBE_ENUM(SystemInboxMessageType, Intercom, CustomerSupportMessage)

struct SystemInboxMessage {
  // The name of the document, filled in by the code that reads it.
  std::string DocumentId;
  // A SystemInboxMessageType; other numbers have no meaning yet.
  int Type = 0;
  std::string IntercomId;
  std::string Name;
  base::TimePoint Time;
  base::TimePoint ExpireTime;
  bool IsDeletable = false;
  std::vector<Item> Collectables;
  bool IsRead = false;
  bool IsCollected = false;
  // Keys of localized texts.
  std::string TitleKey;
  std::string MessageKey;
  std::string DeepLinkKey;
  // One of InboxDeepLinks, a survey, or a place that only this game has.
  std::string Deeplink;
  // The app shows the message only while all of them hold.
  std::vector<Condition> Conditions;
  // The texts by language.
  std::vector<IntercomMessageDescriptor> Descriptor;
};
BOOST_DESCRIBE_STRUCT(SystemInboxMessage, (),
                      (DocumentId, Type, IntercomId, Name, Time, ExpireTime, IsDeletable, Collectables, IsRead,
                       IsCollected, TitleKey, MessageKey, DeepLinkKey, Deeplink, Conditions, Descriptor))
constexpr auto FactsOf(const SystemInboxMessage*) {
  return std::tuple{base::NotStored<&SystemInboxMessage::DocumentId>{}};
}

// A letter that every player gets only once, after reaching `MinLevel`.
struct LetterDefinition {
  std::string Id;
  int MinLevel = 1;
  int DaysToLive = 30;
  bool IsDeletable = true;
  std::vector<Item> Collectables;
  // The texts by language, written out or as keys of localized texts.
  std::vector<IntercomMessageDescriptor> Descriptor;
  bool operator==(const LetterDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(LetterDefinition, (), (Id, MinLevel, DaysToLive, IsDeletable, Collectables, Descriptor))

struct InboxDeepLinks {
  static constexpr const char* PlayerProfile = "PlayerProfile";
  static constexpr const char* LeagueScreen_Permanent = "LeagueScreen_Permanent";
  static constexpr const char* VipInfo = "VipInfo";
  static constexpr const char* Tournaments = "Tournaments";
  static constexpr const char* StickerCollection = "StickerCollection";
  static constexpr const char* PlayCentSkat = "CentSkat";
};

struct InboxConstants {
  static std::string GetSystemMessagesCollectionPath(const std::string& root, const std::string& userId) {
    return root + "/Inbox/" + userId + "/SystemMessages";
  }
  static std::string GetSystemMessageDocumentPath(const std::string& root, const std::string& userId,
                                                  const std::string& messageId) {
    return GetSystemMessagesCollectionPath(root, userId) + "/" + messageId;
  }
};

namespace InboxRequests {

struct MessagePayload {
  std::string MessageId;
  bool operator==(const MessagePayload&) const = default;
};
BOOST_DESCRIBE_STRUCT(MessagePayload, (), (MessageId))

struct CollectMessage {
  static constexpr const char* RequestType = "CollectMessage";
  using RequestPayload = MessagePayload;
  struct ResponsePayload {
    std::vector<Item> CreditedItems;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(CollectMessage::ResponsePayload, (), (CreditedItems))

struct MarkMessageRead {
  static constexpr const char* RequestType = "MarkMessageRead";
  using RequestPayload = MessagePayload;
  using ResponsePayload = EmptyPayload;
};

struct DeleteMessage {
  static constexpr const char* RequestType = "DeleteMessage";
  using RequestPayload = MessagePayload;
  using ResponsePayload = EmptyPayload;
};

}  // namespace InboxRequests
}  // namespace shared
