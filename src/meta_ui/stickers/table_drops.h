#pragma once

#include "backend/config/config_service.h"
#include "backend/config/feature_flags_service.h"
#include "interfaces/sticker_collection.h"
#include "meta_ui/widgets/items.h"

namespace meta_ui {

// The packs of stickers that a match at a table may bring, the rarest first.
class CollectionsTableDropWidget final : public engine::Component {
 public:
  void Init(const std::string& newTableGroupId, const std::string& newTableId);
  // False while there is nothing to win.
  bool IsVisible() const { return isVisible; }

 private:
  void Refresh();
  // Those with the least chance first.
  std::vector<shared::StickerPackDropChance> FindDrops() const;

  std::string tableGroupId;
  std::string tableId;
  bool isVisible = false;
  engine::OptionalChild<engine::Node> InactiveBackground;
  // As many are shown as there are kinds of packs.
  engine::Children<ItemIconImage> Icon;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<backend::ConfigService> configService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(CollectionsTableDropWidget, (), (), (), (InactiveBackground, Icon))
};

}  // namespace meta_ui
