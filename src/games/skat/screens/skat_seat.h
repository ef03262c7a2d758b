#pragma once

#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/screens/announcement_info.h"
#include "match/screen/seat_presenter.h"

namespace skat {

// A player at a table of Skat: also his role in the round, what he has announced, and how the round ended for him.
class SkatCoreGamePlayerPresenter final : public match::SeatPresenter {
 public:
  void Init(int seat, const SkatLocalModel& model, const match::MatchModel& matchModel);
  void Reset(const shared::PublicProfile* publicProfile) override;

 private:
  static constexpr double BannerDelay = 1;

  void OnLoaded() override;
  void RefreshStatus(const match::MatchModel& matchModel);
  void RefreshPositionText(SimSkatPhase phase, int roundIndex);
  void RefreshAnnouncementInfo(const SkatLocalModel& model);
  void OnCurrentPlayerChanged(const SkatCoreGameMessages::CurrentPlayerChanged& message);
  void RefreshTurn(const SkatLocalModel& model);
  void OnPlayerActionSent(const SkatCoreGameMessages::PlayerActionSent& message);
  void OnRoundOver(const SkatLocalModel& model);

  engine::Child<engine::Node> PositionTextContainerStarter, PositionTextContainer;
  engine::Children<engine::Text> PositionText;
  engine::Child<skat::AnnouncementInfoListView> AnnouncementInfoListView;
  BOOST_DESCRIBE_CLASS(SkatCoreGamePlayerPresenter, (match::SeatPresenter), (), (),
                       (PositionTextContainerStarter, PositionTextContainer, PositionText, AnnouncementInfoListView))

  int playerIndex = -1;
  bool isLocalPlayer = false;
  std::string userId;
  // The step that has last changed whose turn it is here. A turn that was foreseen counts for the step to come.
  int lastActivateStep = 0;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace skat
