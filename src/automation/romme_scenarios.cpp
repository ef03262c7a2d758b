#include "automation/romme_scenarios.h"

#include "automation/hierarchy.h"
#include "automation/readers.h"
#include "automation/shared_steps.h"
#include "automation/views.h"
#include "backend/config/feature_flags_service.h"
#include "games/romme/screens/layoff_sequence.h"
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
    tester.Log("Wait for my turn, it should happen in less than 80 seconds");
    co_await tester.GetComponentAsync<romme::RommeLocalPlayerHandPileView>(
        query, [](auto& hand) { return hand.AmountCards() > 0; });
  }
  co_await LeaveTable(tester, query);
}

namespace {

// What a step of the lesson asks for.
enum class Act { TapCard, TapDiscardPile, Sort, LayDown, PutJokerBetweenSpades };

// The ids that these cards have in the lesson.
constexpr int Joker = 0;
constexpr int EightOfSpades = 16;
constexpr int TenOfSpades = 100;

Predicate<RommeCardView> IsCard(int id) {
  return [id](RommeCardView& card) { return card.GetId() == id; };
}

// A view that shows the player what he gets.
Predicate<UiPresenter> IsReward(std::string viewName, std::string icon, int amount) {
  return [=](UiPresenter& view) {
    return NameOf(view) == viewName &&
           ItemHasImageAndValue(view, icon, shell::GetFormattedNumber(amount), view.GetNode().GetName());
  };
}

// Whether the character that led the player through the lesson speaks here, too.
bool HasSpeaker(const UiPresenter& view) {
  return HasActiveChild(view.GetNode(), "Romme_Onboarding_Speaker") != nullptr;
}

// The button may come later than the view.
base::Task<> Continue(RunTimeTester& tester, Found<UiPresenter> view, std::string button, base::Duration delay = {},
                      std::string deed = "Click continue button") {
  tester.Log(deed);
  co_await ClickButton<UiPresenter>(tester, {}, button, [view](auto& other) { return &other == view.Get(); }, delay);
}

}  // namespace

struct RommeInteractiveTutorialLoop::Step {
  const char* Name;
  const char* Wait;
  Act Do;
  const char* Deed = nullptr;
  int Card = -1;
  std::optional<base::Duration> MaxWaitTime = 5s;
};

base::Task<> RommeInteractiveTutorialLoop::Run(RunTimeTester& tester) {
  tester.SetMockFeatureFlags(GetRommeFtueFlags(true));
  const auto budget = tester.Timeout(5min);
  co_await WaitLoadingToFinish(tester, query);
  co_await CompleteLogin(tester, query);
  co_await CompleteInteractiveTutorial(tester);
  co_await SeeTheResult(tester);
  co_await TakeRewards(tester);
  co_await AcceptNextTable(tester);
  co_await RommePlayCoreGame(tester, query);
}

