#pragma once

#include "engine/views/parts.h"
#include "engine/widgets/image.h"
#include "engine/widgets/text.h"
#include "foundation/ui_presenter.h"
#include "interfaces/player_avatars.h"
#include "interfaces/player_profile.h"
#include "shell/texts/localization.h"

namespace meta_ui {

// The short name of a player's region. Without a region, the view's "NoRegion" takes its place, or nothing is shown.
class RegionIndicatorWidget final : public engine::Component {
 public:
  void Init(const std::string& playerRegion);

 private:
  engine::Child<engine::Text> RegionText;
  engine::OptionalChild<engine::Node> NoRegion;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(RegionIndicatorWidget, (), (), (), (RegionText, NoRegion))
};

// A player's face, with his level and region where the view has room for them.
class AvatarWidget : public foundation::UiChildPresenter {
 public:
  void SetAvatar(const std::string& avatarId, int level, const std::string& playerRegion);
  void SetLevel(int level);

 private:
  std::string shownAvatar = "none";
  engine::Child<engine::Image> AvatarImage;
  engine::OptionalChild<engine::Text> LevelText;
  engine::OptionalChild<meta_ui::RegionIndicatorWidget> RegionIndicatorWidget;
  base::Inject<interfaces::IPlayerAvatarService> playerAvatarService;
  BOOST_DESCRIBE_CLASS(AvatarWidget, (foundation::UiChildPresenter), (), (),
                       (AvatarImage, LevelText, RegionIndicatorWidget))
};

// The player's own face, which follows his profile.
class MyAvatarWidget final : public AvatarWidget {
  void OnBeforeOpen() override;
  void Show(const shared::PublicProfile& profile) { SetAvatar(profile.Avatar, profile.Level, profile.Region); }

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  BOOST_DESCRIBE_CLASS(MyAvatarWidget, (AvatarWidget), (), (), ())
};

// A medal for the first places, counted from 0. Others get none.
class PlacementIconWidget final : public engine::Component {
 public:
  void Init(int placement);
  void Hide() { PlacementIcon->GetNode().SetActive(false); }
  bool IsShown() const { return PlacementIcon->GetNode().IsActive(); }

 private:
  static constexpr int Medals = 3;
  engine::Child<engine::Image> PlacementIcon;
  BOOST_DESCRIBE_CLASS(PlacementIconWidget, (), (), (), (PlacementIcon))
};

}  // namespace meta_ui
