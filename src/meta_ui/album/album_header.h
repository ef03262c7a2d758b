#pragma once

#include "meta_ui/stickers/collection_bars.h"
#include "shell/widgets/timer_texts.h"

namespace meta_ui {

// Shown above an album and its chapters: the name, how long the album can still be filled, and the reward for that.
class AlbumHeader final : public engine::Component {
 public:
  engine::Child<CollectionsHeaderBarPresenter> HeaderBar;

  // Leaves the name alone.
  void Clear();
  void ShowSeason(base::TimePoint end, bool isShortAlbum);
  void ShowReward(const std::vector<shared::Item>& rewards, bool isCollected);

 private:
  engine::Child<engine::Node> CurrentIndicator, ShortIndicator, TimerContainer;
  engine::Child<shell::SimpleTimerTextWidget> TimerText;
  BOOST_DESCRIBE_CLASS(AlbumHeader, (), (HeaderBar), (), (CurrentIndicator, ShortIndicator, TimerContainer, TimerText))
};

}  // namespace meta_ui
