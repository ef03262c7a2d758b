#pragma once

#include <stdexcept>
#include <string>

namespace base {

// The root of every failure that the project's own code raises.
class Error : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// The work that somebody waited for ended without a result, because its owner died or it was cancelled.
class Cancelled : public Error {
 public:
  Cancelled() : Error("Cancelled") {}
  using Error::Error;
};

}  // namespace base
