#pragma once

#include "foundation/ui_system.h"
#include "games/skat/logic/server_message_command.h"
#include "match/gameplay/match_chat_model.h"

namespace interfaces {
struct UiCatalog;
}

namespace skat {

// The course of the match: its start, its rounds, whose turn it is, and its end.
class SkatRoundCommands final : public SkatServerMessageCommand {
 public:
  void Execute(const ActionTimeoutMessageValue& turn, bool isInstant);
  void Execute(const PhaseChangedMessageValue& change, bool isInstant);
  void Execute(const GameStartActionMessageValue& start, bool isInstant);
  void Execute(const RoundStartStartedMessageValue& start, bool isInstant);
  void Execute(const DealStartedMessageValue& start, bool isInstant);
  void Execute(const DealActionMessageValue& deal, bool isInstant);
  void Execute(const RoundOverStartedMessageValue& end, bool isInstant);
  void Execute(const GameOverStartedMessageValue& end, bool isInstant);

 private:
  void EndRound(const SkatCoreGameSkatInfo& skatInfo, const SkatCoreGameScoreInfo& scoreInfo);

  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<match::MatchChatModel> chatModel;
  base::Routine chatAtBidding;
};

}  // namespace skat
