#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "service/accounts.h"
#include "service/alarms.h"
#include "service/database.h"
#include "service/document_store.h"
#include "service/functions.h"
#include "service/web.h"

namespace service {

// What all games of a service share.
struct Surroundings {
  const base::Clock& clock;
  Alarms& alarms;
  // The secret half of the device digest that opens guest accounts.
  std::string guestSalt;
  // Of this service, as apps and tickets know it.
  std::string version;
};

// One card game: its players, their documents, its functions and its matches. Its address is what follows the game's
// short id in a path.
class Game {
 public:
  Game(const std::string& databaseFile, const Surroundings& gameSurroundings);

  WebReply Answer(const WebRequest& request, std::string_view address);
  std::unique_ptr<TextSession> Open(const WebRequest& request, std::string_view address, TextPeer& peer,
                                    WebReply& refusal);

 private:
  WebReply SignIn(const WebRequest& request, std::string_view route);
  WebReply Call(const WebRequest& request, std::string_view route);

  const Surroundings& surroundings;
  Database database;
  DocumentStore documents;
  Accounts accounts;
  Functions functions;
};

}  // namespace service
