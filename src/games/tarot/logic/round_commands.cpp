#include "games/tarot/logic/round_commands.h"

#include <algorithm>

#include "interfaces/blimp_messages.h"
#include "match/gameplay/table_setup.h"

namespace tarot {

void TarotRoundCommands::Execute(const GameSetupMessageValue& setup) {
  match::SetUpTable(*clientModel, matchModel->Match, setup);
  const int seats = shared::TicketDataHelper::GetTicketDataInt(
      matchModel->Ticket.TicketData.Data, shared::TicketDataConstants::NumberOfPlayersKey, setup.NumberOfPlayers);
  messageBus->Publish(match::CoreGameMessages::GameSetupReceived{{},
                                                                 match::GetPlayers(*clientModel, *matchModel, seats),
                                                                 clientModel->CurrentRoundIndex,
                                                                 clientModel->NumberOfRounds});
}

void TarotRoundCommands::Execute(const RoundSetupMessageValue& setup) {
  clientModel->CurrentRoundIndex = setup.CurrentRoundIndex;
  if (std::exchange(dealtRound, setup.CurrentRoundIndex) == setup.CurrentRoundIndex && !clientModel->IsRejoining())
    messageBus->Publish(interfaces::BlimpMessages::Show{{}, l10n->GetText("CoreGame.NewDeal")});
  StartRound(setup);
  // During the deal it is nobody's turn.
  EndTurn();
  messageBus->Publish(Messages::DealCards{{}, GetDealCardInfoList(setup), clientModel->IsRejoining()});
}

void TarotRoundCommands::StartRound(const RoundSetupMessageValue& setup) {
  TarotCards hand;
  for (const PlayerCardsData& cards : setup.PlayerCardsData)
    if (clientModel->IsLocalPlayer(cards.PlayerIndex)) hand = cards.PlayerCards;
  clientModel->Round = {clientModel->LocalPlayerIndex, std::move(hand), setup.DogCards};
}

std::vector<DealCardInfoVo> TarotRoundCommands::GetDealCardInfoList(const RoundSetupMessageValue& setup) const {
  constexpr std::size_t PacketSize = 3;
  const auto& hands = setup.PlayerCardsData;
  const int seats = std::min(clientModel->NumberOfPlayers, static_cast<int>(hands.size()));
  std::size_t longestHand = 0;
  for (const PlayerCardsData& hand : hands) longestHand = std::max(longestHand, hand.PlayerCards.size());

  std::vector<DealCardInfoVo> deal;
  for (std::size_t first = 0; first == 0 || first < longestHand; first += PacketSize) {
    for (int place = 0; place < seats; ++place) {
      const int seat = (std::max(setup.CurrentRoundIndex, 0) + place) % seats;
      const TarotCards& cards = hands[static_cast<std::size_t>(seat)].PlayerCards;
      const TarotPileVo hand{TarotPileType::PlayerHand, clientModel->ConvertToLocalPlayerBasedIndex(seat)};
      const std::size_t end = std::min(first + PacketSize, cards.size());
      for (std::size_t card = first; card < end; ++card) deal.push_back({cards[card], hand});
    }
    if (first > 0) continue;
    for (const TarotCardVo& card : setup.DogCards) deal.push_back({card, {TarotPileType::Dog, 0}});
  }
  return deal;
}

}  // namespace tarot
