#include "games/romme/logic/client_messages.h"

namespace romme {
namespace {

template <class Message>
std::shared_ptr<Message> DecidedOn(std::string pilesHashCode) {
  auto message = std::make_shared<Message>();
  message->PilesHashCode = std::move(pilesHashCode);
  return message;
}

}  // namespace

using Value = RommeClientMessageHelper::Value;

Value RommeClientMessageHelper::DrawCard(std::string pilesHashCode, DrawCardAction action) {
  auto message = DecidedOn<DrawCardMessageValue>(std::move(pilesHashCode));
  message->DrawCardAction = std::move(action);
  return message;
}

Value RommeClientMessageHelper::DiscardCard(std::string pilesHashCode, const RommeCardVo& card,
                                            const RommePileVo& target, int meldsInHand) {
  auto message = DecidedOn<DiscardCardMessageValue>(std::move(pilesHashCode));
  message->DiscardCardAction = {.Card = card, .Target = target, .PositionIndex = 0, .ReplacedJokerCardId = 0};
  message->MeldsInHand = meldsInHand;
  return message;
}

Value RommeClientMessageHelper::CreateMeld(std::string pilesHashCode, int meldIndex, RommeCards cards) {
  auto message = DecidedOn<CreateMeldMessageValue>(std::move(pilesHashCode));
  message->CreateMeldAction = {meldIndex, std::move(cards)};
  return message;
}

Value RommeClientMessageHelper::ExtendMeld(std::string pilesHashCode, const MoveCardAction& action) {
  auto message = DecidedOn<ExtendMeldMessageValue>(std::move(pilesHashCode));
  message->ExtendMeldAction = action;
  return message;
}

}  // namespace romme
