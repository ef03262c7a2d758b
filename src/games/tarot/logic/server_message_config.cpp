#include "games/tarot/logic/server_message_config.h"

namespace tarot {

template <class Value, class Commands>
void TarotServerMessageConfig::Bind(match::MessageMapper& mapper, const char* key, Commands& commands) {
  mapper.BindMessageKey<Value>(key, [&commands](const Value& value, bool) { commands.Execute(value); });
}

template <class Value>
void TarotServerMessageConfig::BindPlay(match::MessageMapper& mapper, const char* key) {
  mapper.BindMessageKey<Value>(key, [this](const Value& value, bool) { roundCommands->ExecutePlay(value); });
}

void TarotServerMessageConfig::BindMessageKeys(match::MessageMapper& mapper) {
  using Key = TarotGameServerMessageKey;
  Bind<GameSetupMessageValue>(mapper, Key::GameSetup, *roundCommands);
  Bind<RoundSetupMessageValue>(mapper, Key::RoundSetup, *roundCommands);
  Bind<BiddingTurnStartedMessageValue>(mapper, Key::BiddingTurnStarted, *biddingCommands);
  Bind<BiddingTurnContractSelectedMessageValue>(mapper, Key::BiddingTurnContractSelected, *biddingCommands);
  Bind<CallKingTurnStartedMessageValue>(mapper, Key::CallKingTurnStarted, *biddingCommands);
  Bind<CallKingTurnCardSelectedMessageValue>(mapper, Key::CallKingTurnCardSelected, *biddingCommands);
  BindPlay<DogTurnStartedMessageValue>(mapper, Key::DogTurnStarted);
  BindPlay<DogTurnCardsDiscardedMessageValue>(mapper, Key::DogTurnCardsDiscarded);
  BindPlay<TrickTurnStartedMessageValue>(mapper, Key::TrickTurnStarted);
  BindPlay<TrickTurnCardPlayedMessageValue>(mapper, Key::TrickTurnCardPlayed);
  BindPlay<TrickTurnFinishedMessageValue>(mapper, Key::TrickTurnFinished);
  Bind<RoundResultMessageValue>(mapper, Key::RoundResult, *roundCommands);
}

}  // namespace tarot
