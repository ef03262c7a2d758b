#pragma once

#include "foundation/ui_system.h"
#include "games/romme/lesson/romme_interactive_tutorial.h"
#include "games/romme/logic/romme_auto_chat_service.h"
#include "games/romme/logic/server_message_command.h"
#include "games/romme/table/romme_card_view_factory.h"
#include "interfaces/player_profile.h"
#include "match/connection/match_model.h"
#include "match/gameplay/sticker_pack_reveal.h"
#include "match/screen/player_profiles.h"

namespace romme {

// The course of the match: its start, its rounds, whose turn it is, and who has gone out.
class RommeRoundCommands final : public RommeServerMessageCommand {
 public:
  void Execute(const GameSetupMessageValue& setup);
  void Execute(const RoundSetupMessageValue& setup);
  void Execute(const TurnStartedMessageValue& turn);
  void Execute(const DrawPileReshuffledMessageValue& reshuffle);
  void Execute(const RoundResultMessageValue& result);

 private:
  // So that the last card is seen on its pile first.
  static constexpr double ShowPopupDelay = 0.25;
  static constexpr double PackGrantingDelay = 1;

  // In his first match, every newcomer meets opponents with the same friendly names.
  void ShowFacesOfFirstGame(std::vector<match::PlayerInfoData>& players);
  // In the order in which the cards leave the pile.
  std::vector<DealCardInfoVo> GetDeal(const RoundSetupMessageValue& setup) const;
  void OpenGoingOutBanner();

  base::Inject<match::MatchModel> matchModel;
  base::Inject<match::StickerPackReveal> stickerPackReveal;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<RommeUiCatalog> uiCatalog;
  base::Inject<RommeInteractiveTutorial> interactiveTutorial;
  base::Inject<RommeAutoChatService> autoChatService;
  base::Inject<RommeCardViewFactory> cardViewFactory;
  match::PlayerProfiles profiles;
  base::Routine goingOut;
  base::Routine packGranting;
};

}  // namespace romme
