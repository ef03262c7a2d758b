#include "meta_ui/album/album_header.h"

#include "shell/texts/loca_keys.h"

namespace meta_ui {

void AlbumHeader::Clear() {
  TimerText->Clear();
  for (const auto* part : {&CurrentIndicator, &ShortIndicator, &TimerContainer}) (*part)->SetActive(false);
  HeaderBar->BonusWrapperContainer->SetActive(false);
}

void AlbumHeader::ShowSeason(base::TimePoint end, bool isShortAlbum) {
  CurrentIndicator->SetActive(true);
  ShortIndicator->SetActive(isShortAlbum);
  TimerContainer->SetActive(true);
  TimerText->SetEndTime(end, "Generic.EndsIn");
}

void AlbumHeader::ShowReward(const std::vector<shared::Item>& rewards, bool isCollected) {
  HeaderBar->BonusWrapperContainer->SetActive(true);
  HeaderBar->BonusWrapperSetBonusContainer->SetActive(!isCollected);
  HeaderBar->BonusWrapperCompletedContainer->SetActive(isCollected);
  const std::string reward = rewards.empty() ? "" : shell::LocaKeyHelper::GetItemIconAmountText(rewards.front());
  for (engine::Text* text : HeaderBar->BonusWrapperSetBonusText) text->SetText(reward);
}

}  // namespace meta_ui
