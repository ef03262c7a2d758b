#pragma once

#include "base/random.h"
#include "interfaces/audio.h"
#include "interfaces/flying_rewards.h"
#include "meta_ui/rewards/flying_reward_targets.h"

namespace meta_ui {

// One icon on its way.
class FlyingRewardsItemView final : public engine::Component {
 public:
  void Init(const shared::Item& item, bool showAmount);
  engine::Child<engine::Node> SpawnFx, ArrivalFx, TrailFx;

 private:
  engine::Child<ItemIconImage> IconImage;
  engine::Child<engine::Text> AmountText;
  BOOST_DESCRIBE_CLASS(FlyingRewardsItemView, (), (SpawnFx, ArrivalFx, TrailFx), (), (IconImage, AmountText))
};

// Lets rewards fly from where they were won to where they are counted. In front of everything, but never in the way.
class FlyingRewardsScreenPresenter final : public foundation::UiPresenter {
  using Messages = interfaces::FlyingRewardsMessages;
  using Style = interfaces::FlyingRewardsStyle;

  // In the coordinates of the flight area.
  struct Flight {
    engine::Vec2 spawn;
    engine::Vec2 target;
    FlyingRewardTarget* rewardTarget = nullptr;
  };

  void OnLoaded() override { FlyingRewardTargets->Collect(); }
  void OnBeforeOpen() override;

  void ShowOnTargets(const Messages::ShowDefaultOnTargets& message);
  // Both positions are in stage coordinates; without `startPos` the icons come from the middle.
  void Show(const shared::Item& item, std::optional<engine::Vec2> startPos, engine::Vec2 endPos, Style style,
            FlyingRewardTarget* target);
  // The first icon of a flight, with index 0, also makes the target appear and count.
  void Fly(FlyingRewardsItemView& icon, int index, const Flight& flight);
  void Arrive(FlyingRewardsItemView& icon, int index, const Flight& flight);
  // For every third icon only.
  void PlaySound(const interfaces::AudioClipDefinition& clip, int index);

  engine::Child<engine::Node> Container;
  engine::Child<meta_ui::FlyingRewardTargets> FlyingRewardTargets;
  base::Random random;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  BOOST_DESCRIBE_CLASS(FlyingRewardsScreenPresenter, (), (), (), (Container, FlyingRewardTargets))
};

}  // namespace meta_ui
