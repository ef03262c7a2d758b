#pragma once

#include "engine/motion/animator.h"
#include "engine/widgets/button.h"
#include "foundation/ui_system.h"
#include "interfaces/player_profile.h"
#include "match/gameplay/match_messages.h"
#include "match/widgets/gameplay_timer_widget.h"
#include "meta_ui/widgets/player_widgets.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// One seat at the table: who sits there, whether it is his turn and how long, and whether he is still there. Each game
// says when that changes.
class SeatPresenter : public foundation::UiChildPresenter {
 public:
  // With null, the seat shows that a player is still being searched for.
  virtual void Reset(const shared::PublicProfile* publicProfile);

 protected:
  void OnLoaded() override;
  void OnClosed() override { untilReset.EndWork(); }

  // Owns the seat's subscriptions for one match. Ends with the next match, and when the screen closes.
  base::Owner& WhileSeated() { return untilReset; }

  void TakeSeat(const PlayerInfoData& player);
  int GetSeat() const { return playerIndex; }
  // Highlights the seat and starts its timer.
  void StartTurn(base::TimePoint start, base::TimePoint end);
  // Only the local player hears his time run out. The end of the turn turns the alarm off.
  void EnableAlarm(bool enable) { GameplayTimerWidget->EnableAlertSound(enable); }
  void EndTurn();
  virtual void OnHalfTimePassed() {}
  // Whether a tap on a human player opens his profile.
  virtual bool OpensProfiles() const { return true; }

  engine::Child<engine::Animator> Animator;
  base::Inject<foundation::IMessageBus> messageBus;

 private:
  // Marks a player who is away, and shows the agent that has replaced him.
  void RefreshPlayerStatus(rules::CoreGamePlayerStatus status);
  void ShowActiveTurn(bool isActive);
  void RefreshPublicProfile(const shared::PublicProfile& publicProfile);
  void OnOpenPlayerInfoButton();

  engine::Child<match::GameplayTimerWidget> GameplayTimerWidget;
  engine::Child<engine::Button> OpenPlayerInfoButton;
  engine::Child<meta_ui::AvatarWidget> AvatarWidget;
  engine::Child<engine::Text> PlayerNameText;
  BOOST_DESCRIBE_CLASS(SeatPresenter, (foundation::UiChildPresenter), (), (Animator),
                       (GameplayTimerWidget, OpenPlayerInfoButton, AvatarWidget, PlayerNameText))

  foundation::OpenViewWork untilReset{*this};
  int playerIndex = -1;
  std::string uid;
  bool isActiveTurn = false;
  rules::CoreGamePlayerStatus playerStatus = rules::CoreGamePlayerStatus::Unknown;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
};

}  // namespace match
