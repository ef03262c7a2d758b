#include "games/common/main_state.h"

#include <algorithm>

#include "base/clock.h"
#include "base/log.h"
#include "engine/device.h"
#include "interfaces/shop.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/item_list.h"
#include "shell/screens/popups.h"
#include "shell/texts/text_format.h"

namespace games {

using interfaces::UiCanvasList;
using statechart::FsmArgs;
using statechart::IFsmEditor;

namespace {

constexpr float MusicBlend = 2;
// A popup that closes may open the next one, or lead to a table.
constexpr double PauseBeforeCelebration = 0.2;

}  // namespace

void MainState::SetupStateChart(const statechart::FsmCreateArgs& args) {
  startCoreGameEvent = &args.Domain.CreateEvent();
  switchToMetaGameEvent = &args.Domain.CreateEvent();
  rejoinRunningGameEvent = &args.Domain.CreateEvent("rejoinRunningGameEvent");
  leaveRunningGameEvent = &args.Domain.CreateEvent("leaveRunningGameEvent");

  IFsmEditor& editor = args.Editor;
  auto& loadingMain = editor.State("loadingMain");
  auto& runningGameChoice = editor.Choice("runningGameChoice");
  auto& askToRejoin = editor.State("askTorRejoinRunningGame");
  auto& leaveRunningGame = editor.State("leaveRunningGame");
  auto& firstSteps = editor.State("onboarding");
  auto& metaGame = editor.State("metaGame");
  auto& loadCoreGame = editor.State("loadCoreGame");
  auto& coreGame = editor.State("coreGame");
  auto& unloadCoreGame = editor.State("unloadCoreGame");
  auto& reloadCoreGame = editor.State("reloadCoreGame");

  editor.Initial().Transition().Target(loadingMain);
  loadingMain.Do([this] { return LoadUserData(); })
      .Do([this] { return LoadCommonUi(); })
      .Do([this] { return LoadDefaultCards(); })
      .Exit([this] { crmService->SetSessionStartStatistics(playerProfileService->MyPublicProfile()->Statistics); });
  loadingMain.Transition().Effect([this] { StartupComplete(); }).Target(runningGameChoice);

  const auto hasRunningTicket = [this] { return ticketService->RunningTicket() != nullptr; };
  runningGameChoice.Transition().Condition(hasRunningTicket).Target(askToRejoin);
  runningGameChoice.Transition().Target(firstSteps);
  askToRejoin.Entry([this] { AskToRejoinRunningGame(); });
  askToRejoin.Event(*rejoinRunningGameEvent)
      .Effect([this] { matchMakingInitValues = {std::nullopt, *ticketService->RunningTicket()}; })
      .Target(loadCoreGame);
  askToRejoin.Event(*leaveRunningGameEvent).Target(leaveRunningGame);
  leaveRunningGame.Do([this] { return LeaveRunningGame(); }).Transition().Target(metaGame);

  const auto start = [this](const FsmArgs& startArgs) { StartMatch(startArgs); };
  if (onboarding) onboarding->SetupStateChart(firstSteps.SubFsm());
  firstSteps.Event(*startCoreGameEvent).Effect(start).Target(loadCoreGame);
  firstSteps.Transition().Target(metaGame);

  AddLobbyStates(metaGame.Nest());
  metaGame.Exit([this] {
    StopMetaGameListeners();
    crmService->LeaveHomeScreen();
  });
  metaGame.Event(*startCoreGameEvent).Effect(start).Target(loadCoreGame);

  loadCoreGame.Entry([this] { audioService->PlayMusic(audioCatalog->InGameMusic, MusicBlend); })
      .Entry([this] {
        StopSounds();
        engine::KeepScreenOn(true);
      })
      .Do([this] { return matchScene->Load(matchMakingInitValues); })
      .Transition()
      .Target(coreGame);
  coreGame.Event(*switchToMetaGameEvent)
      .Effect([this](const FsmArgs& switchArgs) {
        switchToMetaGameEventData = switchArgs.Data<interfaces::SwitchToMetaGameEventData>();
      })
      .Target(unloadCoreGame);
  coreGame.Event(*startCoreGameEvent).Effect(start).Target(reloadCoreGame);
  unloadCoreGame.Do([this] { return matchScene->Unload(); })
      .Exit([this] {
        StopSounds();
        engine::KeepScreenOn(false);
      })
      .Transition()
      .Target(metaGame);
  reloadCoreGame.Do([this] { return matchScene->Unload(); }).Transition().Target(loadCoreGame);
}

// The lobby opens, then the player is told one thing after the other.
void MainState::AddLobbyStates(IFsmEditor& editor) {
  using Activity = std::shared_ptr<statechart::IFsmDoActivity>;
  auto& loadMetaGame = editor.State("loadMetaGame");
  auto& missedMatch = editor.State("checkMissedMatch");
  auto& levelUps = editor.State("checkPendingLevelUps");
  auto& promotions = editor.State("checkPendingPromotions");
  auto& purchases = editor.State("checkPendingPurchases");
  auto& vipRankUps = editor.State("checkPendingVipRankUps");
  auto& tournamentResults = editor.State("checkPendingTournamentResults");
  auto& crmTriggers = editor.State("checkPendingCrmTriggers");
  auto& done = editor.State("metaGameSetupDone");

  editor.Initial().Transition().Target(loadMetaGame);
  loadMetaGame.Entry([this] { audioService->PlayMusic(audioCatalog->HomeScreenMusic, MusicBlend); })
      .Do([this] { return LoadMetaGameUi(); })
      .Transition()
      .Target(missedMatch);
  const auto complete = [](const Activity& activity) { return [activity] { activity->Complete(); }; };
  missedMatch.Do([this, complete](const Activity& activity) { TellOfMissedMatches(complete(activity)); })
      .Transition()
      .Target(levelUps);
  levelUps.Do([this, complete](const Activity& activity) { ShowPendingLevelUps(complete(activity)); })
      .Transition()
      .Target(promotions);
  promotions
      .Do([this, complete](const Activity& activity) { leaguesService->CheckPendingPromotions(complete(activity)); })
      .Transition()
      .Target(purchases);
  purchases.Do([this, complete](const Activity& activity) { offersService->CheckPendingPurchases(complete(activity)); })
      .Transition()
      .Target(vipRankUps);
  vipRankUps
      .Do([this, complete](const Activity& activity) {
        playerProfileService->CheckPendingVipRankUps(complete(activity), false, UiCanvasList::ForegroundScreens);
      })
      .Transition()
      .Target(tournamentResults);
  tournamentResults.Do([this] { return tournamentsService->CheckPendingTournamentRewards(); })
      .Transition()
      .Target(crmTriggers);
  crmTriggers.Do([this] { return crmService->TriggerEnterHomeScreen(); }).Transition().Target(done);
  done.Entry([this] {
    StartMetaGameListeners();
    base::LogInfo("MetaGame setup done");
  });
}

base::Task<> MainState::LoadUserData() {
  const base::Clock& clock = base::MainLoop::Current().GetClock();
  const base::Duration began = clock.SinceStart();
  base::LogInfo("LoadUserData: Start");
  co_await base::WhenAll(
      *this, {leaguesService->StartService(), inboxService->StartService(), tournamentsService->StartService(),
              trophyCollectionService->StartService(), stickerCollectionService->StartService(),
              missionsService->StartService(), ticketService->CheckAndResolveOpenTickets()});
  base::LogInfo("LoadUserDataActivity: Done in: {:.3f}s", base::ToSeconds(clock.SinceStart() - began));
}

base::Routine MainState::LoadCommonUi() {
  co_await uiSystem->OpenAsync(uiCatalog->FlyingRewardsScreen, UiCanvasList::Rewards);
  co_await uiSystem->OpenAsync(uiCatalog->BlimpScreen, UiCanvasList::Blimps);
}

base::Task<> MainState::LoadDefaultCards() {
  if (defaultDeck.empty()) co_return;
  const std::string own = cardSpritesService->CurrentFrontId();
  co_await cardSpritesService->LoadCardDeck(own.empty() ? defaultDeck : own, cardSpritesService->CurrentBackId(),
                                            cardSpritesService->CurrentDeckColorType());
}

void MainState::StartupComplete() {
  appService->MeasureBootTime();
  tracker->LoadingStep("EnterGame");
}

void MainState::AskToRejoinRunningGame() {
  shell::ConfirmPopupUiData question;
  question.HeaderText = l10n->GetText("RejoinGamePopup.Header");
  question.MessageText = costOfLeaving->Describe("RejoinGamePopup.Copy", *ticketService->RunningTicket());
  question.ConfirmAction = [this] { rejoinRunningGameEvent->Trigger(); };
  question.CancelAction = [this] { leaveRunningGameEvent->Trigger(); };
  question.CloseOnBackButton = true;
  question.IsNoFinal = true;
  uiSystem->Open(uiCatalog->ConfirmPopup, UiCanvasList::ForegroundPopups, std::move(question));
}

// The player gets to the lobby whatever the service answers. If the match has ended while he was thinking, he reads
// there what it has brought.
base::Task<> MainState::LeaveRunningGame() {
  co_await ticketService->CheckAndResolveOpenTickets();
  if (const auto* ticket = ticketService->RunningTicket()) {
    co_await ticketService->ResolveTicket(ticket->Id, true, shared::FinishedFromValue::CancelRejoin);
  }
}

base::Routine MainState::LoadMetaGameUi() {
  uiSystem->CloseAllExceptLayers({&UiCanvasList::LoadingScreen, &UiCanvasList::Transitions});
  co_await uiSystem->OpenAsync(uiCatalog->BlimpScreen, UiCanvasList::Blimps);
  co_await uiSystem->OpenAsync(uiCatalog->FlyingRewardsScreen, UiCanvasList::Rewards);
  const bool wasTournament =
      switchToMetaGameEventData && switchToMetaGameEventData->Screen == "TableSelection_ListTournament";
  // The login may have turned tournaments off since the game began.
  if (wasTournament && featureFlagsService->IsOn(backend::BaseFeatureFlags::TournamentsEnabled)) {
    co_await uiSystem->OpenAsync(uiCatalog->TournamentScreen, UiCanvasList::Screens,
                                 interfaces::TournamentScreenUiData{{}, true, "formGame"});
  } else {
    co_await uiSystem->OpenAsync(uiCatalog->HomeScreen, UiCanvasList::Screens);
  }
  switchToMetaGameEventData.reset();
  // The screen may have been darkened several times on the way.
  fadeTransitionService->Reset();
  uiSystem->CloseAllByLayer(UiCanvasList::LoadingScreen);
}

// Usually there is none, or one.
void MainState::TellOfMissedMatches(std::function<void()> onComplete) {
  const auto match = ticketService->TakeMissedMatch();
  if (!match) return onComplete();
  shell::AlertPopupUiData news = DescribeMissedMatch(*match);
  news.OkAction = [this, onComplete = std::move(onComplete)] { TellOfMissedMatches(onComplete); };
  uiSystem->Open(uiCatalog->AlertPopup, UiCanvasList::ForegroundPopups, std::move(news));
}

shell::AlertPopupUiData MainState::DescribeMissedMatch(const interfaces::MissedMatch& match) const {
  using Outcome = shared::TicketResolveType;
  const shared::Ticket& ticket = match.Ticket;
  const auto news = [this](const char* header, std::string message) {
    return shell::AlertPopupUiData{.HeaderText = l10n->GetText(header), .MessageText = std::move(message)};
  };
  if (match.Outcome == Outcome::Closed)
    return news("MissedMatchPopup.HeaderTooLate", costOfLeaving->Describe("MissedMatchPopup.CopyTooLate", ticket));
  if (match.Outcome == Outcome::ChargeBack) {
    const char* copy = ticket.TicketPrice.empty() ? "MissedMatchPopup.CopyWithoutStake" : "MissedMatchPopup.Copy";
    return news("MissedMatchPopup.Header", l10n->GetText(copy));
  }
  return news("MissedMatchPopup.HeaderOver", DescribeResult(match));
}

std::string MainState::DescribeResult(const interfaces::MissedMatch& match) const {
  const int chips = shared::ItemListExtensions::GetAmount(match.Rewards, shared::ItemConstants::SC);
  const int stake = shared::ItemListExtensions::GetAmount(match.Ticket.TicketPrice, shared::ItemConstants::SC);
  if (chips > 0) {
    const char* copy = stake > 0 ? "MissedMatchPopup.CopyOver" : "MissedMatchPopup.CopyOverWithoutStake";
    return l10n->GetText(copy, {shell::GetFormattedNumber(chips), shell::GetFormattedNumber(stake)}, chips);
  }
  const std::string tournamentId = shared::TicketDataHelper::GetTicketDataString(
      match.Ticket.TicketData.Data, shared::TicketDataConstants::TournamentIdKey, "");
  if (tournamentId.empty()) return costOfLeaving->Describe("MissedMatchPopup.CopyOverWithoutChips", match.Ticket);
  // A tournament that is already over may have ended before this match did.
  const auto running = tournamentsService->GetRunningTournaments();
  const bool counts = std::ranges::any_of(running, [&](const auto& one) { return one->TournamentId == tournamentId; });
  return l10n->GetText(counts ? "MissedMatchPopup.CopyOverInTournament" : "MissedMatchPopup.CopyOverAfterTournament");
}

void MainState::ShowPendingLevelUps(std::function<void()> onComplete) {
  playerProfileService->CheckPendingLevelUps(std::move(onComplete), false, UiCanvasList::ForegroundScreens);
}

// Not while another popup is open: the player may be reading it, and the celebration could open behind it.
void MainState::CelebrateNewLevels() {
  celebration.Stop();
  celebration = base::CallAfter(*this, PauseBeforeCelebration, [this] {
    const bool isBusy =
        uiSystem->IsAnyOpen({&UiCanvasList::Popups, &UiCanvasList::ForegroundScreens, &UiCanvasList::ForegroundPopups});
    if (!isBusy) ShowPendingLevelUps(nullptr);
  });
}

// What the player achieves is celebrated immediately in the lobby; during a match it waits.
void MainState::StartMetaGameListeners() {
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPrivateProfileUpdated>(
      *this, [this](const auto&) { CelebrateNewLevels(); });
  uiSystem->UiClosed.Subscribe(*this, [this](const auto&, const auto&) { CelebrateNewLevels(); });
  messageBus->Subscribe<interfaces::LeaguesMessages::LeagueInfoUpdated>(
      *this, [this](const auto&) { leaguesService->CheckPendingPromotions(nullptr); });
  messageBus->Subscribe<interfaces::TournamentMessages::TournamentUpdated>(
      *this, [this](const auto&) { tournamentsService->CheckPendingTournamentRewards().Forget(); });
  messageBus->Subscribe<interfaces::ShopMessages::UnbookedPurchaseFound>(
      *this, [this](const auto&) { offersService->CheckPendingPurchases(nullptr); });
  // New levels or purchases may have come since the lobby checked for them.
  CelebrateNewLevels();
  offersService->CheckPendingPurchases(nullptr);
}

void MainState::StopMetaGameListeners() {
  celebration.Stop();
  uiSystem->UiClosed.Unsubscribe(*this);
  messageBus->UnsubscribeAll(*this);
}

void MainState::StartMatch(const FsmArgs& args) {
  matchMakingInitValues = {args.Data<shared::TicketData>(), std::nullopt};
}

}  // namespace games
