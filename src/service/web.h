#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "service/text_session.h"

namespace service {

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

struct WebRequest {
  std::string method;
  std::string path;
  WebHeaders headers;
  std::string body;

  // Without regard to case; empty when there is no such header.
  std::string_view Header(std::string_view name) const;
  // The token of the header "Authorization: Bearer ...".
  std::string_view BearerToken() const;
};

struct WebReply {
  int status = 200;
  std::string body;
  WebHeaders headers;
};

// Answers the requests that the server receives. All calls come on the service's thread.
class WebHandler {
 public:
  virtual WebReply Answer(const WebRequest& request) = 0;
  // The reply to a request that the server itself refuses, such as a malformed one.
  virtual WebReply Refuse(int status, std::string reason) = 0;
  // Null refuses the WebSocket, with `refusal`. The peer outlives the session.
  virtual std::unique_ptr<TextSession> Open(const WebRequest& request, TextPeer& peer, WebReply& refusal) = 0;

 protected:
  ~WebHandler() = default;
};

}  // namespace service
