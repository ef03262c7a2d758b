#pragma once

#include <set>
#include <string>
#include <vector>

#include "service/document_store.h"
#include "shared/wire/documents.h"

namespace service {

// The present answer to the request: one entry for a document, even if it is missing, and any number for a collection.
// Throws base::JsonError for a condition without a readable value.
std::vector<shared::DocumentContent> Find(const DocumentStore& store, const shared::DocumentRequest& request);

// Whether a change of these documents can change the answer.
bool Concerns(const shared::DocumentRequest& request, const std::set<std::string>& changedPaths);

}  // namespace service
