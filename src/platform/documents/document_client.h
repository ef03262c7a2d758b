#pragma once

#include <map>

#include "base/container.h"
#include "base/random.h"
#include "platform/accounts/sign_in_client.h"
#include "platform/documents/firestore.h"
#include "platform/net/web_socket_client.h"

namespace platform {

// The service can't be reached, and the cache can't help.
class DocumentsUnavailable : public base::Error {
 public:
  using Error::Error;
};

// Connects to the documents of a game as soon as there is a request or a listener. After a lost connection it repeats
// those that are still open, so that callers notice nothing but the changes.
class DocumentClient final : public IDocumentClient, public base::Owner {
 public:
  explicit DocumentClient(std::string gameAddress, base::Random chance = {})
      : address(std::move(gameAddress)), random(chance) {}
  void Initialize();
  void Dispose();

  base::Task<std::vector<DocumentSnapshot>> Get(shared::DocumentRequest request, Source source) override;
  base::Task<DocumentSnapshot> GetDocument(std::string path, Source source) override;
  std::unique_ptr<ListenerRegistration> Listen(shared::DocumentRequest request, Listener listener,
                                               Refusal refusal) override;
  base::Task<> Merge(std::string path, shared::DocumentMap fields) override;
  void EnableNetwork() override;
  void DisableNetwork() override;

  // Questions without a first answer. Tests let time pass only while there are none.
  std::size_t CallsUnderWay() const;

 private:
  using Documents = std::vector<DocumentSnapshot>;
  class Registration;

  // A request to the service. With `outcome` it ends with the first answer, with `listener` it goes on.
  struct Question {
    shared::DocumentRequest request;
    std::optional<base::TaskSource<Documents>> outcome;
    Listener listener;
    Refusal refusal;
    // None before the first answer.
    std::optional<Documents> lastAnswer;
  };

  base::Task<Documents> AskOnce(shared::DocumentRequest request);
  int Ask(Question question);
  void Send(const shared::DocumentRequest& request) const;

  void ConnectWhenNeeded();
  base::Routine Connect();
  void OnIdTokenChanged();
  void OnMessage(const std::string& message);
  void OnClosed(const std::string& reason);
  void OnAnswer(const std::shared_ptr<Question>& question, Documents documents);
  // Fails the requests that wait for a single answer; listeners keep waiting.
  void GiveUp(const std::string& reason);

  base::Inject<IWebSocketClient> sockets;
  base::Inject<ISignInClient> signIn;
  std::string address;
  base::Random random;

  std::unique_ptr<IWebSocket> socket;
  base::Routine connecting;
  std::string connectedUser;
  bool isNetworkEnabled = true;
  // Attempts in a row that led to no answer.
  std::size_t failures = 0;

  int lastId = 0;
  std::map<int, std::shared_ptr<Question>> questions;
  // The last answer to each request of this run.
  std::map<std::string, Documents> cache;
  // Lets registrations that outlive this client notice that it is gone.
  std::shared_ptr<DocumentClient*> self = std::make_shared<DocumentClient*>(this);
};

}  // namespace platform
