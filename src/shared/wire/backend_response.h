#pragma once

#include <boost/describe.hpp>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>

#include "base/time.h"

// Every function of the backend is one POST of a JSON record to its route, answered by an envelope that carries the
// reply record as JSON text. A domain describes its functions like this, with one struct for each:
//
//   namespace shared::TicketRequests {
//   struct CreateTicket {
//     static constexpr const char* RequestType = "CreateTicket";      // the route
//     struct RequestPayload { std::string TableId; };
//     struct ResponsePayload { std::string TicketId; };               // or: using ResponsePayload = EmptyPayload;
//   };
//   BOOST_DESCRIBE_STRUCT(CreateTicket::RequestPayload, (), (TableId))
//   BOOST_DESCRIBE_STRUCT(CreateTicket::ResponsePayload, (), (TicketId))
//   }
//
// Members travel under their own names. A std::optional without a value is left out of the request.
namespace shared {

enum class RequestErrorCode {
  Success,
  Failed,
  // The backend refuses this version of the app.
  OutdatedClient,
  // No reply reached the client.
  ConnectionError,
  PlayerBanned,
  PlayerDeleted,
  InvalidData
};
BOOST_DESCRIBE_ENUM(RequestErrorCode, Success, Failed, OutdatedClient, ConnectionError, PlayerBanned, PlayerDeleted,
                    InvalidData)

// The envelope as it travels.
struct BackendResponseInternal {
  RequestErrorCode ErrorCode = RequestErrorCode::Success;
  std::string ErrorText;
  // The reply record as JSON text, not as an object.
  std::optional<std::string> Payload;
  // Seeds the client's clock.
  base::TimePoint ServerTime = base::NoTime;
  // The HTTP status of failures that the client turned into an envelope itself.
  std::int64_t ResponseCode = 0;
  // The client fills these from the reply's headers and its own clock.
  std::string BackendVersion;
  base::Duration ResponseTime{};
  std::optional<base::TimePoint> Expiration;
};
BOOST_DESCRIBE_STRUCT(BackendResponseInternal, (),
                      (ErrorCode, ErrorText, Payload, ServerTime, ResponseCode, BackendVersion, ResponseTime,
                       Expiration))

// What the caller of a function gets.
template <class TPayload>
struct BackendResponse {
  RequestErrorCode ErrorCode = RequestErrorCode::Success;
  std::string ErrorText;
  // None when the envelope had none.
  std::optional<TPayload> Payload;

  bool IsSuccess() const { return ErrorCode == RequestErrorCode::Success; }
};

// For functions that take or return nothing.
struct EmptyPayload {};
BOOST_DESCRIBE_STRUCT(EmptyPayload, (), ())

// A described function of the backend, see above.
template <class Function>
concept BackendFunction = requires {
  { Function::RequestType } -> std::convertible_to<std::string>;
  typename Function::RequestPayload;
  typename Function::ResponsePayload;
};

struct HttpHeaderKeys {
  static constexpr const char* Authorization = "Authorization";
  // The app's in requests, the answering backend's in replies.
  static constexpr const char* AppVersion = "X-App-Version";
  static constexpr const char* Expiration = "X-Expiration";
  static constexpr const char* Platform = "X-Platform";
  static constexpr const char* PlatformVersion = "X-PlatformVersion";
  // One for each run of the app.
  static constexpr const char* SessionId = "X-Session-Id";
  // One for each call; its retries keep it.
  static constexpr const char* RequestId = "X-Request-Id";
  // These three only when connecting to a match.
  static constexpr const char* UserId = "X-User-Id";
  static constexpr const char* MatchId = "X-Match-Id";
  static constexpr const char* UserAgent = "User-Agent";
  // Known to the backend, not sent by this client.
  static constexpr const char* GameId = "X-Game-Id";
  // Set by the proxy in front of the backend.
  static constexpr const char* AppEngineCountry = "x-appengine-country";
  static constexpr const char* ForwardedFor = "X-Forwarded-For";
  static constexpr const char* ForwardedProtocol = "X-Forwarded-Proto";
  static constexpr const char* AppEngineCityLatLong = "X-AppEngine-CityLatLong";
  // Unix seconds of the client's server clock.
  static constexpr const char* Time = "X-Time";
};

struct FrontendPlatform {
  static constexpr const char* Android = "Android";
  static constexpr const char* IOS = "iOS";
  static constexpr const char* Unknown = "Unknown";
};

// The placeholders of a service's address.
struct Resources {
  static constexpr const char* RouteServiceName = "serviceName";
  static constexpr const char* RouteUrlRequest = "urlRequest";
};

struct Settings {
  static constexpr const char* BaselineMinAppVersion = "2024.8.0";
};

}  // namespace shared
