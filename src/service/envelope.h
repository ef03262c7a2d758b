#pragma once

#include <string>

#include "base/time.h"
#include "service/web.h"
#include "shared/wire/backend_response.h"

namespace service {

// The reply to a call that went well; `payload` is the reply record as JSON.
WebReply Success(std::string payload, base::TimePoint now, const std::string& version);

// The reply to one that did not.
WebReply Failure(int status, shared::RequestErrorCode code, std::string reason, base::TimePoint now,
                 const std::string& version);

}  // namespace service
