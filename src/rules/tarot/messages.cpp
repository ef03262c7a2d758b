#include "rules/tarot/messages.h"

namespace tarot {

const base::TypeRegistry& TarotSerializationBinder::GetSerializationBinder() {
  static const base::TypeRegistry types =
      base::TypeRegistry{}
          .Add<rules::IGameServerMessageValue, GameSetupMessageValue, RoundSetupMessageValue,
               BiddingTurnStartedMessageValue, BiddingTurnContractSelectedMessageValue, CallKingTurnStartedMessageValue,
               CallKingTurnCardSelectedMessageValue, DogTurnStartedMessageValue, DogTurnCardsDiscardedMessageValue,
               TrickTurnStartedMessageValue, TrickTurnCardPlayedMessageValue, TrickTurnFinishedMessageValue,
               RoundResultMessageValue>()
          .Add<rules::IClientMessageValue, BiddingTurnPlayerSelectionMessageValue,
               CallKingTurnPlayerSelectionMessageValue, DogTurnDiscardCardsMessageValue,
               TrickTurnPlayCardMessageValue>();
  return types;
}

const base::JsonProfile& TarotJson() {
  static const base::JsonProfile profile{.writeDefaults = false,
                                         .types = &TarotSerializationBinder::GetSerializationBinder()};
  return profile;
}

}  // namespace tarot
