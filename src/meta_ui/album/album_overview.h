#pragma once

#include "backend/appengine/tracker.h"
#include "foundation/ui_presenter.h"
#include "foundation/view_loader.h"
#include "interfaces/blimp_messages.h"
#include "meta_ui/stickers/sticker_widgets.h"
#include "shell/widgets/header_bars.h"
#include "shell/widgets/progress.h"

namespace meta_ui {

// An album on the shelf. A press opens it.
class CollectionsAlbumOverviewItem final : public engine::Component {
 public:
  void Init(const shared::StickerCollectionAlbum& album, bool isOld);

 private:
  void OnFirstFrame() override;

  int albumId = 0;
  bool isOldAlbum = false;
  engine::Child<engine::Button> Button;
  engine::Child<shell::ProgressBarWidget> ProgressBar;
  engine::Child<engine::Node> CurrentAlbumIndicator, CompleteSign;
  engine::Child<engine::Text> AlbumTitleText;
  engine::Child<CollectionsIconImage> AlbumIcon;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  BOOST_DESCRIBE_CLASS(CollectionsAlbumOverviewItem, (), (), (),
                       (Button, ProgressBar, CurrentAlbumIndicator, CompleteSign, AlbumTitleText, AlbumIcon))
};

// Keeps a place on the shelf for the albums to come.
class CollectionsAlbumOverviewTeaserItem final : public engine::Component {
  void OnFirstFrame() override;

  engine::Child<engine::Button> Button;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(CollectionsAlbumOverviewTeaserItem, (), (), (), (Button))
};

// The shelf with the player's albums, the running one first.
class CollectionsAlbumOverviewScreenPresenter final : public foundation::UiPresenter {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void Refresh();
  void AddAlbum(int albumId, bool isOld);

  engine::Child<shell::InfoHeaderBarPresenter> InfoHeaderBarPresenter;
  engine::Child<engine::Node> ListContainer;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(CollectionsAlbumOverviewScreenPresenter, (), (), (), (InfoHeaderBarPresenter, ListContainer))
};

}  // namespace meta_ui
