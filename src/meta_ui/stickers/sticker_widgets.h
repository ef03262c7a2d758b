#pragma once

#include <optional>
#include <string>

#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/views/parts.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/layer_composition.h"
#include "engine/widgets/text.h"
#include "interfaces/sticker_collection.h"
#include "shell/texts/localization.h"

namespace meta_ui {

// The cover of an album, the sign of a chapter or the picture of a sticker, in the image of its node. It fades in to
// the colour that the view gives the image: black for the outline of a missing sticker.
class CollectionsIconImage final : public engine::Component {
 public:
  void SetAlbumIcon(const std::string& albumName);
  void SetShortAlbumIcon(int number);
  void SetChapterIcon(const std::string& albumName, const std::string& chapterName);
  void SetStickerIcon(const std::string& albumName, const std::string& chapterName, const std::string& stickerName);
  void Configure(engine::Attributes& attributes);

 private:
  static constexpr float FadeTime = 0.2f;

  void ShowCover(const std::string& name);
  void Load(base::Task<engine::Sprite*> picture);
  base::Routine Show(base::Task<engine::Sprite*> picture);
  // Drops a picture that is still loading, so that it can't replace a later one.
  void Forget();

  engine::Image* image = nullptr;
  engine::Color shownColor;
  base::Routine loading;
  engine::Tween fade;
  base::Inject<interfaces::IStickerAssets> stickerAssets;
};

// The cover of the album that players collect now.
//   <Image with="RunningAlbumCover"/>
class RunningAlbumCover final : public engine::Component {
 private:
  void OnEnabled() override;

  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
};

// Shows how rare a sticker is: by its frame, the gems in its corner, and the light around it.
//   <StickerRarityLook frame="meta/sticker_frame">
class StickerRarityLook final : public engine::Component {
 public:
  void Show(shared::StickerRarity rarity);
  void Configure(engine::Attributes& attributes);

 private:
  // The sprites are numbered from 1.
  std::string frame;
  engine::Child<engine::Image> Frame;
  engine::Children<engine::Image> Gem;
  engine::OptionalChild<engine::Image> LightColor;
  BOOST_DESCRIBE_CLASS(StickerRarityLook, (), (), (), (Frame, Gem, LightColor))
};

// One sticker: in the album, enlarged, or fresh from a pack, where it lies face down until it is revealed.
class CollectionsStickerItemWidget final : public engine::Component {
 public:
  base::Event<> ButtonClicked;

  void Init(const std::string& albumName, const std::string& chapterName, const shared::StickerDefinition& definition,
            bool isCollected, bool isNew, bool isClickable, bool showsName, std::optional<int> points);
  void Reveal() { Animator->SetTrigger("Reveal"); }
  void PlaceInCollection() { Animator->SetTrigger("PlaceInCollection"); }

  const shared::StickerDefinition& GetStickerDefinition() const { return stickerDefinition; }
  // Set for a sticker that the player had already.
  std::optional<int> GetDuplicatePoints() const { return duplicatePoints; }

 private:
  void OnFirstFrame() override;

  shared::StickerDefinition stickerDefinition;
  std::optional<int> duplicatePoints;
  engine::Child<engine::Button> Button;
  engine::Children<CollectionsIconImage> IconImage;
  engine::Children<engine::Text> StickerNameText;
  engine::Child<engine::Node> NotificationBadge, DuplicateSign;
  engine::Child<engine::Text> DuplicatePointsText;
  engine::Child<meta_ui::StickerRarityLook> StickerRarityLook;
  engine::OptionalChild<engine::LayerComposition> LayerComposition;
  engine::Child<engine::Animator> Animator;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(CollectionsStickerItemWidget, (), (), (),
                       (Button, IconImage, StickerNameText, NotificationBadge, DuplicateSign, DuplicatePointsText,
                        StickerRarityLook, LayerComposition, Animator))
};

}  // namespace meta_ui
