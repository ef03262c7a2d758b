#include "games/skat/skat_crm_service.h"

namespace skat {
namespace {

constexpr const char* SeenCentSkatOnboarding = "SeenCentSkatOnboarding";

}  // namespace

base::Task<bool> SkatCrmService::CheckHomeScreenOnboardings() {
  if (co_await HomeScreenCrmService::CheckHomeScreenOnboardings()) co_return true;
  co_return co_await CheckCentSkatOnboarding();
}

base::Task<bool> SkatCrmService::CheckCentSkatOnboarding() {
  const auto& popup = skatUiCatalog->CentSkatUnlockOnboardingPopup;
  if (!centSkatService->HasTables() || Profile().Level > MaxOnboardingLevel ||
      Profile().Level < centSkatService->GetCentSkatUnlockLevel() || !IsNew(SeenCentSkatOnboarding, popup))
    co_return false;
  if (co_await Introduce(SeenCentSkatOnboarding, popup)) centSkatService->OpenCentSkatPopup(UiReferrer);
  co_return true;
}

}  // namespace skat
