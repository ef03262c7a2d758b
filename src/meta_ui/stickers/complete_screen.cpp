#include "meta_ui/stickers/complete_screen.h"

#include <algorithm>

#include "base/collections.h"
#include "shell/texts/loca_keys.h"

namespace meta_ui {

using interfaces::FlyingRewardsMessages;
using shared::StickerCollectionExtensions;
using shell::LocaKeyHelper;

void CollectionsCompleteScreenItemView::InitChapter(const std::string& albumName, const std::string& chapterName) {
  if (NameText) l10n->SetText(NameText.Get(), LocaKeyHelper::GetStickerChapterName(chapterName));
  CollectionsIconImage->SetChapterIcon(albumName, chapterName);
}

void CollectionsCompleteScreenItemView::InitSticker(const std::string& albumName, const std::string& chapterName,
                                                    const shared::StickerDefinition& sticker) {
  if (StickerRarityLook) StickerRarityLook->Show(sticker.Rarity);
  CollectionsIconImage->SetStickerIcon(albumName, chapterName, sticker.StickerName);
}

void CollectionsCompleteScreenTargetView::InitChapter(const std::string& albumName, const std::string& chapterName) {
  l10n->SetText(NameText.Get(), LocaKeyHelper::GetStickerChapterName(chapterName));
  CollectionsIconImage->SetChapterIcon(albumName, chapterName);
}

void CollectionsCompleteScreenTargetView::InitAlbum(const std::string& albumName) {
  l10n->SetText(NameText.Get(), LocaKeyHelper::GetStickerAlbumName(albumName));
  CollectionsIconImage->SetAlbumIcon(albumName);
}

void CollectionsCompleteScreenPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] {
    // The end of the opening lets the screen take taps again, even if one has already begun to collect.
    if (TapToCloseInfo->IsActive()) Collect(WhileOpen(), *this).Forget();
  });
}

void CollectionsCompleteScreenPresenter::OnSetUiData() {
  ListContainer->DestroyChildren();
  items.clear();
  messageBus->Publish(FlyingRewardsMessages::ClearTargets{});
  SetInteractable(true);
  TapToCloseInfo->SetActive(true);
  const bool isChapter = UiData->ChapterId.has_value();
  ChapterTargetView->GetNode().SetActive(isChapter);
  AlbumTargetView->GetNode().SetActive(!isChapter);
  l10n->SetText(HeaderText.Get(),
                isChapter ? "Collections.CollectionsComplete.Chapter" : "Collections.CollectionsComplete.Album");
  if (const auto album = stickerCollectionService->GetStickerCollectionAlbum(UiData->AlbumId)) {
    if (isChapter) {
      ShowChapter(*album, *UiData->ChapterId);
    } else {
      ShowAlbum(*album);
    }
  }
  std::reverse(items.begin(), items.end());
  Celebration->SetTrigger("Start");
  PlayAnimation();
}

void CollectionsCompleteScreenPresenter::ShowChapter(const shared::StickerCollectionAlbum& album, int chapterId) {
  const shared::StickerAlbumDefinition& definition = album.StickerAlbumDefinition;
  const auto* chapter = StickerCollectionExtensions::GetChapterDefinition(definition, chapterId);
  if (!chapter) return;
  ChapterTargetView->InitChapter(definition.AlbumName, chapter->ChapterName);
  for (const shared::StickerDefinition& sticker : album.GetStickerForChapter(chapterId)) {
    AddItem("stickers/CompleteSticker").InitSticker(definition.AlbumName, chapter->ChapterName, sticker);
  }
  ItemListWidget->FillList(
      stickerCollectionService->GetChapterCompletionReward(UiData->AlbumId, UiData->SubAlbumId, chapterId));
}

