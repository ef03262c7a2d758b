#pragma once

#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <vector>

#include "base/json.h"

// The protocol for documents: one WebSocket at "documents" below the game's address, opened with the header
// "Authorization: Bearer <ID token>" and the app's session id. Every frame is one record as JSON.
//
// The client sends a DocumentRequest with an id of its choice, and every answer to it carries that id:
//   Get     one answer
//   Listen  one answer right away, even an empty one, then one whenever the result changes, until Stop
//   Stop    no answer; one that was under way may still arrive
//   Write   merges `Fields` into the document; one answer when it is safe on disk, after those to the listeners
//
// An answer holds the whole result; the client compares it with the last one to find the changes. So when it listens
// again after a lost connection, its callers see only what did change.
// The service ends the connection when the token expires; the client opens the next one with a fresh token.
namespace shared {

inline constexpr const char* DocumentsRoute = "documents";

enum class DocumentOperation { Get, Listen, Stop, Write };
BOOST_DESCRIBE_ENUM(DocumentOperation, Get, Listen, Stop, Write)

enum class FieldComparison { Equal, Greater, Less };
BOOST_DESCRIBE_ENUM(FieldComparison, Equal, Greater, Less)

struct FieldCondition {
  std::string Field;
  FieldComparison Comparison = FieldComparison::Equal;
  // A document value as JSON, see DocumentToJson.
  base::FreeValue Value;
  bool operator==(const FieldCondition&) const = default;
};
BOOST_DESCRIBE_STRUCT(FieldCondition, (), (Field, Comparison, Value))

struct DocumentRequest {
  int Id = 0;
  DocumentOperation Operation = DocumentOperation::Get;
  // From the root: "Default/v1/Timer/<user>". The path of a collection asks for its documents.
  std::string Path;
  // For collections: all must hold. A document without the field is not in the result.
  std::vector<FieldCondition> Conditions;
  // For collections: largest first; empty orders by document name.
  std::string OrderByDescending;
  // For collections: 0 is no limit.
  int Limit = 0;
  // For Write.
  std::optional<base::FreeValue> Fields;
};
BOOST_DESCRIBE_STRUCT(DocumentRequest, (), (Id, Operation, Path, Conditions, OrderByDescending, Limit, Fields))

struct DocumentContent {
  std::string Path;
  // None: there is no such document.
  std::optional<base::FreeValue> Fields;
  bool operator==(const DocumentContent&) const = default;
};
BOOST_DESCRIBE_STRUCT(DocumentContent, (), (Path, Fields))

struct DocumentAnswer {
  int Id = 0;
  // Why the request was refused, which ends it. Empty: no error.
  std::string Error;
  // Exactly one for the path of a document, any number for that of a collection, none for Write.
  std::vector<DocumentContent> Documents;
};
BOOST_DESCRIBE_STRUCT(DocumentAnswer, (), (Id, Error, Documents))

}  // namespace shared
