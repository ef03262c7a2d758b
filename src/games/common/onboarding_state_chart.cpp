#include "games/common/onboarding_state_chart.h"

#include <ranges>

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace games {

using interfaces::UiCanvasList;
using shared::TableGroupCategoryIds;
using shared::TicketDataConstants;

void OnboardingStateChart::SetupStateChart(const statechart::FsmCreateArgs& args) {
  statechart::IFsmEditor& editor = args.Editor;
  auto& start = editor.Choice("startOnboardingChoice");
  auto& init = editor.State("initOnboarding");
  auto& startFirstGame = editor.State("startFirstGame");

  editor.Initial().Transition().Target(start);
  start.Transition().Condition([this] { return OnboardingEnabled(); }).Target(init);
  start.Transition().Target(editor.Final());
  // Starting the match leaves this chart, unless the match is refused.
  startFirstGame.Entry([this] { StartFirstGame(); }).Do([this] { return WaitForStart(); });
  startFirstGame.Transition().Target(editor.Final());

  questions = GetQuestions();
  statechart::IFsmVertexEditor* next = &startFirstGame;
  for (const OnboardingQuestion& question : questions | std::views::reverse) {
    auto& choice = editor.Choice(question.Name + "Choice");
    auto& state = editor.State(question.Name);
    choice.Transition().Condition(question.IsAnswered).Target(*next);
    choice.Transition().Target(state);
    state.Do([this, &question](const std::shared_ptr<statechart::IFsmDoActivity>& activity) {
      question.Ask([this, activity] {
        // Saved now, so that this isn't asked again even if the app crashes.
        userPrefsService->Save().Forget();
        activity->Complete();
      });
    });
    state.Transition().Target(*next);
    next = &choice;
  }
  init.Do([this] { return InitOnboarding(); }).Transition().Target(*next);
}

bool OnboardingStateChart::OnboardingEnabled() const {
  return featureFlagsService->IsOn(shared::DebugFeatureFlags::IsOnboardingEnabled) &&
         playerProfileService->IsMyFirstGame();
}

base::Routine OnboardingStateChart::InitOnboarding() {
  uiSystem->CloseAllExceptLayers({&UiCanvasList::LoadingScreen});
  for (const OnboardingQuestion& question : questions) {
    co_await uiSystem->PreloadAsync(question.Popup, UiCanvasList::Popups);
  }
  co_await uiSystem->OpenAsync(uiCatalog->BlimpScreen, UiCanvasList::Blimps);
  co_await uiSystem->OpenAsync(uiCatalog->FlyingRewardsScreen, UiCanvasList::Rewards);
  // Without questions, the loading screen stays until the matchmaking popup is open.
  if (!questions.empty()) uiSystem->CloseAllByLayer(UiCanvasList::LoadingScreen);
}

void OnboardingStateChart::OpenPopup(const foundation::UiViewDefinition& popup, foundation::AnyUiData data) {
  uiSystem->Open(popup, UiCanvasList::Popups, std::move(data));
}

void OnboardingStateChart::StartFirstGame() {
  const char* category = TableGroupCategoryIds::FixedEntry;
  Track(backend::FuteSteps::StartFirstGame);
  const std::string usualRules = ruleSetService->GetDefaultRuleSetForTableGroupCategory(category);
  shared::TicketData ticket{
      .TableGroupId = shared::TableGroupIds::Tutorial,
      .TableId = "table_1",
      .Data = {{TicketDataConstants::RulesetKey, ruleSetService->GetCurrentRuleSet(category, usualRules)},
               {TicketDataConstants::StartedFromKey, shared::StartedFromValue::Ftue}}};
  PrepareFirstGame(ticket.Data);
  // An operator may have taken the table away. The lobby has others.
  if (!tableGroupProvider->GetTableDefinition(ticket.TableGroupId, ticket.TableId)) return;
  tablesService->PlayTableWithTicketData(std::move(ticket));
}

base::Routine OnboardingStateChart::WaitForStart() {
  co_await base::NextFrame();
}

}  // namespace games
