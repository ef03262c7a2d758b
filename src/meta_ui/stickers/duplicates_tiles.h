#pragma once

#include "engine/motion/animator.h"
#include "engine/widgets/button.h"
#include "engine/widgets/layer_composition.h"
#include "interfaces/blimp_messages.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/progress.h"

namespace meta_ui {

// How much of the way from one stop of the timeline to the next is done.
enum class TimelineProgress { Empty, Half, Full };

// A stop of the timeline: its rank, and the way to the next one.
class CollectionsDuplicatesScreenInitialItem final : public engine::Component {
 public:
  void Init(int rank, TimelineProgress progress);

 private:
  engine::Child<engine::Text> RankText;
  engine::Child<shell::ProgressBarWidget> ProgressBarWidget;
  BOOST_DESCRIBE_CLASS(CollectionsDuplicatesScreenInitialItem, (), (), (), (RankText, ProgressBarWidget))
};

// The reward for a rank: taken, to be taken, or still to come.
class CollectionsDuplicatesScreenRewardItem final : public engine::Component {
 public:
  // Also the names of its layers.
  enum class State { None, RewardLocked, RewardUnlocked, RewardCollected };
  BOOST_DESCRIBE_NESTED_ENUM(State, None, RewardLocked, RewardUnlocked, RewardCollected)

  base::Event<> OnCollectReward;

  // The tile stands for the step from a rank to the next, whose number it shows.
  void Init(int rankIndex, const std::vector<shared::Item>& rewardItems, State newState, TimelineProgress progress);
  void MarkCollected() { SetState(State::RewardCollected); }
  // Hides the way to the next tile, as there is none.
  void EndTimeline() { ProgressBarWidget->GetNode().SetActive(false); }
  int GetRankIndex() const { return rank; }
  State GetState() const { return state; }

 private:
  void OnFirstFrame() override;
  void Press();
  void SetState(State newState);
  std::string GetLabel(const shared::Item& item) const;

  int rank = 0;
  State state = State::None;
  engine::Child<engine::Button> Button;
  engine::Child<engine::ClipPlayer> Clips;
  engine::Child<engine::LayerComposition> LayerComposition;
  engine::Child<shell::ProgressBarWidget> ProgressBarWidget;
  engine::Children<engine::Text> RankText;
  engine::Children<ItemBoxWidget> RewardItemBox;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(CollectionsDuplicatesScreenRewardItem, (), (), (),
                       (Button, Clips, LayerComposition, ProgressBarWidget, RankText, RewardItemBox))
};

// A reward far ahead, which stays a surprise.
class CollectionsDuplicatesScreenHiddenRewardItem final : public engine::Component {
 public:
  void Init(bool showsProgressBar) { ProgressBar->SetActive(showsProgressBar); }

 private:
  void OnFirstFrame() override;

  engine::Child<engine::Node> ProgressBar;
  engine::Child<engine::Button> Button;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(CollectionsDuplicatesScreenHiddenRewardItem, (), (), (), (ProgressBar, Button))
};

}  // namespace meta_ui
