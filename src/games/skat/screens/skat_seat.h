#pragma once

#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/screens/announcement_info.h"
#include "match/screen/turn_seat_presenter.h"

namespace skat {

// A player at a table of Skat: also his role in the round, what he has announced, and how the round ended for him.
class SkatCoreGamePlayerPresenter final : public match::TurnSeatPresenter {
 public:
  void Init(int seat, const SkatLocalModel& model, const match::MatchModel& matchModel);
  void Reset(const shared::PublicProfile* publicProfile) override;

 private:
  static constexpr double BannerDelay = 1;

  void OnLoaded() override;
  void RefreshPositionText(SimSkatPhase phase, int roundIndex);
  void RefreshAnnouncementInfo(const SkatLocalModel& model);
  void OnCurrentPlayerChanged(const SkatCoreGameMessages::CurrentPlayerChanged& message);
  Turn GetTurn(const SkatLocalModel& model) const;
  void OnPlayerActionSent(const SkatCoreGameMessages::PlayerActionSent& message);
  void OnRoundOver(const SkatLocalModel& model);

  engine::Child<engine::Node> PositionTextContainerStarter, PositionTextContainer;
  engine::Children<engine::Text> PositionText;
  engine::Child<skat::AnnouncementInfoListView> AnnouncementInfoListView;
  BOOST_DESCRIBE_CLASS(SkatCoreGamePlayerPresenter, (match::TurnSeatPresenter), (), (),
                       (PositionTextContainerStarter, PositionTextContainer, PositionText, AnnouncementInfoListView))

  bool isLocalPlayer = false;
  base::Inject<shell::L10N> l10n;
};

}  // namespace skat
