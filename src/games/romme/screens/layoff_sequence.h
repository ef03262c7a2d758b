#pragma once

#include "engine/motion/animator.h"
#include "engine/widgets/button.h"
#include "engine/widgets/layer_composition.h"
#include "engine/widgets/text.h"
#include "foundation/ui_presenter.h"
#include "games/romme/model/romme_client_model.h"
#include "games/romme/romme_ids.h"
#include "games/romme/table/romme_card_view_factory.h"
#include "games/romme/table/romme_piles_manager.h"
#include "match/screen/player_profiles.h"

namespace romme {

// Somebody who has lost the round: what he still held, and what that costs him.
class LayoffLoserWidget final : public engine::Component {
 public:
  engine::Child<engine::Text> Name;
  // Counts his points, and flies to his seat at the end.
  engine::Child<engine::Node> ScoreBubble;
  engine::Child<engine::Text> ScoreTextField;
  // Added to the winner's points.
  engine::Child<engine::Text> MergeScoreTextField;
  engine::Child<RommePileView> Pile;

 private:
  BOOST_DESCRIBE_CLASS(LayoffLoserWidget, (), (Name, ScoreBubble, ScoreTextField, MergeScoreTextField, Pile), (), ())
};

// The losers at a table of a certain size, in the order of their seats from the local player on.
class LayoffLosersWidget final : public engine::Component {
 public:
  engine::Children<LayoffLoserWidget> Loser;

 private:
  BOOST_DESCRIBE_CLASS(LayoffLosersWidget, (), (Loser), (), ())
};

// Counts the cards that were left at the end of a round: each loser's are laid open one by one, the winner gets their
// points, and all points fly to the seats. The animator sets the pace; the player may skip the sequence.
class LayoffSequencePresenter final : public foundation::UiChildPresenter {
 public:
  void ShowLayoffSequence(const RommeRoundResult& result, const match::MatchModel& matchModel);
  void HideLayoffSequence();

 private:
  static constexpr float CardsMovementDelay = 0.1f;
  static constexpr float DelayBetweenCardSequences = 1;
  static constexpr float DelayBetweenFlights = 0.4f;
  static constexpr float FlightTime = 0.5f;

  void OnLoaded() override;
  void OnBeforeClose() override { HideLayoffSequence(); }

  // A seat, and its number among the losers; -1 for the winner. GetPlaces() begins with the local player.
  struct Place {
    int Seat = 0;
    int Loser = -1;
  };
  std::vector<Place> GetPlaces() const;
  int GetRoundScore(int seat) const;
  engine::Node& GetBubble(const Place& place) const;

  void RegisterPiles();
  void UnregisterPiles();
  void ListenToAnimator();
  void StartCardSequence();
  void LayCard(const Place& place, int& points);
  void HandleBonus();
  void MoveScoreBubbles();
  void EndSequence();
  void ResetLayoffSequence();
  void ReturnBubbles();
  void PlaySfx(const std::string& soundId);

  engine::Child<engine::LayerComposition> PlayerAmounts;
  engine::Child<engine::Animator> Animator;
  engine::Child<engine::Text> WinnerName, WinnerScoreTextField, BonusScoreTextField;
  engine::Child<engine::Node> WinnerScoreBubble;
  // Where the seats are, the local player's first.
  engine::Children<engine::Node> ScoreBubbleTarget;
  engine::Child<engine::Button> SkipButton;
  BOOST_DESCRIBE_CLASS(LayoffSequencePresenter, (foundation::UiChildPresenter), (), (),
                       (PlayerAmounts, Animator, WinnerName, WinnerScoreTextField, BonusScoreTextField,
                        WinnerScoreBubble, ScoreBubbleTarget, SkipButton))

  // Owns all that runs until the sequence is over or skipped.
  foundation::OpenViewWork untilReset{*this};
  RommeRoundResult roundResult;
  // Null for rules without one.
  const IRommeScoreCalculation* scoreCalculation = nullptr;
  LayoffLosersWidget* losers = nullptr;
  std::vector<RommePileView*> registeredPileViews;
  // Where the bubbles stood before they flew away.
  std::vector<std::pair<engine::Node*, engine::Vec2>> flownBubbles;
  match::PlayerProfiles profiles;

  base::Inject<RommePilesManager> pilesManager;
  base::Inject<RommeCardViewFactory> cardViewFactory;
  base::Inject<RommeClientModel> rommeClientModel;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<RommeAudioCatalog> rommeAudioCatalog;
};

}  // namespace romme
