#pragma once

#include <optional>
#include <string>

#include "engine/motion/animator.h"
#include "engine/nodes/canvas.h"
#include "engine/widgets/layer_composition.h"
#include "interfaces/inventory.h"
#include "interfaces/player_profile.h"
#include "meta_ui/stickers/table_drops.h"
#include "shared/design/tables.h"
#include "shell/widgets/buttons.h"

namespace meta_ui {

// False for tables of a new tier, which only newer apps know.
bool CanShowTable(const shared::TableDefinition& table, const shell::L10N& l10n);
// The key of a table's name. If only newer apps know that name, the table is called like the first of its tier.
std::string GetTableNameKey(const std::string& tableGroupId, const shared::TableDefinition& table,
                            const shell::L10N& l10n);

// A table of the lobby: what it costs, what it gives, and from which level it is open. A game's view leaves out what
// its tables don't have.
class HomeScreenTableItemView final : public engine::Component {
 public:
  base::Event<const std::string& /* tableGroupId */, const shared::TableDefinition&> OnPressPlay;

  void Init(const shared::ITableGroupDefinition& tableGroup, shared::TableDefinition table);
  void RefreshLockedState();
  // The lock falls off and the light goes on.
  void ShowUnlock();
  // Turns over, one table of the page after the other.
  void PlayFlipAnimation();

 private:
  static constexpr float FlipTime = 0.24f;
  static constexpr float FlipStep = 0.06f;
  static constexpr float LockedAlpha = 0.75f;

  void OnFirstFrame() override;
  void OnEnabled() override;
  void OnDisabled() override { messageBus->UnsubscribeAll(*this); }
  void ShowPrice();
  void ShowRewards();
  void Press();

  std::string tableGroupId;
  std::string ticketId;
  shared::TableDefinition tableDefinition;
  std::optional<bool> isLocked;

  engine::Child<shell::GenericButton> MainButton;
  engine::Child<engine::Text> TableNameText, PlayText, EntryCostText;
  engine::OptionalChild<engine::Text> EntryCostOldText, EntryCostTableTicketText;
  engine::Child<engine::LayerComposition> EntryLayers;
  engine::OptionalChild<meta_ui::ItemIconImage> TableFlavorIcon;
  engine::Child<engine::Node> Ticket, LockedContainer;
  engine::Child<engine::CanvasGroup> Details;
  engine::Child<engine::Text> LockedText;
  // How much the table counts in the league: as a factor, or as points.
  engine::OptionalChild<engine::Text> LeaguePointsText;
  engine::OptionalChild<ItemTextWidget> LeaguePointsReward;
  engine::Child<ItemTextWidget> VipPointsReward;
  // Hidden in games without stickers.
  engine::Child<engine::Node> StickerRow;
  engine::Child<meta_ui::CollectionsTableDropWidget> CollectionsTableDropWidget;
  engine::Child<engine::ClipPlayer> UnlockClips;

  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IInventoryService> inventoryService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<shell::L10N> l10n;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(HomeScreenTableItemView, (), (), (),
                       (MainButton, TableNameText, PlayText, EntryCostText, EntryCostOldText, EntryCostTableTicketText,
                        EntryLayers, Ticket, TableFlavorIcon, LockedContainer, Details, LockedText, LeaguePointsText,
                        LeaguePointsReward, VipPointsReward, StickerRow, CollectionsTableDropWidget, UnlockClips))
};

// Lets a lamp or a picture grow where the tile around it is taller than designed, as on tablets.
//   <Image with="GrowWithTile" room="306" most="1.7"/>
class GrowWithTile final : public engine::Component {
 public:
  GrowWithTile() { UpdateEveryFrame(); }
  void Configure(engine::Attributes& attributes);

 private:
  void OnFirstFrame() override { Fit(); }
  void OnUpdate() override { Fit(); }
  void Fit();

  // The height that the node around it was designed with.
  float room = 0;
  float most = 1;
};

}  // namespace meta_ui
