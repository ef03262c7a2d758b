#include "games/skat/logic/server_message_config.h"

#include "base/codec.h"
#include "base/log.h"

namespace skat {
namespace {

template <class... Values, class Commands>
void Bind(match::MessageMapper& mapper, Commands& commands) {
  (mapper.BindMessageKey<Values>(
       SkatGameServerMessageUtils::KeyOf<Values>(),
       [&commands](const Values& value, bool isInstant) { commands.Execute(value, isInstant); }),
   ...);
}

}  // namespace

void SkatServerMessageConfig::BindMessageKeys(match::MessageMapper& mapper) {
  Bind<ActionTimeoutMessageValue, PhaseChangedMessageValue, GameStartActionMessageValue, RoundStartStartedMessageValue,
       DealStartedMessageValue, DealActionMessageValue, RoundOverStartedMessageValue, GameOverStartedMessageValue>(
      mapper, *roundCommands);
  Bind<RamschStartStartedMessageValue, BiddingStartedMessageValue, BiddingActionMessageValue,
       AnnouncingGrandHandActionMessageValue, AnnouncingHandGameStartedMessageValue,
       AnnouncingHandGameActionMessageValue, AnnouncingDiscardSkatActionMessageValue,
       AnnouncingGameTypeActionMessageValue, AnnouncingMultiplierActionMessageValue, AnnouncingContraStartedMessage,
       AnnouncingContraActionMessageValue, AnnouncingReStartedMessageValue, AnnouncingReActionMessageValue,
       RevealSoloPlayerCardsMessageValue>(mapper, *announcingCommands);
  Bind<PlayStartedMessageValue, PlayCardActionMessageValue, PlayGiftRestActionMessageValue,
       PlayRequestGiftRestActionMessageValue, PlayTeamGiftRestActionMessageValue, PlaySoloGiftRestActionMessageValue,
       PlayRequestRestIsMineActionMessageValue, PlaySoloRestIsMineActionMessageValue,
       PlayRequestPlayOpenActionMessageValue, PlayTeamPlayOpenActionMessageValue, PlayEarlyExitActionMessageValue>(
      mapper, *playCommands);
}

void SkatMessageHandler::HandleGameServerMessage(std::span<const std::uint8_t> compressedJsonMessage, bool isInstant) {
  if (compressedJsonMessage.empty()) return;
  try {
    const auto text = rules::CompressionHelper::DecompressBytes(compressedJsonMessage);
    messageMapper->Execute(base::AsText(text), SkatGameServerMessageUtils::Profile(), isInstant);
  } catch (...) {
    base::LogException(std::current_exception(), "A message of the match");
    throw;
  }
}

}  // namespace skat
