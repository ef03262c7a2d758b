#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "rules/maumau/client_model.h"

namespace maumau {

// How the text of a seat's model goes on, and the MD5 digest of the text that this applies to. The digest may be left
// out.
struct ModelChange {
  std::vector<std::uint8_t> Patch;
  std::vector<std::uint8_t> Hash;
};

// The model of one seat as text, kept alike by the host of the match and by the seat's client. Both begin with an empty
// one.
class ModelText {
 public:
  // For the host: what the client needs to follow.
  ModelChange Write(const MauMauClientDataModel& model);
  // For the client. A text that is not the host's is still changed as far as it goes, and the log tells; after an error
  // the client takes the match up again from its first step.
  MauMauClientDataModel Read(const ModelChange& change);

 private:
  std::string text;
};

}  // namespace maumau
