#pragma once

#include <stdexcept>
#include <string>

namespace base {

// The base class of the project's own exceptions.
class Error : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// The awaited work ended without a result, because its owner died or it was cancelled.
class Cancelled : public Error {
 public:
  Cancelled() : Error("Cancelled") {}
  using Error::Error;
};

}  // namespace base
