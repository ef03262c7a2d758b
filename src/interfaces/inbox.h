#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/task.h"
#include "foundation/message_bus.h"
#include "shared/domains/inbox.h"

namespace interfaces {

struct InboxMessages {
  // Letters have come, changed or gone.
  struct Updated : foundation::IBusMessage {};
};

// Letters to the player, some with a gift.
class IInboxService {
 public:
  // Shared, since a screen goes on showing a letter that a newer version has replaced here.
  using Letter = std::shared_ptr<shared::SystemInboxMessage>;

  virtual ~IInboxService() = default;
  // Ends when the letters are there.
  virtual base::Task<> StartService() = 0;
  // In no particular order.
  virtual std::vector<Letter> GetMessages() const = 0;
  virtual int GetMessageCount() const = 0;
  virtual int GetMaxMessageCount() const = 0;
  virtual int GetUnreadMessageCount() const = 0;
};

// Opens the place in the app that a letter links to.
class IInboxDeepLinkService {
 public:
  virtual ~IInboxDeepLinkService() = default;
  virtual void TriggerInboxDeepLink(const std::string& deepLink) = 0;
};

}  // namespace interfaces
