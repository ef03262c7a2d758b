#include "games/romme/logic/server_message_config.h"

namespace romme {

template <class Value, class Commands>
void RommeServerMessageConfig::Bind(match::MessageMapper& mapper, const char* key, Commands& commands) {
  mapper.BindMessageKey<Value>(key, [this, &commands](const Value& value, bool) {
    if (tutorial->IsActive() && tutorialCommands->IsAutoMoveForPlayer(value)) tutorial->GiveUp();
    if (!tutorial->IsActive()) return commands.Execute(value);
    Value taught = value;
    tutorialCommands->Before(taught);
    commands.Execute(taught);
    tutorialCommands->After(taught);
  });
}

void RommeServerMessageConfig::BindMessageKeys(match::MessageMapper& mapper) {
  using Key = RommeGameServerMessageKey;
  Bind<GameSetupMessageValue>(mapper, Key::GameSetup, *roundCommands);
  Bind<RoundSetupMessageValue>(mapper, Key::RoundSetup, *roundCommands);
  Bind<TurnStartedMessageValue>(mapper, Key::TurnStarted, *roundCommands);
  Bind<CardDrawnMessageValue>(mapper, Key::CardDrawn, *moveCommands);
  Bind<CardDiscardedMessageValue>(mapper, Key::CardDiscarded, *moveCommands);
  Bind<MeldCreatedMessageValue>(mapper, Key::MeldCreated, *moveCommands);
  Bind<MeldExtendedMessageValue>(mapper, Key::MeldExtended, *moveCommands);
  Bind<RoundResultMessageValue>(mapper, Key::RoundResult, *roundCommands);
  Bind<BoardRevokedMessageValue>(mapper, Key::BoardRevoked, *moveCommands);
  Bind<DrawPileReshuffledMessageValue>(mapper, Key::DrawPileReshuffled, *roundCommands);
  Bind<InvalidRequestMessageValue>(mapper, Key::InvalidRequest, *moveCommands);
}

}  // namespace romme
