#include "service/envelope.h"

#include "base/json.h"

namespace service {
namespace {

// The members of the client's record that the service sends.
struct Envelope {
  shared::RequestErrorCode ErrorCode = shared::RequestErrorCode::Success;
  std::optional<std::string> ErrorText;
  std::optional<std::string> Payload;
  base::TimePoint ServerTime;
};
BOOST_DESCRIBE_STRUCT(Envelope, (), (ErrorCode, ErrorText, Payload, ServerTime))

WebReply Seal(int status, const Envelope& envelope, const std::string& version) {
  return {status, base::ToJson(envelope, {.writeNulls = false}), {{shared::HttpHeaderKeys::AppVersion, version}}};
}

}  // namespace

WebReply Success(std::string payload, base::TimePoint now, const std::string& version) {
  return Seal(200, {.Payload = std::move(payload), .ServerTime = now}, version);
}

WebReply Failure(int status, shared::RequestErrorCode code, std::string reason, base::TimePoint now,
                 const std::string& version) {
  return Seal(status, {.ErrorCode = code, .ErrorText = std::move(reason), .ServerTime = now}, version);
}

}  // namespace service
