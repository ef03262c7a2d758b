#pragma once

#include "engine/views/parts.h"
#include "engine/widgets/image.h"
#include "engine/widgets/text.h"
#include "games/skat/model/skat_core_game_model.h"
#include "meta_ui/widgets/suit_icon_widget.h"
#include "shell/texts/localization.h"

namespace skat {

// The sign of the game that is played.
class AnnouncementInfoGameTypeItem final : public engine::Component {
 public:
  void Init(SimSkatAnnounceGameTypeAction gameType);

 private:
  engine::Child<engine::Image> Image;
  engine::Child<meta_ui::SuitIconWidget> SuitIconWidget;
  BOOST_DESCRIBE_CLASS(AnnouncementInfoGameTypeItem, (), (), (), (Image, SuitIconWidget))
};

// What the soloist has promised besides: Schneider, Schwarz or open cards.
class AnnouncementInfoMultiplierItem final : public engine::Component {
 public:
  void Init(SimSkatAnnounceMultiplierAction multiplier);

 private:
  engine::Child<engine::Text> Text;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(AnnouncementInfoMultiplierItem, (), (), (), (Text))
};

// The soloist's bid.
class AnnouncementInfoBiddingValueItem final : public engine::Component {
 public:
  void Init(int biddingValue);

 private:
  engine::Child<engine::Text> Text;
  BOOST_DESCRIBE_CLASS(AnnouncementInfoBiddingValueItem, (), (), (), (Text))
};

// The soloist's announcement, beside his seat.
class AnnouncementInfoListView final : public engine::Component {
 public:
  void Show(const SkatLocalModel& model);
  void Hide() { GetNode().SetActive(false); }

 private:
  engine::OptionalChild<skat::AnnouncementInfoGameTypeItem> AnnouncementInfoGameTypeItem;
  engine::OptionalChild<skat::AnnouncementInfoBiddingValueItem> AnnouncementInfoBiddingValueItem;
  engine::OptionalChild<skat::AnnouncementInfoMultiplierItem> AnnouncementInfoMultiplierItem;
  BOOST_DESCRIBE_CLASS(AnnouncementInfoListView, (), (), (),
                       (AnnouncementInfoGameTypeItem, AnnouncementInfoBiddingValueItem, AnnouncementInfoMultiplierItem))
};

}  // namespace skat
