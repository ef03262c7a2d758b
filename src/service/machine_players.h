#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "service/document_store.h"
#include "service/game_design.h"
#include "shared/design/profile.h"

namespace service {

// Made-up players, against whom people compete on the boards of leagues and tournaments. They never sit at a table, but
// each has a profile like everybody else.
struct MachinePlayers {
  static constexpr int Count = 210;

  static bool IsOne(const std::string& userId) { return userId.starts_with(IdStart); }
  // Once; a game that has them keeps them.
  static void Create(DocumentStore& store, const GameDesign& design, base::TimePoint now);
  // The ids of `count` of them in an order that belongs to `place`; those for whom `prefers` holds come first.
  static std::vector<std::string> Pick(const DocumentStore& store, const std::string& place, int count,
                                       const std::function<bool(const shared::PublicProfile&)>& prefers);
  // What somebody has gathered when a share of the time is over, match by match. In the end that is between a tenth and
  // three times what is usual; the same seed always ends with the same.
  static int PointsAt(const std::string& seed, int usualPoints, double share);

 private:
  static constexpr std::string_view IdStart = "machine-";
};

}  // namespace service
