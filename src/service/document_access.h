#pragma once

#include <string_view>

#include "shared/wire/documents.h"

namespace service {

// Whether this user may ask for a document, or for a collection under these conditions.
bool MayRead(std::string_view userId, const shared::DocumentRequest& request);

// Users write nothing but their own preferences.
bool MayWrite(std::string_view userId, std::string_view path);

}  // namespace service
