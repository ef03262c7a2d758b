#pragma once

#include "games/romme/model/romme_core_game_messages.h"
#include "match/screen/core_game_player_presenter.h"

namespace romme {

// A player at a table of Romme. The local one also sees the points of his cards.
class RommeCoreGamePlayerPresenter final : public match::BaseCoreGamePlayerPresenter {
 public:
  void Init(const match::PlayerInfoData& playerInfoData) override;
  void Reset(const shared::PublicProfile* publicProfile) override;

 private:
  void ShowHandScore(const std::string& score);

  // Of the local player.
  engine::OptionalChild<engine::Text> HandScore;
  BOOST_DESCRIBE_CLASS(RommeCoreGamePlayerPresenter, (match::BaseCoreGamePlayerPresenter), (), (), (HandScore))
};

}  // namespace romme
