#include "games/romme/logic/round_commands.h"

#include <algorithm>
#include <array>

#include "games/romme/model/going_out_banner_data.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "match/gameplay/table_setup.h"

namespace romme {
namespace {

constexpr std::array DealCardsAmountPerTranche{3, 3, 3, 4};

bool HoldsCards(const RommeRoundResult& result, int seat) {
  return std::any_of(result.PlayerCardsData.begin(), result.PlayerCardsData.end(), [seat](const PlayerCardsData& hand) {
    return hand.PlayerIndex == seat && !hand.PlayerCards.empty();
  });
}

}  // namespace

void RommeRoundCommands::Execute(const GameSetupMessageValue& setup) {
  match::SetUpTable(*clientModel, matchModel->Match, setup);
  clientModel->InitRoundResults();
  cardViewFactory->SetAllCardsInteractable(true);
  interactiveTutorial->Reset();
  messageBus->Publish(Messages::PreventRevokePermanently{{}, setup.IsInteractiveTutorial});
  if (setup.IsInteractiveTutorial) interactiveTutorial->Activate();
  if (clientModel->IsRejoining()) autoChatService->Reset();

  std::vector<match::PlayerInfoData> players = match::GetPlayers(*clientModel, *matchModel, setup.NumberOfPlayers);
  if (playerProfileService->IsMyFirstGame()) ShowFacesOfFirstGame(players);
  messageBus->Publish(match::CoreGameMessages::GameSetupReceived{
      {}, std::move(players), clientModel->CurrentRoundIndex, clientModel->NumberOfRounds});
}

void RommeRoundCommands::ShowFacesOfFirstGame(std::vector<match::PlayerInfoData>& players) {
  using shared::AvatarGenderEnum;
  for (match::PlayerInfoData& player : players) {
    if (player.IsLocalPlayer) continue;
    const auto gender = player.PlayerIndex % 2 == 0 ? AvatarGenderEnum::Female : AvatarGenderEnum::Male;
    player.PublicProfile = playerProfileService->CreateFtuePlayerBotPublicProfile(player.PlayerId, gender);
    const auto known = matchModel->PublicProfiles.find(player.PlayerId);
    if (known != matchModel->PublicProfiles.end()) known->second = player.PublicProfile;
  }
}

void RommeRoundCommands::Execute(const RoundSetupMessageValue& setup) {
  // A player who comes back sees old rounds end, but their banners must not cover the new one.
  goingOut.Stop();
  uiSystem->Close(uiCatalog->GoingOutPopup, interfaces::UiCanvasList::Popups);
  clientModel->CurrentRoundIndex = setup.CurrentRoundIndex;
  messageBus->Publish(Messages::ResetRound{{}, RommePileType::Draw});
  clientModel->SetClientState(ClientState::Deal);
  messageBus->Publish(Messages::RoundStarted{{}, clientModel->NumberOfRounds, clientModel->CurrentRoundIndex});
  messageBus->Publish(
      Messages::DealCards{{}, GetDeal(setup), clientModel->IsRejoining(), !interactiveTutorial->IsActive()});
}

std::vector<DealCardInfoVo> RommeRoundCommands::GetDeal(const RoundSetupMessageValue& setup) const {
  std::vector<DealCardInfoVo> deal;
  const int seats = std::min(clientModel->NumberOfPlayers, static_cast<int>(setup.PlayerCardsData.size()));
  std::vector<std::size_t> dealt(setup.PlayerCardsData.size());
  for (const int amount : DealCardsAmountPerTranche) {
    for (int place = 0; place < seats; ++place) {
      const int seat = (setup.CurrentRoundIndex + place) % seats;
      const RommeCards& cards = setup.PlayerCardsData[static_cast<std::size_t>(seat)].PlayerCards;
      std::size_t& next = dealt[static_cast<std::size_t>(seat)];
      const RommePileVo hand{RommePileType::PlayerHand, clientModel->ConvertToLocalPlayerBasedIndex(seat)};
      for (int card = 0; card < amount && next < cards.size(); ++card) deal.push_back({cards[next++], hand});
    }
  }
  if (setup.DiscardCard) deal.push_back({*setup.DiscardCard, {RommePileType::Discard, 0}});
  std::for_each(setup.DrawPile.rbegin(), setup.DrawPile.rend(),
                [&deal](const RommeCardVo& card) { deal.push_back({card, {RommePileType::Draw, 0}}); });
  return deal;
}

void RommeRoundCommands::Execute(const TurnStartedMessageValue& turn) {
  if (!IsSeat(turn.ActivePlayerIndex)) return;
  if (clientModel->GetClientState() == ClientState::Deal) messageBus->Publish(Messages::FinishDealingInstantly{});
  PreExecuteCleanup(turn.ActivePlayerIndex, {});
  clientModel->CurrentDrawCardActions = turn.DrawCardActions;
  const bool isLocal = IsLocalPlayer(turn.ActivePlayerIndex);
  if (isLocal) {
    clientModel->SetClientState(ClientState::Draw);
  } else if (!clientModel->IsRejoining()) {
    packGranting = base::CallAfter(*this, PackGrantingDelay, [this] { stickerPackReveal->TryShow(); });
  }
  cardHints->SetValidInteractionSources(turn.DrawCardActions);
  messageBus->Publish(Messages::TurnStarted{
      {}, turn.ActivePlayerIndex, turn.TimeStampNow, turn.TimeStampTimeOut, turn.DrawCardActions});
  messageBus->Publish(match::CoreGameMessages::ActivePlayerChanged{
      {}, turn.ActivePlayerIndex, isLocal, turn.TimeStampNow, turn.TimeStampTimeOut});
}

void RommeRoundCommands::Execute(const DrawPileReshuffledMessageValue& reshuffle) {
  for (const MoveCardAction& action : reshuffle.ReshuffledCardActions) {
    if (!action.Card || !action.Target) continue;
    messageBus->Publish(Messages::SetCardValues{{}, *action.Card});
    messageBus->Publish(Messages::MoveCard{{}, *action.Card, *action.Target});
  }
  PlaySfx(audioCatalog->Shuffle);
}

void RommeRoundCommands::Execute(const RoundResultMessageValue& result) {
  messageBus->Publish(match::CoreGameMessages::RoundEnded{});
  // Ends a drag, since the hands are laid open next.
  messageBus->Publish(Messages::AbortCardInteraction{});
  clientModel->IsGameOver = result.IsGameOver;
  clientModel->RoundResults = result.RoundResults;
  clientModel->SetClientState(ClientState::RoundResult);
  goingOut = base::CallAfter(*this, ShowPopupDelay, [this] { OpenGoingOutBanner(); });
}

void RommeRoundCommands::OpenGoingOutBanner() {
  GoingOutBannerUiData data;
  data.IsLocalPlayerRoundWinner = clientModel->IsLocalPlayerRoundWinner();
  const RommeRoundResult* result = clientModel->FindCurrentRoundResult();
  if (result && IsSeat(result->RoundWinnerPlayerIndex)) {
    data.RoundWinnerName = profiles.Get(*matchModel, result->RoundWinnerPlayerIndex).PlayerName;
    data.IsPlayedOut = HoldsCards(*result, result->RoundWinnerPlayerIndex);
  }
  uiSystem->Open(uiCatalog->GoingOutPopup, interfaces::UiCanvasList::Popups, std::move(data));
}

}  // namespace romme
