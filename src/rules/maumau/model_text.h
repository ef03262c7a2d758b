#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "rules/maumau/client_model.h"

namespace maumau {

// A patch for the text of a seat's model, and the MD5 digest of the text that it applies to. The digest may be empty.
struct ModelChange {
  std::vector<std::uint8_t> Patch;
  std::vector<std::uint8_t> Hash;
};

// The model of one seat as text. The host of the match and the seat's client each keep a copy, and both begin with an
// empty one.
class ModelText {
 public:
  // For the host: returns the change that brings the client's copy up to date.
  ModelChange Write(const MauMauClientDataModel& model);
  // For the client. Logs an error if its copy differs from the host's, and throws if the patch doesn't fit; the client
  // then reloads and repeats the match from its first step.
  MauMauClientDataModel Read(const ModelChange& change);

 private:
  std::string text;
};

}  // namespace maumau
