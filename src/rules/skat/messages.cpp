#include "rules/skat/messages.h"

namespace skat {

const base::JsonProfile& SkatGameServerMessageUtils::Profile() {
  static const base::TypeRegistry types =
      base::TypeRegistry{}
          .Add<rules::IGameServerMessageValue, ActionTimeoutMessageValue, PhaseChangedMessageValue,
               GameStartActionMessageValue, GameReadyActionMessageValue, RoundStartStartedMessageValue,
               RoundStartActionMessageValue, DealStartedMessageValue, DealActionMessageValue,
               DealOverActionMessageValue, RamschStartStartedMessageValue, RamschStartActionMessageValue,
               BiddingStartedMessageValue, BiddingActionMessageValue, AnnouncingGrandHandActionMessageValue,
               AnnouncingHandGameStartedMessageValue, AnnouncingHandGameActionMessageValue,
               AnnouncingDiscardSkatActionMessageValue, AnnouncingGameTypeActionMessageValue,
               AnnouncingMultiplierActionMessageValue, AnnouncingContraStartedMessage,
               AnnouncingContraActionMessageValue, AnnouncingReStartedMessageValue, AnnouncingReActionMessageValue,
               RevealSoloPlayerCardsMessageValue, PlayStartedMessageValue, PlayCardActionMessageValue,
               PlayGiftRestActionMessageValue, PlayRequestGiftRestActionMessageValue,
               PlayRequestPlayOpenActionMessageValue, PlayRequestRestIsMineActionMessageValue,
               PlayTeamGiftRestActionMessageValue, PlayTeamPlayOpenActionMessageValue,
               PlaySoloGiftRestActionMessageValue, PlaySoloRestIsMineActionMessageValue,
               PlayEarlyExitActionMessageValue, RoundOverStartedMessageValue, RoundOverActionMessageValue,
               GameOverStartedMessageValue, GameOverActionMessageValue>();
  static const base::JsonProfile profile{.indented = true, .types = &types};
  return profile;
}

std::vector<std::uint8_t> SkatGameServerMessageUtils::GetSerializedMessage(const rules::GameServerMessage& message) {
  return rules::EncodeMessage(message, Profile());
}

rules::GameServerMessage SkatGameServerMessageUtils::GetGameServerMessage(std::span<const std::uint8_t> bytes) {
  return rules::DecodeMessage<rules::GameServerMessage>(bytes, Profile());
}

}  // namespace skat