base::Task<> RommeInteractiveTutorialLoop::CompleteInteractiveTutorial(RunTimeTester& tester) {
  static constexpr Step FirstTurn[] = {
      {"DrawCardFromDrawPile", "Wait for draw card from draw pile popup", Act::TapCard,
       "Trigger click on top card ??_55 of draw pile for drawing a card", 55},
      {"SortingSet", "Wait for sorting set popup", Act::Sort},
      {"MeldingSet1", "Wait for melding set 1 popup", Act::LayDown, "Trigger click hand meld button ♦6, ♥6, ♣6"},
      {"MeldingSet2", "Wait for melding set 2 popup", Act::LayDown, "Trigger click hand meld button ♥K,  ♠K, ♣K"},
      {"SortingSequence", "Wait for sorting sequence popup", Act::Sort},
      {"MeldingSequence1", "Wait for melding sequence 1 popup", Act::LayDown,
       "Trigger click hand meld button ♥10, ♥J, ♥D"},
      {"DiscardingSource1", "Wait for discard card source 1 popup", Act::TapCard, "Trigger click on card ♦8_12", 12},
      {"DiscardingTarget1", "Wait for discard card target 1 popup", Act::TapDiscardPile,
       "Trigger click on discard pile for discarding card ♦8_7"}};
  static constexpr Step LastTurn[] = {
      {"DrawCardFromDiscardPile", "Wait for draw card from discard pile popup", Act::TapDiscardPile,
       "Trigger click on discard pile for drawing card ♠10", -1, std::nullopt},
      {"JokerExchangeSource", "Wait for joker exchange source popup", Act::TapCard, "Trigger click on card ♣J_29", 29},
      {"JokerExchangeTarget", "Wait for joker exchange target", Act::TapCard, "Trigger click on card ☆Jo_0", Joker},
      {"ManualSorting", "Wait for manual sorting popup", Act::PutJokerBetweenSpades},
      {"MeldingSequence2", "Wait for meld sequence 2 popup", Act::LayDown,
       "Trigger click hand meld button ♠8 ☆Jo ♠10 ♠J"},
      {"DiscardingSource2", "Wait for discard card source 2 popup", Act::TapCard, "Trigger click on card ♣2", 43},
      {"DiscardingTarget2", "Wait for discard card target 2 popup", Act::TapDiscardPile,
       "Trigger click on discard pile for discarding card ♣2"}};
  tester.Log("Starting Interactive Tutorial");
  tester.Log("Wait for RommeCoreGameScreenPresenter");
  co_await WaitForView(tester, query, "CoreGameScreen", 5s);
  co_await Read(tester, "Welcome", "Wait for welcome popup and click next button");
  co_await Read(tester, "SetAndSequences", "Wait for set and sequences popup and click next button");
  // The texts may have been read before all cards were dealt.
  co_await WaitForTurn(tester, 0, 10s);
  for (const Step& step : FirstTurn) co_await Follow(tester, step);
  co_await WaitForTurn(tester, 1, 5s);
  co_await WaitForTurn(tester, 2, 20s);
  co_await WaitForTurn(tester, 0, 20s);
  for (const Step& step : LastTurn) co_await Follow(tester, step);
}

base::Task<> RommeInteractiveTutorialLoop::Read(RunTimeTester& tester, std::string step, std::string wait) {
  tester.Log(wait);
  co_await ClickInView(tester, query, "tutorial/" + step, "NextButton");
}

base::Task<> RommeInteractiveTutorialLoop::Follow(RunTimeTester& tester, Step step) {
  tester.Log(step.Wait);
  co_await WaitForView(tester, query, std::string{"tutorial/"} + step.Name, step.MaxWaitTime);
  if (step.Deed) tester.Log(step.Deed);
  switch (step.Do) {
    case Act::TapCard:
      co_return co_await TriggerPointerClickEvent<RommeCardView>(tester, query, IsCard(step.Card));
    case Act::TapDiscardPile:
      co_return co_await TriggerPointerClickEvent<RommePileView>(
          tester, query, [](auto& pile) { return pile.GetType() == romme::RommePileType::Discard; });
    case Act::Sort:
      co_return co_await Sort(tester);
    case Act::LayDown:
      co_return co_await TriggerPointerClickEvent<romme::CreateMeldButton>(
          tester, query, [](auto& button) { return IsNamed(button.GetNode(), "CreateMeldButtons1"); });
    case Act::PutJokerBetweenSpades:
      co_return co_await PutJokerBetweenSpades(tester);
  }
}

base::Task<> RommeInteractiveTutorialLoop::WaitForTurn(RunTimeTester& tester, int seat, base::Duration maxWaitTime) {
  const std::string player = seat == 0 ? "local player" : "player with panelIndex " + std::to_string(seat);
  tester.Log("Wait for " + player + " is active");
  co_await tester.GetComponentAsync<match::PlayerPanel>(
      query, [seat](auto& panel) { return IsPlayerActive(panel, seat); }, maxWaitTime);
}

