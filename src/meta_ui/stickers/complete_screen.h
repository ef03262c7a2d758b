#pragma once

#include "backend/functions/sticker_collection_functions.h"
#include "interfaces/audio.h"
#include "interfaces/flying_rewards.h"
#include "meta_ui/stickers/sticker_widgets.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/progress.h"

namespace meta_ui {

// One of the things that make a chapter or an album complete: a sticker, or a chapter with its name.
class CollectionsCompleteScreenItemView final : public engine::Component {
 public:
  void InitChapter(const std::string& albumName, const std::string& chapterName);
  void InitSticker(const std::string& albumName, const std::string& chapterName,
                   const shared::StickerDefinition& sticker);
  void Play() { AnimationComponent->Play("Appear"); }

 private:
  engine::OptionalChild<engine::Text> NameText;
  engine::OptionalChild<meta_ui::StickerRarityLook> StickerRarityLook;
  engine::Child<meta_ui::CollectionsIconImage> CollectionsIconImage;
  engine::Child<engine::ClipPlayer> AnimationComponent;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(CollectionsCompleteScreenItemView, (), (), (),
                       (NameText, StickerRarityLook, CollectionsIconImage, AnimationComponent))
};

// The chapter or album that is complete, and a bar that fills up as its parts appear.
class CollectionsCompleteScreenTargetView final : public engine::Component {
 public:
  void InitChapter(const std::string& albumName, const std::string& chapterName);
  void InitAlbum(const std::string& albumName);
  void ShowProgress(int value, int maximum) { ProgressBarWidget->InitPercent(value, maximum); }

 private:
  engine::Child<shell::ProgressBarWidget> ProgressBarWidget;
  engine::Child<engine::Text> NameText;
  engine::Child<meta_ui::CollectionsIconImage> CollectionsIconImage;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(CollectionsCompleteScreenTargetView, (), (), (),
                       (ProgressBarWidget, NameText, CollectionsIconImage))
};

// Celebrates a complete chapter or album. A tap claims the reward.
class CollectionsCompleteScreenPresenter final
    : public foundation::UiPresenterWith<interfaces::CollectionsCompleteScreenUiData> {
 public:
  // The reward can only be claimed here.
  bool BackButtonPressed() override { return true; }

 private:
  static constexpr float ItemDelay = 0.4f;
  static constexpr float WrapperAnimationDelay = 0.2f;
  // Until the last reward has landed.
  static constexpr float FlightTime = 3;

  void OnLoaded() override;
  void OnSetUiData() override;
  void OnClosed() override { Animator->SetTrigger("RestartFlow"); }

  void ShowChapter(const shared::StickerCollectionAlbum& album, int chapterId);
  void ShowAlbum(const shared::StickerCollectionAlbum& album);
  CollectionsCompleteScreenItemView& AddItem(const char* view);
  void PlayAnimation();
  void CountItem(int index);
  void ShowProgress(int value);

  // Ends when the screen closes or gets new data.
  static base::Task<> Collect(base::Owner& opening, CollectionsCompleteScreenPresenter& screen);
  base::Task<bool> RequestCollectReward();
  void Finish();

  // In the order in which they appear.
  std::vector<CollectionsCompleteScreenItemView*> items;
  engine::Tween itemsArrive;
  engine::Child<meta_ui::ItemListWidget> ItemListWidget;
  engine::Child<engine::Button> CloseButton;
  engine::Child<engine::Node> TapToCloseInfo, ListContainer;
  engine::Child<engine::Text> HeaderText;
  engine::Child<CollectionsCompleteScreenTargetView> AlbumTargetView, ChapterTargetView;
  engine::Child<engine::Animator> Animator, Celebration;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<backend::StickerCollectionFunctions> stickerCollectionFunctions;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(CollectionsCompleteScreenPresenter,
                       (foundation::UiPresenterWith<interfaces::CollectionsCompleteScreenUiData>), (), (),
                       (ItemListWidget, CloseButton, TapToCloseInfo, ListContainer, HeaderText, AlbumTargetView,
                        ChapterTargetView, Animator, Celebration))
};

}  // namespace meta_ui
