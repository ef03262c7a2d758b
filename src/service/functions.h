#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "base/clock.h"
#include "base/json.h"
#include "service/document_store.h"
#include "shared/wire/backend_response.h"

namespace service {

// Thrown to refuse a call: what it has done so far is undone.
class Refusal : public base::Error {
 public:
  Refusal(shared::RequestErrorCode errorCode, std::string reason) : Error(std::move(reason)), code(errorCode) {}
  shared::RequestErrorCode Code() const { return code; }

 private:
  shared::RequestErrorCode code;
};

// How functions declare their arguments and answers: Reply<Function> Do(UserId userId, Request<Function> request).
using UserId = const std::string&;
template <shared::BackendFunction Function>
using Request = const typename Function::RequestPayload&;
template <shared::BackendFunction Function>
using Reply = typename Function::ResponsePayload;

struct FunctionCall {
  // Empty for a caller who is not signed in.
  std::string userId;
  // The same on each retry of a call.
  std::string requestId;
  std::string route;
  std::string body;
  // The run of the app: the player's other windows have others.
  std::string runId = {};
};

// The functions that apps can call, by route. Each runs as one transaction. If it has changed anything, its answer is
// kept with the change: a retry of the same call gets that answer and changes nothing.
class Functions {
 public:
  Functions(Database& callDatabase, DocumentStore& documentStore, const base::Clock& serviceClock);

  // Calls of the function go to `method` of `object`.
  template <shared::BackendFunction Function, class Object>
  void Add(Object& object, Reply<Function> (Object::*method)(UserId, Request<Function>)) {
    AddCall<Function>([&object, method](const FunctionCall& call, Request<Function> request) {
      return (object.*method)(call.userId, request);
    });
  }
  // For a method that also wants to know which of the player's apps calls.
  template <shared::BackendFunction Function, class Object>
  void Add(Object& object, Reply<Function> (Object::*method)(const FunctionCall&, Request<Function>)) {
    AddCall<Function>(std::bind_front(method, &object));
  }
  // Adds a function that needs no sign-in.
  template <shared::BackendFunction Function, class Object>
  void AddOpen(Object& object, Reply<Function> (Object::*method)(UserId, Request<Function>)) {
    Add<Function>(object, method);
    open.insert(Function::RequestType);
  }

  bool IsOpen(std::string_view route) const { return open.contains(route); }

  // The reply record as JSON. Throws Refusal.
  std::string Run(const FunctionCall& call);

 private:
  using Function = std::function<std::string(const FunctionCall& call)>;

  template <shared::BackendFunction Called, class Work>
  void AddCall(Work work) {
    functions[Called::RequestType] = [work = std::move(work)](const FunctionCall& call) {
      return base::ToJson(work(call, ReadRequest<typename Called::RequestPayload>(call.body)), {.writeNulls = false});
    };
  }
  template <class Payload>
  static Payload ReadRequest(const std::string& body) {
    try {
      return base::FromJson<Payload>(body);
    } catch (const base::JsonError& error) {
      throw Refusal(shared::RequestErrorCode::InvalidData, error.what());
    }
  }
  std::string RunOnce(const Function& function, const FunctionCall& call);
  void Keep(const FunctionCall& call, const std::string& content, const std::string& answer);
  void ForgetOldAnswers();

  Database& database;
  DocumentStore& store;
  const base::Clock& clock;
  std::map<std::string, Function, std::less<>> functions;
  std::set<std::string, std::less<>> open;
};

}  // namespace service
