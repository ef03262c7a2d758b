#include "service/hub/hosts.h"

#include "rules/maumau/rule_set.h"
#include "service/hub/maumau_host.h"
#include "service/hub/romme_host.h"
#include "service/hub/skat_host.h"
#include "service/hub/tarot_host.h"

namespace service {
namespace {

template <class Host>
HostedGame Hosted(shared::GameId game, int minSeats, int maxSeats) {
  return {game, [](MatchTable& table) { return std::make_unique<Host>(table); }, minSeats, maxSeats};
}

}  // namespace

MatchHosts AllHosts() {
  const HostedGame skat = Hosted<SkatHost>(shared::GameId::Skat, skat::NumPlayers, skat::NumPlayers);
  const HostedGame mauMau = Hosted<MauMauHost>(shared::GameId::MauMau, 2, 4);
  const HostedGame romme = Hosted<RommeHost>(shared::GameId::Romme, 2, 3);
  MatchHosts hosts{{skat::SkatRuleSet::KneipenSkat, skat},
                   {skat::SkatRuleSet::TurnierSkat, skat},
                   {romme::RommeRuleSet::Casual, romme},
                   {romme::RommeRuleSet::Classic, romme},
                   {tarot::TarotRuleSet::Classic, Hosted<TarotHost>(shared::GameId::Tarot, 3, 5)}};
  for (const auto& [ruleSet, number] : maumau::MauMauRuleSet::RulesetLookup()) hosts.emplace(ruleSet, mauMau);
  return hosts;
}

}  // namespace service
