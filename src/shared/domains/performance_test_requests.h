#pragma once

#include <string>
#include <vector>

#include "shared/wire/backend_response.h"

// How the clients of a load test get their jobs from its coordinator, and return them.
namespace shared::PerformanceTestRequests {

struct BaseRequestPayload {
  // The secret that all clients of a test share.
  std::string AuthToken;
  bool operator==(const BaseRequestPayload&) const = default;
};
BOOST_DESCRIBE_STRUCT(BaseRequestPayload, (), (AuthToken))

struct Register {
  static constexpr const char* RequestType = "Register";
  struct RequestPayload : BaseRequestPayload {
    std::string ClientType;
    bool operator==(const RequestPayload&) const = default;
  };
  struct ResponsePayload {
    int TotalPlayersPerTestClient = 0;
    int TotalMatchesPerPlayer = 0;
    int InstrumentationSummaryBucketSize = 0;
    int InstrumentationSummaryBucketCount = 0;
    base::Duration PlayerActionDelay{};
    base::Duration GameTimeout{};
    base::Duration StartTime{};
    bool TryLater = false;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(Register::RequestPayload, (BaseRequestPayload), (ClientType))
BOOST_DESCRIBE_STRUCT(Register::ResponsePayload, (),
                      (TotalPlayersPerTestClient, TotalMatchesPerPlayer, InstrumentationSummaryBucketSize,
                       InstrumentationSummaryBucketCount, PlayerActionDelay, GameTimeout, StartTime, TryLater))

struct GetJob {
  static constexpr const char* RequestType = "GetJob";
  struct RequestPayload : BaseRequestPayload {
    // The hyphenated text of a Guid.
    std::string TestId;
    bool operator==(const RequestPayload&) const = default;
  };
  struct ResponsePayload {
    std::string Token;
    std::string Uid;
    std::string TicketId;
    std::string MatchId;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(GetJob::RequestPayload, (BaseRequestPayload), (TestId))
BOOST_DESCRIBE_STRUCT(GetJob::ResponsePayload, (), (Token, Uid, TicketId, MatchId))

struct ReturnJob {
  static constexpr const char* RequestType = "ReturnJob";
  struct RequestPayload : BaseRequestPayload {
    // The hyphenated text of a Guid.
    std::string TestId;
    std::vector<std::string> Log;
    std::vector<int> InstrumentationHistogram;
    bool Completed = false;
    int TotalErrors = 0;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(ReturnJob::RequestPayload, (BaseRequestPayload),
                      (TestId, Log, InstrumentationHistogram, Completed, TotalErrors))

}  // namespace shared::PerformanceTestRequests