base::Task<> RommeInteractiveTutorialLoop::Sort(RunTimeTester& tester) {
  if (!sortButton) {
    tester.Log("Wait for active sort button");
    sortButton = co_await tester.GetComponentAsync<romme::RommeSortButtonPresenter>(
        query, [](auto& presenter) { return FindButton(presenter, "Button")->IsInteractable(); });
  }
  tester.Log("Click sort button");
  co_await ClickButton(tester, FindButton(*sortButton, "Button"));
}

base::Task<> RommeInteractiveTutorialLoop::PutJokerBetweenSpades(RunTimeTester& tester) {
  tester.Log("Wait for calculating position between cards ♠8 and ♠10");
  const engine::Vec2 gap =
      co_await GetMidPos<RommeCardView, RommeCardView>(tester, query, IsCard(EightOfSpades), IsCard(TenOfSpades));
  tester.Log("Drag card ☆Jo_0 to target position");
  co_await TriggerDragEvent<RommeCardView>(tester, query, IsCard(Joker), gap);
}

base::Task<> RommeInteractiveTutorialLoop::SeeTheResult(RunTimeTester& tester) {
  tester.Log("Wait for going out banner");
  co_await WaitForView(tester, query, "GoingOutPopup", 5s);
  tester.Log("Wait for lay off sequence");
  co_await tester.GetComponentAsync<romme::LayoffSequencePresenter>(query, {}, 5s);
  tester.Log("Wait for result screen");
  const auto result = co_await WaitForView(tester, query, "SingleRoundResultPopup");
  co_await Continue(tester, result, "ContinueButton");
  tester.Log("Wait for result screen is gone");
  co_await WaitUntilViewIsGone(tester, query, "SingleRoundResultPopup");
}

base::Task<> RommeInteractiveTutorialLoop::TakeRewards(RunTimeTester& tester) {
  tester.Log("Wait for xp screen and level up screen animations");
  co_await tester.DelayAsync(10s);
  tester.Log("Wait for level up screen and check 100 coins reward");
  const auto levelUp = co_await tester.GetComponentAsync<UiPresenter>(query, IsReward("LevelUpScreen", "item_sc", 100));
  co_await Continue(tester, levelUp, "CloseButton", 3s);
  tester.Log("See winner screen with 100 coins added to your coins and 10 xp as your reward.");
  const auto end = co_await tester.GetComponentAsync<UiPresenter>(query, IsReward("MatchEndPopup", "item_xp", 10));
  co_await Continue(tester, end, "ContinueFullScreenButton", 5s);
  tester.Log("See the reward screen with 2400 coins, and who has taught you wishing you fun with them");
  const auto isGift = [isAmount = IsReward("WelcomeGiftPopup", "item_sc", 2400)](auto& view) {
    return isAmount(view) && HasSpeaker(view);
  };
  const auto gift = co_await tester.GetComponentAsync<UiPresenter>(query, isGift);
  co_await Continue(tester, gift, "CollectButton", 3s);
}

base::Task<> RommeInteractiveTutorialLoop::AcceptNextTable(RunTimeTester& tester) {
  tester.Log("Wait for the main screen with coins balance of 2500");
  const auto hasChips = [](auto& header) {
    return ItemHasImageAndValue(header, "item_sc", shell::GetFormattedNumber(2500), "SoftCurrency");
  };
  co_await tester.GetComponentAsync<meta_ui::HomeHeaderBarPresenter>(query, hasChips, 20s);
  tester.Log("Wait for the main screen with the highlighted option to play romme for 300 coins");
  const auto hasTable = [](auto& home) { return ItemHasValue(home, "300", "Romme_Home_TableTile_Tier1"); };
  co_await tester.GetComponentAsync<meta_ui::HomeScreenPresenter>(query, hasTable, 20s);
  tester.Log("See who has taught you suggest the next game");
  const auto isPrompt = [](auto& view) { return NameOf(view) == "TableUnlockOnboardingPopup" && HasSpeaker(view); };
  const auto prompt = co_await tester.GetComponentAsync<UiPresenter>(query, isPrompt);
  co_await Continue(tester, prompt, "ContinueButton", {}, "Click start game button");
}

}  // namespace automation
