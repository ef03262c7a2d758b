#pragma once

#include "foundation/ui_presenter.h"
#include "foundation/ui_system.h"
#include "foundation/view_loader.h"
#include "interfaces/sticker_collection.h"
#include "meta_ui/stickers/sticker_widgets.h"
#include "shell/widgets/header_bars.h"
#include "shell/widgets/timer_texts.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// Offers a short album to a player whose album is full.
class CollectionsShortAlbumTeaserPopupPresenter final : public foundation::UiPresenter {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnBeforeOpen() override;

  engine::Child<engine::Button> CloseButton, OkButton;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(CollectionsShortAlbumTeaserPopupPresenter, (), (), (), (CloseButton, OkButton))
};

// One short album, and all that it pays.
class CollectionsShortAlbumSelectionScreenItemView final : public engine::Component {
 public:
  base::Event<int> OnSelectSubAlbum;
  // Each place in the list has a cover of its own. Places count from 1.
  void Init(const shared::StickerAlbumDefinition& album, const shared::StickerSubAlbumDefinition& shortAlbum,
            int place);

 private:
  void OnFirstFrame() override;

  int subAlbumId = 0;
  engine::Child<engine::Text> RewardText, ChapterAmountText, AlbumNameText;
  engine::Child<meta_ui::CollectionsIconImage> CollectionsIconImage;
  engine::Child<engine::Button> Button;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(CollectionsShortAlbumSelectionScreenItemView, (), (), (),
                       (RewardText, ChapterAmountText, AlbumNameText, CollectionsIconImage, Button))
};

// The short albums to choose from, until the season ends.
class CollectionsShortAlbumSelectionScreenPresenter final
    : public foundation::UiPresenterWith<interfaces::CollectionsShortAlbumSelectionScreenUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnSetUiData() override;
  base::Task<> StartAlbum(int subAlbumId);

  engine::Child<shell::InfoHeaderBarPresenter> InfoHeaderBarPresenter;
  engine::Child<engine::Node> ListContainer;
  engine::Child<shell::SimpleTimerTextWidget> TimerText;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<base::ServerClock> serverClock;
  BOOST_DESCRIBE_CLASS(CollectionsShortAlbumSelectionScreenPresenter,
                       (foundation::UiPresenterWith<interfaces::CollectionsShortAlbumSelectionScreenUiData>), (), (),
                       (InfoHeaderBarPresenter, ListContainer, TimerText))
};

}  // namespace meta_ui
