#include "meta_ui/stickers/pack_opening_screen.h"

#include <algorithm>

#include "engine/motion/node_tweens.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/item_list.h"

namespace meta_ui {

using interfaces::FlyingRewardsMessages;
using interfaces::UiCanvasList;
using shared::ItemConstants;
using shared::StickerRarity;

void CollectionsPackOpeningStickerPackItem::OnFirstFrame() {
  Button->Clicked.Subscribe(*this, [this] { OnButtonClicked.Raise(index, stickerPackId); });
  Animator->On("OpenAnimationFinished", *this, [this] { OnPackOpenAnimationFinished.Raise(); });
}

void CollectionsPackOpeningStickerPackItem::Init(const std::string& newStickerPackId, int rarity, int amount) {
  stickerPackId = newStickerPackId;
  index = rarity;
  engine::KillTweens(*Wrapper);
  Wrapper->SetAnchoredPosition({});
  Animator->SetBool("IsSelectedPack", false);
  Animator->SetInteger("PackTier", rarity + 1);
  Animator->SetInteger("PackAmount", amount);
  LayerComposition->SetActiveLayer(amount > 0 ? "Active" : "Inactive");
  Button->SetInteractable(amount > 0);
  NotificationBadgeWidget->InitWithAmount(amount);
}

void CollectionsPackOpeningStickerPackItem::SelectToOpen(bool isSelected) {
  Animator->SetBool("IsSelectedPack", isSelected);
  Animator->SetTrigger("OpenPack");
  if (!isSelected) return;
  GetNode().SetAsLastSibling();
  engine::MoveXTo(*Wrapper, -GetNode().GetLocalPosition().x, WayToMiddle).SetEase(engine::Ease::InOutCubic);
}

void CollectionsPackOpeningScreenPresenter::OnLoaded() {
  InfoHeaderBarPresenter->CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  CollectButton->Clicked.Subscribe(*this, [this] { Collect(); });
  Animator->On("ShowPackSelection", *this, [this] { ShowPacks(); });
  for (auto* pack : Pack) {
    pack->OnButtonClicked.Subscribe(*this, [this](int index, const std::string& stickerPackId) {
      OpenPack(WhileOpen(), *this, index, stickerPackId).Forget();
    });
    pack->OnPackOpenAnimationFinished.Subscribe(*this, [this] { ShowRewards(); });
  }
}

void CollectionsPackOpeningScreenPresenter::OnBeforeOpen() {
  const auto* season = stickerCollectionService->GetCurrentSeasonProgress();
  const std::vector<shared::Item> inventory = season ? season->Inventory : std::vector<shared::Item>{};
  for (std::size_t rarity = 0; rarity < Pack.size(); ++rarity) {
    const std::string packId = ItemConstants::GetStickerPackId(static_cast<int>(rarity) + 1);
    Pack[rarity].Init(packId, static_cast<int>(rarity), shared::ItemListExtensions::GetAmount(inventory, packId));
  }
  SetInteractable(true);
  Animator->SetInteger("SelectedPack", 0);
  Animator->SetTrigger("ShowPackSelection");
}

void CollectionsPackOpeningScreenPresenter::ShowPacks() {
  for (std::size_t index = 0; index < Pack.size(); ++index) {
    base::CallAfter(WhileOpen(), ShowPackDelay * static_cast<float>(index), [this, index] {
      Pack[index].Show();
    }).Forget();
  }
}

base::Task<> CollectionsPackOpeningScreenPresenter::OpenPack(base::Owner&,
                                                             CollectionsPackOpeningScreenPresenter& screen,
                                                             int packIndex, std::string stickerPackId) {
  const auto* season = screen.stickerCollectionService->GetCurrentSeasonProgress();
  if (!season) co_return;
  const int albumId = season->AlbumId;
  for (auto* pack : screen.Pack) pack->DisableClicks();
  auto block = std::make_unique<interfaces::InputBlock>(*screen.uiSystem, screen.uiCatalog->InteractionBlockScreen);
  const auto drops = co_await screen.stickerCollectionService->OpenStickerCollectionPack(stickerPackId);
  if (!drops) co_return screen.Close();
  screen.blockUntilReveal = std::move(block);
  screen.FillRewards(albumId, *drops);
  screen.Animator->SetInteger("SelectedPack", packIndex + 1);
  for (int index = 0; index < static_cast<int>(screen.Pack.size()); ++index) {
    screen.Pack[static_cast<std::size_t>(index)].SelectToOpen(index == packIndex);
  }
  screen.audioService->PlaySfx(screen.audioCatalog->CollectionPackOpen);
  co_await base::RealSeconds(1);
  screen.audioService->PlaySfx(screen.audioCatalog->CollectionItemAppears);
}

void CollectionsPackOpeningScreenPresenter::FillRewards(int albumId, const std::vector<shared::StickerDrop>& drops) {
  ClearScreen();
  const auto album = stickerCollectionService->GetStickerCollectionAlbum(albumId);
  if (!album) return;
  const shared::StickerAlbumDefinition& definition = album->StickerAlbumDefinition;
  for (const shared::StickerChapterDefinition& chapter : definition.Chapters) {
    auto* target = viewLoader->Build("stickers/ChapterTarget", *ChapterTargets).Get<StickerTargetView>();
    target->Init(definition.AlbumName, chapter.ChapterName);
    chapterTargetMap[chapter.ChapterId] = target;
  }
  for (const shared::StickerDrop& drop : drops) AddSticker(*album, drop);
  ArrangeRows();
}

void CollectionsPackOpeningScreenPresenter::AddSticker(const shared::StickerCollectionAlbum& album,
                                                       const shared::StickerDrop& drop) {
  const shared::StickerAlbumDefinition& definition = album.StickerAlbumDefinition;
  const auto sticker = stickerCollectionService->GetStickerDefinition(definition.AlbumId, drop.StickerId);
  const auto* chapter =
      sticker ? shared::StickerCollectionExtensions::GetChapterDefinition(definition, sticker->ChapterId) : nullptr;
  const std::size_t row = rewardStickers.size() / RewardsPerRow;
  if (!chapter || row >= RewardContainer.size()) return;
  const bool isNew = !drop.DuplicatePoints;
  auto& widget = *viewLoader->Build("stickers/PackSticker", RewardContainer[row]).Get<CollectionsStickerItemWidget>();
  widget.Init(definition.AlbumName, chapter->ChapterName, *sticker, true, isNew, true, true, drop.DuplicatePoints);
  widget.ButtonClicked.Subscribe(
      *this, [this, zoom = interfaces::CollectionsStickerZoomScreenUiData{
                        {}, definition.AlbumId, definition.AlbumName, chapter->ChapterName, *sticker, true, isNew}] {
        uiSystem->Open(uiCatalog->CollectionsStickerZoomScreen, UiCanvasList::ForegroundScreens, zoom);
      });
  rewardStickers.push_back(&widget);
}

// Centres the rows, however many there are.
void CollectionsPackOpeningScreenPresenter::ArrangeRows() {
  const auto rows = static_cast<float>((rewardStickers.size() + RewardsPerRow - 1) / RewardsPerRow);
  for (std::size_t row = 0; row < RewardContainer.size(); ++row) {
    RewardContainer[row].SetAnchoredPosition({0, RowHeight * ((rows - 1) / 2 - static_cast<float>(row))});
  }
  Rewards->SetScale(std::min(1.0f, RowsWithRoom / std::max(rows, 1.0f)));
}

void CollectionsPackOpeningScreenPresenter::ShowRewards() {
  Animator->SetTrigger("ShowRewards");
  blockUntilReveal.reset();
  for (std::size_t row = 0; row < RewardContainer.size(); ++row) {
    RewardContainer[row].SetActive(false);
    if (row * RewardsPerRow >= rewardStickers.size()) continue;
    base::CallAfter(WhileOpen(), ShowStickerDelay * static_cast<float>(RewardsPerRow * row), [this, row] {
      RewardContainer[row].SetActive(true);
    }).Forget();
  }
  for (std::size_t index = 0; index < rewardStickers.size(); ++index) {
    base::CallAfter(WhileOpen(), ShowStickerDelay * static_cast<float>(index), [this, index] {
      audioService->PlaySfx(audioCatalog->CollectionItemAppears);
      rewardStickers[index]->Reveal();
    }).Forget();
  }
  base::CallAfter(WhileOpen(), ShowStickerDelay * static_cast<float>(rewardStickers.size()) + PauseBeforeButton,
                  [this] { Animator->SetTrigger("ShowCollectButton"); })
      .Forget();
}

void CollectionsPackOpeningScreenPresenter::Collect() {
  Animator->SetTrigger("CloseScreen");
  SetInteractable(false);
  RewardTargetDuplicates->Appear();
  for (const auto& [chapterId, target] : chapterTargetMap) target->Appear();
  for (const CollectionsStickerItemWidget* sticker : rewardStickers) {
    TargetOf(*sticker).GetNode().SetActive(true);
    sticker->GetNode().SetParent(*Flights, engine::Keep::World);
  }
  for (std::size_t index = 0; index < rewardStickers.size(); ++index) {
    base::CallAfter(WhileOpen(), PauseBeforeFlights + StickerCollectDelay * static_cast<float>(index), [this, index] {
      SendToAlbum(*rewardStickers[index]);
    }).Forget();
  }
  base::CallAfter(WhileOpen(), PauseBeforeFlights + StickerFlyTimeDelay * static_cast<float>(rewardStickers.size()),
                  [this] { CloseScreen(); })
      .Forget();
}

StickerTargetView& CollectionsPackOpeningScreenPresenter::TargetOf(const CollectionsStickerItemWidget& sticker) const {
  if (sticker.GetDuplicatePoints()) return *RewardTargetDuplicates;
  return *chapterTargetMap.at(sticker.GetStickerDefinition().ChapterId);
}

void CollectionsPackOpeningScreenPresenter::SendToAlbum(CollectionsStickerItemWidget& sticker) {
  audioService->PlaySfx(audioCatalog->CollectionItemFly);
  engine::Node& node = sticker.GetNode();
  node.SetAsLastSibling();
  if (!sticker.GetDuplicatePoints()) {
    sticker.PlaceInCollection();
    engine::JumpTo(node, Flights->ToLocal(TargetOf(sticker).GetNode().GetPosition()), 5, 1, StickerFlyTimeDelay)
        .SetEase(engine::Ease::OutQuad)
        .OnComplete([&target = TargetOf(sticker)] { target.Receive(); });
    return;
  }
  const bool isPrecious = sticker.GetStickerDefinition().Rarity > StickerRarity::Rare;
  messageBus->Publish(FlyingRewardsMessages::ShowTransforms{
      {},
      {ItemConstants::StickerDuplicatePoint, 1},
      &node,
      &RewardTargetDuplicates->GetNode(),
      isPrecious ? interfaces::FlyingRewardsStyle::MultiplePlenty : interfaces::FlyingRewardsStyle::MultipleFew});
  node.SetActive(false);
}

void CollectionsPackOpeningScreenPresenter::CloseScreen() {
  Close();
  stickerCollectionService->CheckForCompletion().Forget();
}

void CollectionsPackOpeningScreenPresenter::OnClosed() {
  blockUntilReveal.reset();
  ClearScreen();
}

void CollectionsPackOpeningScreenPresenter::ClearScreen() {
  for (const CollectionsStickerItemWidget* sticker : rewardStickers) sticker->GetNode().Destroy();
  rewardStickers.clear();
  ChapterTargets->DestroyChildren();
  chapterTargetMap.clear();
  RewardTargetDuplicates->GetNode().SetActive(false);
}

}  // namespace meta_ui
