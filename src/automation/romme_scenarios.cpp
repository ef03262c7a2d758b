#include "automation/romme_scenarios.h"

#include "automation/hierarchy.h"
#include "automation/readers.h"
#include "automation/shared_steps.h"
#include "automation/views.h"
#include "backend/config/feature_flags_service.h"
#include "games/romme/screens/layoff_sequence.h"
#include "games/romme/screens/table_buttons.h"
#include "games/romme/table/romme_local_player_hand_pile_view.h"
#include "meta_ui/home/home_screen.h"
#include "shell/texts/text_format.h"

namespace automation {

using namespace std::chrono_literals;
using foundation::UiPresenter;
using romme::RommeCardView;
using romme::RommePileView;

std::map<std::string, bool> GetRommeFtueFlags(bool value) {
  using Flags = backend::RommeFeatureFlags;
  return {{Flags::Ftue, value}, {Flags::ExtendedFtue, value}, {shared::DebugFeatureFlags::IsOnboardingEnabled, value}};
}

base::Task<> RommePlayCoreGame(RunTimeTester& tester, std::string query) {
  tester.Log("Play core game");
  tester.ExtendTimeout(1min);
  {
    const auto limit = tester.Timeout(80s);
    tester.Log("Wait for my cards, they should be there in less than 80 seconds");
    co_await tester.GetComponentAsync<romme::RommeLocalPlayerHandPileView>(
        query, [](auto& hand) { return hand.AmountCards() > 0; });
  }
  co_await LeaveTable(tester, query);
}

namespace {

// How a step of the lesson is done.
enum class Act { Read, Sort, LayDown, TapCard, TapDiscardPile, PutJokerBetweenSpades };

// The lesson deals its cards under these numbers.
constexpr int Joker = 0;
constexpr int EightOfSpades = 16;
constexpr int TenOfSpades = 100;

Predicate<RommeCardView> IsCard(int id) {
  return [id](RommeCardView& card) { return card.GetId() == id; };
}

bool ShowsAmount(const engine::Component& view, std::string_view icon, int amount) {
  return HasTextWithValue(view.GetNode(), shell::GetFormattedNumber(amount)) && HasAnyImageNamed(view.GetNode(), icon);
}

// A view that shows the player what he gets.
Predicate<UiPresenter> IsReward(std::string viewName, std::string icon, int amount) {
  return [=](UiPresenter& view) { return NameOf(view) == viewName && ShowsAmount(view, icon, amount); };
}

// Who has led him through the lesson speaks to him here, too.
Predicate<UiPresenter> HasSpeaker(std::string viewName) {
  return [=](UiPresenter& view) {
    return NameOf(view) == viewName && HasActiveChild(view.GetNode(), "Romme_Onboarding_Speaker");
  };
}

}  // namespace

struct RommeInteractiveTutorialLoop::Step {
  const char* Name;
  Act Do;
  int Card = -1;
};

base::Task<> RommeInteractiveTutorialLoop::Run(RunTimeTester& tester) {
  tester.SetMockFeatureFlags(GetRommeFtueFlags(true));
  const auto budget = tester.Timeout(5min);
  co_await WaitLoadingToFinish(tester, query);
  co_await CompleteLogin(tester, query);
  co_await CompleteInteractiveTutorial(tester);
  co_await SeeTheResult(tester);
  co_await TakeRewards(tester);
  co_await RommePlayCoreGame(tester, query);
}

base::Task<> RommeInteractiveTutorialLoop::CompleteInteractiveTutorial(RunTimeTester& tester) {
  static constexpr Step Introduction[] = {{"Welcome", Act::Read}, {"SetAndSequences", Act::Read}};
  static constexpr Step FirstTurn[] = {{"DrawCardFromDrawPile", Act::TapCard, 55},
                                       {"SortingSet", Act::Sort},
                                       {"MeldingSet1", Act::LayDown},
                                       {"MeldingSet2", Act::LayDown},
                                       {"SortingSequence", Act::Sort},
                                       {"MeldingSequence1", Act::LayDown},
                                       {"DiscardingSource1", Act::TapCard, 12},
                                       {"DiscardingTarget1", Act::TapDiscardPile}};
  static constexpr Step LastTurn[] = {{"DrawCardFromDiscardPile", Act::TapDiscardPile},
                                      {"JokerExchangeSource", Act::TapCard, 29},
                                      {"JokerExchangeTarget", Act::TapCard, Joker},
                                      {"ManualSorting", Act::PutJokerBetweenSpades},
                                      {"MeldingSequence2", Act::LayDown},
                                      {"DiscardingSource2", Act::TapCard, 43},
                                      {"DiscardingTarget2", Act::TapDiscardPile}};
  tester.Log("Starting Interactive Tutorial");
  for (const Step& step : Introduction) co_await Follow(tester, step);
  // He may have read faster than the cards were dealt.
  co_await WaitForTurn(tester, 0);
  for (const Step& step : FirstTurn) co_await Follow(tester, step);
  for (const int seat : {1, 2, 0}) co_await WaitForTurn(tester, seat);
  for (const Step& step : LastTurn) co_await Follow(tester, step);
}

base::Task<> RommeInteractiveTutorialLoop::Follow(RunTimeTester& tester, Step step) {
  tester.Log(std::string{"Wait for the step "} + step.Name);
  const std::string view = std::string{"tutorial/"} + step.Name;
  co_await WaitForView(tester, query, view);
  tester.Log("Do what it asks for");
  switch (step.Do) {
    case Act::Read:
      co_return co_await ClickInView(tester, query, view, "NextButton");
    case Act::Sort:
      co_return co_await ClickButton<romme::RommeSortButtonPresenter>(tester, query, "Button");
    case Act::LayDown:
      co_return co_await TriggerPointerClickEvent<romme::CreateMeldButton>(
          tester, query, [](auto& button) { return IsNamed(button.GetNode(), "CreateMeldButtons1"); });
    case Act::TapCard:
      co_return co_await TapCard(tester, step.Card);
    case Act::TapDiscardPile:
      co_return co_await TriggerPointerClickEvent<RommePileView>(
          tester, query, [](auto& pile) { return pile.GetType() == romme::RommePileType::Discard; });
    case Act::PutJokerBetweenSpades:
      co_return co_await PutJokerBetweenSpades(tester);
  }
}

base::Task<> RommeInteractiveTutorialLoop::WaitForTurn(RunTimeTester& tester, int seat) {
  tester.Log("Wait for player with panelIndex " + std::to_string(seat) + " is active");
  co_await tester.GetComponentAsync<match::PlayerPanel>(query,
                                                        [seat](auto& panel) { return IsPlayerActive(panel, seat); });
}

base::Task<> RommeInteractiveTutorialLoop::TapCard(RunTimeTester& tester, int card) {
  co_await TriggerPointerClickEvent<RommeCardView>(tester, query, IsCard(card));
}

base::Task<> RommeInteractiveTutorialLoop::PutJokerBetweenSpades(RunTimeTester& tester) {
  const engine::Vec2 gap =
      co_await GetMidPos<RommeCardView, RommeCardView>(tester, query, IsCard(EightOfSpades), IsCard(TenOfSpades));
  co_await TriggerDragEvent<RommeCardView>(tester, query, IsCard(Joker), gap);
}

base::Task<> RommeInteractiveTutorialLoop::SeeTheResult(RunTimeTester& tester) {
  tester.Log("Wait for going out banner");
  co_await WaitForView(tester, query, "GoingOutPopup");
  tester.Log("Wait for lay off sequence");
  co_await tester.GetComponentAsync<romme::LayoffSequencePresenter>(query);
  tester.Log("Wait for result screen and click continue button");
  co_await ClickInView(tester, query, "SingleRoundResultPopup", "ContinueButton");
  tester.Log("Wait for result screen is gone");
  co_await WaitUntilViewIsGone(tester, query, "SingleRoundResultPopup");
}

base::Task<> RommeInteractiveTutorialLoop::TakeRewards(RunTimeTester& tester) {
  tester.Log("Wait for level up screen and check 100 coins reward");
  co_await ClickButton(tester, query, "CloseButton", IsReward("LevelUpScreen", "item_sc", 100), 3s);
  tester.Log("See winner screen with 10 xp as your reward");
  co_await ClickButton(tester, query, "ContinueFullScreenButton", IsReward("MatchEndPopup", "item_xp", 10), 5s);
  tester.Log("Wait for the welcome gift with 2400 coins, and for who gives it");
  co_await tester.GetComponentAsync<UiPresenter>(query, HasSpeaker("WelcomeGiftPopup"));
  co_await ClickButton(tester, query, "CollectButton", IsReward("WelcomeGiftPopup", "item_sc", 2400), 3s);
  tester.Log("Wait for the main screen with coins balance of 2500");
  co_await tester.GetComponentAsync<meta_ui::HomeHeaderBarPresenter>(query, [](auto& header) {
    return ItemHasImageAndValue(header, "item_sc", shell::GetFormattedNumber(2500), "SoftCurrencyInventoryItemWidget");
  });
  tester.Log("Wait for the table for 300 coins");
  co_await tester.GetComponentAsync<meta_ui::HomeScreenPresenter>(
      query, [](auto& home) { return ItemHasValue(home, shell::GetFormattedNumber(300), "TableItem1"); });
  tester.Log("Take a seat there when the speaker suggests it");
  co_await ClickButton(tester, query, "ContinueButton", HasSpeaker("TableUnlockOnboardingPopup"));
}

}  // namespace automation
