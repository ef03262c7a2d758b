#pragma once

#include <map>
#include <string>

#include "service/alarms.h"
#include "service/document_store.h"
#include "service/open_apps.h"
#include "service/text_session.h"
#include "service/tokens.h"
#include "shared/wire/documents.h"

namespace service {

// One user's conversation about documents. It ends when the token that opened it expires.
class DocumentSession final : public TextSession, private DocumentObserver {
 public:
  DocumentSession(DocumentStore& documentStore, OpenApps& openApps, Alarms& alarms, const TokenClaims& token,
                  std::string runId, base::TimePoint now, TextPeer& connectedPeer);
  ~DocumentSession() override;

  void OnText(const std::string& text) override;
  std::string_view PlayerId() const override { return app.userId; }

 private:
  struct Listener {
    shared::DocumentRequest request;
    // Of the last answer, so that the same one isn't sent again.
    std::string digest;
  };

  void OnDocumentsChanged(const std::set<std::string>& paths) override;
  void Handle(shared::DocumentRequest request);
  void Write(const shared::DocumentRequest& request);
  std::string AnswerTo(const shared::DocumentRequest& request) const;
  void Refuse(int requestId, std::string reason);

  DocumentStore& store;
  OpenApps& apps;
  const OpenApp app;
  TextPeer& peer;
  std::map<int, Listener> listeners;
  Alarm tokenEnd;
};

}  // namespace service
