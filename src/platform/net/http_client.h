#pragma once

#include <boost/describe.hpp>
#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/task.h"
#include "base/time.h"
#include "platform/net/network_thread.h"

namespace platform {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
  std::string Method = "POST";
  // "http://..." or "https://..."
  std::string Url;
  HttpHeaders Headers;
  std::string Body;
  // For everything from the look-up of the name to the last byte.
  base::Duration Timeout = std::chrono::seconds{30};
  std::size_t MaxReplySize = 8 << 20;
};

// ConnectionError: no complete reply arrived. ProtocolError: a reply with a status of 400 or more.
// DataProcessingError: what arrived isn't HTTP, or is more than allowed.
enum class HttpOutcome { Success, ConnectionError, ProtocolError, DataProcessingError };
BOOST_DESCRIBE_ENUM(HttpOutcome, Success, ConnectionError, ProtocolError, DataProcessingError)

struct HttpReply {
  HttpOutcome Outcome = HttpOutcome::ConnectionError;
  // Why there is no reply.
  std::string ErrorText;
  // 0 without a reply.
  int Status = 0;
  HttpHeaders Headers;
  std::string Body;

  // Ignores case; null when there is no such header.
  const std::string* FindHeader(std::string_view name) const;
};

class IHttpClient {
 public:
  virtual ~IHttpClient() = default;
  // Never fails: errors are in the reply's outcome. The task is cancelled when the client ends.
  virtual base::Task<HttpReply> Send(HttpRequest request) = 0;
  // Requests without a reply so far. Tests let time pass only while there are none.
  virtual std::size_t CallsUnderWay() const = 0;
};

// The HTTP client of the app. Keeps connections open for the next request to the same server.
class HttpClient final : public IHttpClient {
 public:
  explicit HttpClient(NetworkThread& thread);
  HttpClient(const HttpClient&) = delete;
  HttpClient& operator=(const HttpClient&) = delete;
  ~HttpClient() override;

  base::Task<HttpReply> Send(HttpRequest request) override;
  std::size_t CallsUnderWay() const override;

 private:
  struct State;
  std::shared_ptr<State> state;
};

}  // namespace platform
