#include "meta_ui/widgets/player_widgets.h"

#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

void RegionIndicatorWidget::Init(const std::string& playerRegion) {
  l10n->SetText(RegionText.Get(), shell::LocaKeyHelper::GetPlayerRegionShort(playerRegion));
  const bool hasRegion = !playerRegion.empty() && playerRegion != "NA";
  if (NoRegion) {
    NoRegion->SetActive(!hasRegion);
  } else {
    GetNode().SetActive(hasRegion);
  }
}

void AvatarWidget::SetAvatar(const std::string& avatarId, int level, const std::string& playerRegion) {
  SetLevel(level);
  if (RegionIndicatorWidget) RegionIndicatorWidget->Init(playerRegion);
  if (avatarId != shownAvatar) AvatarImage->SetSprite("");
  shownAvatar = avatarId;
  // A picture from the network may come when the widget is gone or shows somebody else.
  playerAvatarService->GetAvatarSprite(
      avatarId, [widget = engine::Handle<AvatarWidget>(*this), avatarId](engine::Sprite* sprite, const std::string&) {
        if (widget && sprite && widget->shownAvatar == avatarId) widget->AvatarImage->SetSprite(sprite);
      });
}

void AvatarWidget::SetLevel(int level) {
  if (LevelText) LevelText->SetText(shell::GetFormattedNumber(level));
}

void MyAvatarWidget::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(
      WhileOpen(), [this](const auto& message) { Show(message.MyPublicProfile); });
  if (const auto* profile = playerProfileService->MyPublicProfile()) Show(*profile);
}

void PlacementIconWidget::Init(int placement) {
  const bool hasMedal = placement >= 0 && placement < Medals;
  PlacementIcon->GetNode().SetActive(hasMedal);
  if (hasMedal) PlacementIcon->SetSprite("icons/placement_" + std::to_string(placement + 1));
}

}  // namespace meta_ui