void CollectionsCompleteScreenPresenter::ShowAlbum(const shared::StickerCollectionAlbum& album) {
  const shared::StickerAlbumDefinition& definition = album.StickerAlbumDefinition;
  AlbumTargetView->InitAlbum(definition.AlbumName);
  const auto* subAlbum = StickerCollectionExtensions::GetSubAlbumDefinition(definition, UiData->SubAlbumId);
  if (!subAlbum) return;
  for (const shared::StickerChapterDefinition& chapter : definition.Chapters) {
    if (!base::FindBy(subAlbum->Chapters, &shared::StickerChapter::ChapterId, chapter.ChapterId)) continue;
    AddItem("stickers/CompleteChapter").InitChapter(definition.AlbumName, chapter.ChapterName);
  }
  ItemListWidget->FillList(stickerCollectionService->GetAlbumCompletionReward(UiData->AlbumId, UiData->SubAlbumId));
}

CollectionsCompleteScreenItemView& CollectionsCompleteScreenPresenter::AddItem(const char* view) {
  items.push_back(viewLoader->Build(view, *ListContainer).Get<CollectionsCompleteScreenItemView>());
  return *items.back();
}

void CollectionsCompleteScreenPresenter::PlayAnimation() {
  ShowProgress(0);
  engine::Sequence arrivals{WhileOpen()};
  for (int index = 0; index < static_cast<int>(items.size()); ++index) {
    const float delay = ItemDelay * static_cast<float>(index);
    arrivals.Insert(delay, [this, index] {
      // After a tap the rest comes at once: all their sounds together would be far too loud.
      if (TapToCloseInfo->IsActive()) audioService->PlaySfx(audioCatalog->CollectionItemAppears);
      items[static_cast<std::size_t>(index)]->Play();
    });
    arrivals.Insert(delay + WrapperAnimationDelay, [this, index] { CountItem(index); });
  }
  itemsArrive = arrivals;
}

void CollectionsCompleteScreenPresenter::CountItem(int index) {
  ShowProgress(index);
  if (index + 1 < static_cast<int>(items.size())) return Animator->SetTrigger("AddItem");
  audioService->PlaySfx(audioCatalog->LevelUp);
  Animator->SetTrigger("AddLastItem");
}

void CollectionsCompleteScreenPresenter::ShowProgress(int value) {
  const int maximum = static_cast<int>(items.size()) - 1;
  AlbumTargetView->ShowProgress(value, maximum);
  ChapterTargetView->ShowProgress(value, maximum);
}

base::Task<> CollectionsCompleteScreenPresenter::Collect(base::Owner&, CollectionsCompleteScreenPresenter& screen) {
  screen.SetInteractable(false);
  screen.TapToCloseInfo->SetActive(false);
  screen.itemsArrive.Complete();
  screen.Celebration->SetTrigger("Collect");
  if (!co_await screen.RequestCollectReward()) co_return screen.Close();
  for (const ItemBoxWidget* box : screen.ItemListWidget->ListItems()) {
    screen.messageBus->Publish(FlyingRewardsMessages::ShowDefaultOnTargets{
        {}, box->GetItem(), &box->GetNode(), interfaces::FlyingRewardsStyle::MultipleFew});
  }
  co_await base::RealSeconds(FlightTime);
  screen.Finish();
}

base::Task<bool> CollectionsCompleteScreenPresenter::RequestCollectReward() {
  const auto isSuccess = [](const auto& reply) {
    return reply && reply->ErrorCode == shared::RequestErrorCode::Success;
  };
  const auto data = UiData;
  if (data->ChapterId) {
    co_return isSuccess(
        co_await stickerCollectionFunctions->GetChapterReward({data->AlbumId, data->SubAlbumId, *data->ChapterId}));
  }
  co_return isSuccess(co_await stickerCollectionFunctions->GetAlbumReward({data->AlbumId, data->SubAlbumId}));
}

void CollectionsCompleteScreenPresenter::Finish() {
  const auto completeAction = UiData->CompleteAction;
  Close();
  if (completeAction) completeAction();
}

}  // namespace meta_ui
