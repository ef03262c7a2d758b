#pragma once

#include "engine/widgets/button.h"
#include "foundation/ui_system.h"
#include "interfaces/offers.h"
#include "interfaces/sticker_collection.h"
#include "meta_ui/stickers/duplicate_ladder.h"
#include "meta_ui/widgets/notification_badge.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// The header of the screens of the collection, which fill it and listen to its buttons. A screen leaves out what it
// doesn't need.
class CollectionsHeaderBarPresenter final : public engine::Component {
 public:
  engine::Child<engine::Text> HeaderText;
  engine::OptionalChild<engine::Button> BackButton, HomeButton, CloseButton, InfoButton;
  // What the album or chapter pays: the reward while it is still to be won, a tick afterwards.
  engine::OptionalChild<engine::Node> BonusWrapperContainer, BonusWrapperSetBonusContainer,
      BonusWrapperCompletedContainer;
  engine::Children<engine::Text> BonusWrapperSetBonusText;

 private:
  BOOST_DESCRIBE_CLASS(CollectionsHeaderBarPresenter, (),
                       (HeaderText, BackButton, HomeButton, CloseButton, InfoButton, BonusWrapperContainer,
                        BonusWrapperSetBonusContainer, BonusWrapperCompletedContainer, BonusWrapperSetBonusText),
                       (), ())
};

// Leads from an album to the others, to packs and to duplicates. `State` decides which of the buttons are shown.
class CollectionsBottomBarPresenter final : public foundation::UiChildPresenter {
 public:
  enum class State {
    NoActiveSeason,
    ChapterOverviewRunningAlbum,
    ChapterOverviewRunningAlbumComplete,
    ChapterOverviewOldAlbum,
    ChapterOverviewUseJokers,
    StickerOverviewRunningAlbum,
    StickerOverviewOldAlbum,
    StickerOverviewUseJokers
  };
  void SetState(State state);

 private:
  void OnLoaded() override;
  base::Task<> StartShortAlbum();

  engine::Child<engine::Button> AlbumsButton, PacksButton, DuplicatesButton, GetPacksButton, StartShortAlbumButton;
  // The other buttons share its room while it is hidden.
  engine::Child<engine::Node> ShortAlbumPlace;
  engine::OptionalChild<engine::Button> JokersButton;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<interfaces::IOffersService> offersService;
  BOOST_DESCRIBE_CLASS(CollectionsBottomBarPresenter, (foundation::UiChildPresenter), (), (),
                       (AlbumsButton, PacksButton, DuplicatesButton, GetPacksButton, StartShortAlbumButton,
                        ShortAlbumPlace, JokersButton))
};

// The progress towards the next reward for duplicates.
class CollectionsDuplicateButtonWidget final : public foundation::UiChildPresenter {
  void OnBeforeOpen() override;
  void Refresh();

  engine::Child<shell::ProgressBarWidget> DuplicateProgressBar;
  DuplicateLadder ladder;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(CollectionsDuplicateButtonWidget, (foundation::UiChildPresenter), (), (), (DuplicateProgressBar))
};

}  // namespace meta_ui
