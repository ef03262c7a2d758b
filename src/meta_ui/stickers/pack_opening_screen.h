#pragma once

#include "foundation/ui_system.h"
#include "foundation/view_loader.h"
#include "interfaces/audio.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/input_block.h"
#include "meta_ui/stickers/sticker_widgets.h"
#include "meta_ui/widgets/notification_badge.h"
#include "shell/widgets/header_bars.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// The packs of one kind, to choose from. The chosen one moves to the middle and is torn open.
class CollectionsPackOpeningStickerPackItem final : public engine::Component {
 public:
  // Says which kind was chosen; a kind without packs doesn't react.
  base::Event<int, const std::string& /* stickerPackId */> OnButtonClicked;
  base::Event<> OnPackOpenAnimationFinished;

  void Init(const std::string& newStickerPackId, int rarity, int amount);
  void Show() { Animator->SetTrigger("ShowPack"); }
  void SelectToOpen(bool isSelected);
  void DisableClicks() { Button->SetInteractable(false); }

 private:
  static constexpr float WayToMiddle = 0.35f;

  void OnFirstFrame() override;

  std::string stickerPackId;
  int index = 0;
  // The part that moves, while the widget's own node keeps its place among the others.
  engine::Child<engine::Node> Wrapper;
  engine::Child<engine::Button> Button;
  engine::Child<engine::LayerComposition> LayerComposition;
  engine::Child<engine::Animator> Animator;
  engine::Child<meta_ui::NotificationBadgeWidget> NotificationBadgeWidget;
  BOOST_DESCRIBE_CLASS(CollectionsPackOpeningStickerPackItem, (), (), (),
                       (Wrapper, Button, LayerComposition, Animator, NotificationBadgeWidget))
};

// Where stickers go: to a chapter of the album, or to the duplicates.
class StickerTargetView final : public engine::Component {
 public:
  void Init(const std::string& albumName, const std::string& chapterName) {
    if (Icon) Icon->SetChapterIcon(albumName, chapterName);
  }
  void Appear() { Clips->Play("Appear"); }
  void Receive() { Clips->Play("Receive"); }

 private:
  engine::Child<engine::ClipPlayer> Clips;
  engine::OptionalChild<CollectionsIconImage> Icon;
  BOOST_DESCRIBE_CLASS(StickerTargetView, (), (), (), (Clips, Icon))
};

// The player chooses one of his packs, sees what is in it, sticker by sticker, and sends all of them to their places in
// the album.
class CollectionsPackOpeningScreenPresenter final : public foundation::UiPresenter {
 public:
  // The player has to see and collect what he has opened.
  bool BackButtonPressed() override { return true; }

 private:
  static constexpr float ShowPackDelay = 0.1f;
  static constexpr std::size_t RewardsPerRow = 5;
  static constexpr float ShowStickerDelay = 0.5f;
  static constexpr float StickerCollectDelay = 0.3f;
  static constexpr float StickerFlyTimeDelay = 0.4f;
  static constexpr float PauseBeforeButton = 0.4f;
  static constexpr float PauseBeforeFlights = 0.5f;
  static constexpr float RowHeight = 368;
  // With more rows than this, all become smaller.
  static constexpr float RowsWithRoom = 2;

  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnClosed() override;

  void ShowPacks();
  // Ends when the screen closes: a late reply must not fill it when it is open again.
  static base::Task<> OpenPack(base::Owner& opening, CollectionsPackOpeningScreenPresenter& screen, int packIndex,
                               std::string stickerPackId);
  void FillRewards(int albumId, const std::vector<shared::StickerDrop>& drops);
  void AddSticker(const shared::StickerCollectionAlbum& album, const shared::StickerDrop& drop);
  void ArrangeRows();
  void ShowRewards();
  void Collect();
  StickerTargetView& TargetOf(const CollectionsStickerItemWidget& sticker) const;
  void SendToAlbum(CollectionsStickerItemWidget& sticker);
  void CloseScreen();
  void ClearScreen();

  // In the order in which they came out of the pack.
  std::vector<CollectionsStickerItemWidget*> rewardStickers;
  // Where the stickers of a chapter go, by its id.
  std::map<int, StickerTargetView*> chapterTargetMap;
  // Held from the tap on a pack until its stickers are shown.
  std::unique_ptr<interfaces::InputBlock> blockUntilReveal;

  engine::Child<shell::InfoHeaderBarPresenter> InfoHeaderBarPresenter;
  engine::Children<CollectionsPackOpeningStickerPackItem> Pack;
  engine::Child<engine::Button> CollectButton;
  engine::Child<engine::Animator> Animator;
  // Stickers are in the rows until they fly.
  engine::Child<engine::Node> Rewards, Flights;
  engine::Children<engine::Node> RewardContainer;
  engine::Child<engine::Node> ChapterTargets;
  engine::Child<StickerTargetView> RewardTargetDuplicates;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(CollectionsPackOpeningScreenPresenter, (), (), (),
                       (InfoHeaderBarPresenter, Pack, CollectButton, Animator, Rewards, Flights, RewardContainer,
                        ChapterTargets, RewardTargetDuplicates))
};

}  // namespace meta_ui
