#include "service/document_session.h"

#include <boost/json/serialize.hpp>

#include "base/codec.h"
#include "base/json.h"
#include "service/document_access.h"
#include "service/document_query.h"

namespace service {
namespace {

constexpr std::size_t MaxListeners = 100;
// For documents that apps write: each change is sent to all listeners, and a large one would keep everybody waiting.
constexpr std::size_t MaxDocumentSize = 64 << 10;
constexpr base::JsonProfile Profile{.writeNulls = false};

std::string DigestOf(const std::string& answer) {
  return base::ToHex(base::Sha256(base::AsBytes(answer)));
}

}  // namespace

DocumentSession::DocumentSession(DocumentStore& documentStore, OpenApps& openApps, Alarms& alarms,
                                 const TokenClaims& token, std::string runId, base::TimePoint now,
                                 TextPeer& connectedPeer)
    : store(documentStore),
      apps(openApps),
      app{token.userId, std::move(runId)},
      peer(connectedPeer),
      tokenEnd(alarms.After(token.expires - now, [this] { peer.Close("The token has expired"); })) {
  store.Add(*this);
  apps.Add(app);
}

DocumentSession::~DocumentSession() {
  store.Remove(*this);
  apps.Remove(app);
}

void DocumentSession::OnText(const std::string& text) {
  shared::DocumentRequest request;
  try {
    request = base::FromJson<shared::DocumentRequest>(text);
  } catch (const base::JsonError& error) {
    return peer.Close(std::string("Unreadable request: ") + error.what());
  }
  const int id = request.Id;
  try {
    Handle(std::move(request));
  } catch (const base::JsonError& error) {
    Refuse(id, error.what());
  }
}

void DocumentSession::Handle(shared::DocumentRequest request) {
  if (request.Operation == shared::DocumentOperation::Stop) {
    listeners.erase(request.Id);
    return;
  }
  if (!IsPath(request.Path)) return Refuse(request.Id, "Not a path");
  if (request.Operation == shared::DocumentOperation::Write) return Write(request);
  if (!MayRead(app.userId, request)) return Refuse(request.Id, "No permission to read " + request.Path);

  const bool listens = request.Operation == shared::DocumentOperation::Listen;
  if (listens && listeners.size() >= MaxListeners) return Refuse(request.Id, "Too many listeners");

  std::string answer = AnswerTo(request);
  if (listens) {
    const int id = request.Id;
    listeners[id] = {std::move(request), DigestOf(answer)};
  }
  peer.Send(std::move(answer));
}

void DocumentSession::Write(const shared::DocumentRequest& request) {
  if (!MayWrite(app.userId, request.Path)) return Refuse(request.Id, "No permission to write " + request.Path);
  if (!request.Fields) return Refuse(request.Id, "Nothing to write");
  auto fields = store.Read(request.Path).value_or(shared::DocumentMap{});
  shared::MergeFields(fields, shared::FieldsFromJson(*request.Fields));
  if (boost::json::serialize(shared::DocumentToJson(fields)).size() > MaxDocumentSize)
    return Refuse(request.Id, "The document would be too large");

  Transaction transaction(store);
  store.Write(request.Path, fields);
  transaction.Commit();
  peer.Send(base::ToJson(shared::DocumentAnswer{.Id = request.Id}, Profile));
}

void DocumentSession::OnDocumentsChanged(const std::set<std::string>& paths) try {
  for (auto& [id, listener] : listeners) {
    if (!Concerns(listener.request, paths)) continue;
    std::string answer = AnswerTo(listener.request);
    std::string digest = DigestOf(answer);
    if (digest == listener.digest) continue;
    listener.digest = std::move(digest);
    peer.Send(std::move(answer));
  }
} catch (const std::exception&) {
  // The app connects again, and hears what it has missed.
  peer.Close("An answer failed");
  throw;
}

std::string DocumentSession::AnswerTo(const shared::DocumentRequest& request) const {
  return base::ToJson(shared::DocumentAnswer{.Id = request.Id, .Documents = Find(store, request)}, Profile);
}

void DocumentSession::Refuse(int requestId, std::string reason) {
  peer.Send(base::ToJson(shared::DocumentAnswer{.Id = requestId, .Error = std::move(reason)}, Profile));
}

}  // namespace service
