#include "games/tarot/logic/server_message_config.h"

namespace tarot {

template <class Value, class Commands>
void TarotServerMessageConfig::Bind(match::MessageMapper& mapper, const char* key, Commands& commands) {
  mapper.BindMessageKey<Value>(key, [&commands](const Value& value, bool) { commands.Execute(value); });
}

void TarotServerMessageConfig::BindMessageKeys(match::MessageMapper& mapper) {
  using Key = TarotGameServerMessageKey;
  Bind<GameSetupMessageValue>(mapper, Key::GameSetup, *roundCommands);
  Bind<RoundSetupMessageValue>(mapper, Key::RoundSetup, *roundCommands);
  Bind<BiddingTurnStartedMessageValue>(mapper, Key::BiddingTurnStarted, *biddingCommands);
  Bind<BiddingTurnContractSelectedMessageValue>(mapper, Key::BiddingTurnContractSelected, *biddingCommands);
  Bind<CallKingTurnStartedMessageValue>(mapper, Key::CallKingTurnStarted, *biddingCommands);
  Bind<CallKingTurnCardSelectedMessageValue>(mapper, Key::CallKingTurnCardSelected, *biddingCommands);
  Bind<DogTurnStartedMessageValue>(mapper, Key::DogTurnStarted, *playCommands);
  Bind<DogTurnCardsDiscardedMessageValue>(mapper, Key::DogTurnCardsDiscarded, *playCommands);
  Bind<TrickTurnStartedMessageValue>(mapper, Key::TrickTurnStarted, *playCommands);
  Bind<TrickTurnCardPlayedMessageValue>(mapper, Key::TrickTurnCardPlayed, *playCommands);
  Bind<TrickTurnFinishedMessageValue>(mapper, Key::TrickTurnFinished, *playCommands);
  Bind<RoundResultMessageValue>(mapper, Key::RoundResult, *playCommands);
}

}  // namespace tarot
