#include "automation/game_scenarios.h"

#include "automation/demo_loop_home_screen.h"
#include "automation/maumau_scenarios.h"
#include "automation/romme_scenarios.h"
#include "automation/shop_interaction.h"
#include "automation/skat_scenarios.h"
#include "automation/tarot_scenarios.h"

namespace automation {
namespace {

template <class Scenario, class... Query>
std::function<std::unique_ptr<ITestScenario>()> Play(Query... query) {
  return [query...] { return std::make_unique<Scenario>(query...); };
}

}  // namespace

const TestScenarios& GetScenarios(shared::GameId game) {
  static const std::map<shared::GameId, TestScenarios> scenarios{
      {shared::GameId::Skat, {{0, Play<DemoLoopHomeScreen>(SkatQuery)}, {1, Play<ShopInteractionTest>(SkatQuery)}}},
      {shared::GameId::MauMau,
       {{0, Play<DemoLoopHomeScreen>(MauMauQuery)}, {1, Play<ShopInteractionTest>(MauMauQuery)}}},
      {shared::GameId::Romme,
       {{0, Play<RommeInteractiveTutorialLoop>(RommeQuery)},
        {1, [] { return std::make_unique<ShopInteractionTest>(RommeQuery, GetRommeFtueFlags()); }}}},
      {shared::GameId::Tarot, {{0, Play<TarotDemoLoop>()}}}};
  static const TestScenarios none;
  const auto found = scenarios.find(game);
  return found == scenarios.end() ? none : found->second;
}

}  // namespace automation
