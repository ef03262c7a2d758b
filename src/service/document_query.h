#pragma once

#include <vector>

#include "service/document_store.h"
#include "shared/wire/documents.h"

namespace service {

// What the request asks for as the documents are now: one entry for a document, also when it is missing, any number for
// a collection. Throws base::JsonError for a condition without a readable value.
std::vector<shared::DocumentContent> Find(const DocumentStore& store, const shared::DocumentRequest& request);

// Whether a change of this document can change the answer.
bool Concerns(const shared::DocumentRequest& request, std::string_view changedPath);

}  // namespace service
