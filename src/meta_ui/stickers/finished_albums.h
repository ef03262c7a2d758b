#pragma once

#include "engine/widgets/scroll_view.h"
#include "foundation/view_loader.h"
#include "meta_ui/stickers/sticker_widgets.h"
#include "shared/design/profile.h"
#include "shell/widgets/progress.h"

namespace meta_ui {

// An album that a player had, and how full it became.
class CollectionsFinishedAlbumTile final : public engine::Component {
 public:
  void Init(const shared::AlbumInfo& info, const std::string& name);

 private:
  engine::Child<shell::ProgressBarWidget> ProgressBar;
  engine::Child<engine::Text> AlbumTitleText;
  engine::Child<CollectionsIconImage> AlbumIcon;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(CollectionsFinishedAlbumTile, (), (), (), (ProgressBar, AlbumTitleText, AlbumIcon))
};

// The albums of a player's profile.
class CollectionsFinishedAlbumsWidget final : public engine::Component {
 public:
  void Init(const std::vector<shared::AlbumInfo>& albums);

 private:
  engine::Child<engine::ScrollView> ListContainer;
  engine::Child<engine::Node> NoContentInfo;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<foundation::IViewLoader> viewLoader;
  BOOST_DESCRIBE_CLASS(CollectionsFinishedAlbumsWidget, (), (), (), (ListContainer, NoContentInfo))
};

}  // namespace meta_ui
