#pragma once

#include "games/romme/lesson/tutorial_commands.h"
#include "games/romme/logic/move_commands.h"
#include "games/romme/logic/round_commands.h"
#include "match/gameplay/message_mapper.h"

namespace romme {

// Says which command handles which message of the service.
class RommeServerMessageConfig final : public match::IServerMessageConfig {
 public:
  void BindMessageKeys(match::MessageMapper& mapper) override;

 private:
  template <class Value, class Commands>
  void Bind(match::MessageMapper& mapper, const char* key, Commands& commands);

  base::Inject<RommeRoundCommands> roundCommands;
  base::Inject<RommeMoveCommands> moveCommands;
  base::Inject<TutorialCommands> tutorialCommands;
  base::Inject<RommeInteractiveTutorial> tutorial;
};

}  // namespace romme
