#include "meta/home_screen_crm_service.h"

namespace meta {

using shared::TicketDataConstants;

namespace {

constexpr int FirstTablePlayers = 3;

}  // namespace

base::Task<> HomeScreenCrmService::ShowHomeScreenPrompts() {
  for (const Check check : checks) co_await (this->*check)();
  if (co_await CheckHomeScreenOnboardings()) co_return;
  co_await offerInterstitialService->CheckInterstitialsByTriggerPoint(shared::OfferInterstitialTriggerPoint::HomeScreen,
                                                                      1);
}

base::Task<bool> HomeScreenCrmService::CheckHomeScreenOnboardings() {
  if (co_await CheckFirstTableOnboarding(GetFirstTable())) co_return true;
  if (co_await CheckLeagueOnboarding()) co_return true;
  if (co_await CheckTournamentOnboarding()) co_return true;
  co_return co_await CheckCollectionsOnboarding();
}

shared::TicketData HomeScreenCrmService::GetFirstTable() const {
  const std::string category = tableGroupProvider->GetDefaultTableGroupCategoryId();
  const std::string usualRules = ruleSetService->GetDefaultRuleSetForTableGroupCategory(category);
  return {.TableGroupId = tableGroupProvider->GetTableGroupIdByCategoryId(category, FirstTablePlayers),
          .TableId = "table_1",
          .Data = {{TicketDataConstants::RulesetKey, ruleSetService->GetCurrentRuleSet(category, usualRules)},
                   {TicketDataConstants::NumberOfPlayersKey, std::to_string(FirstTablePlayers)},
                   {TicketDataConstants::StartedFromKey, shared::StartedFromValue::Onboarding}}};
}

}  // namespace meta
