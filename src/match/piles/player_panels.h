#pragma once

#include "match/piles/piles_manager.h"
#include "match/screen/core_game_player_presenter.h"
#include "match/screen/speech_bubble_presenter.h"

namespace match {

// Follows the messages that all games but Skat and Mau Mau share.
class CoreGameSpeechBubblePresenter final : public SpeechBubblePresenter {
 public:
  void Init(const PlayerInfoData& playerInfoData);

 private:
  BOOST_DESCRIBE_CLASS(CoreGameSpeechBubblePresenter, (SpeechBubblePresenter), (), (), ())
};

// All that belongs to one seat: index="1" is the next player after the local one, who has 0.
class PlayerPanel final : public engine::Component {
 public:
  int PanelIndex = 0;
  engine::Child<BaseCoreGamePlayerPresenter> PlayerPresenter;
  engine::OptionalChild<CoreGameSpeechBubblePresenter> SpeechBubblePresenter;
  engine::OptionalChild<PileView> HandPileView;

  void Configure(engine::Attributes& attributes);

 private:
  BOOST_DESCRIBE_CLASS(PlayerPanel, (), (PlayerPresenter, SpeechBubblePresenter, HandPileView), (), ())
};

// The seats around a table for a certain number of players. Their hands are registered only while this set is in use.
class PlayerPanelsContainer final : public engine::Component {
 public:
  int GetNumberOfSeats() const { return static_cast<int>(PlayerPanel.size()); }
  void InitNumberOfPlayers();
  void InitPlayerData(const std::vector<PlayerInfoData>& players);
  // Shows the local player at his seat, and that the others are still being searched for.
  void ResetView();
  void StopView();

 private:
  engine::Children<match::PlayerPanel> PlayerPanel;
  BOOST_DESCRIBE_CLASS(PlayerPanelsContainer, (), (), (), (PlayerPanel))

  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<PilesManager> pilesManager;
};

}  // namespace match
