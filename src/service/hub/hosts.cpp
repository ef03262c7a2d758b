#include "service/hub/hosts.h"

#include "service/hub/skat_host.h"

namespace service {
namespace {

template <class Host>
HostedGame Hosted(int minSeats, int maxSeats) {
  return {[](MatchTable& table) { return std::make_unique<Host>(table); }, minSeats, maxSeats};
}

}  // namespace

MatchHosts AllHosts() {
  const HostedGame skat = Hosted<SkatHost>(skat::NumPlayers, skat::NumPlayers);
  return {{skat::SkatRuleSet::KneipenSkat, skat}, {skat::SkatRuleSet::TurnierSkat, skat}};
}

}  // namespace service
