#include "meta_ui/album/chapter_overview.h"

#include <algorithm>

#include "base/log.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/texts/loca_keys.h"

namespace meta_ui {

using interfaces::AlbumViewState;
using interfaces::PreferredAlbumViewState;
using interfaces::UiCanvasList;
using shared::StickerCollectionExtensions;
using shell::LocaKeyHelper;

namespace {

// Null when the player's album doesn't have it: a short album leaves chapters out.
const shared::StickerChapterProgress* FindChapter(const interfaces::CollectionsStickerOverviewScreenUiData& chapter) {
  return chapter.AlbumProgress
             ? StickerCollectionExtensions::GetChapterProgress(*chapter.AlbumProgress, chapter.ChapterId)
             : nullptr;
}

}  // namespace

void CollectionsChapterOverviewItem::OnFirstFrame() {
  Button->Clicked.Subscribe(*this, [this] {
    uiSystem->OpenMultipleCloseAllOthers({&uiCatalog->CollectionsStickerOverviewScreen}, UiCanvasList::Screens,
                                         {chapter});
  });
}

void CollectionsChapterOverviewItem::Init(const shared::StickerCollectionAlbum& album, Chapter newChapter,
                                          int newStickerCount) {
  chapter = std::move(newChapter);
  const auto& definition = album.StickerAlbumDefinition;
  const std::string& name =
      StickerCollectionExtensions::GetChapterDefinition(definition, chapter.ChapterId)->ChapterName;
  ChapterTitleText->SetKey(LocaKeyHelper::GetStickerChapterName(name));
  IconImage->SetChapterIcon(definition.AlbumName, name);

  const auto* progress = FindChapter(chapter);
  const int collected = progress ? StickerCollectionExtensions::GetCollectedStickerCount(*progress) : 0;
  ProgressBar->InitTextTemplate(collected, static_cast<int>(album.GetStickerForChapter(chapter.ChapterId).size()),
                                "{0}/{1}");
  NotificationBadge->GetNode().SetActive(newStickerCount > 0);
  if (newStickerCount > 0) NotificationBadge->InitWithAmount(newStickerCount);
  // The number of new stickers takes its place.
  Tick->SetActive(newStickerCount == 0);

  const bool isClickable = chapter.AlbumViewState == AlbumViewState::OldAlbum || progress;
  const bool isComplete = !progress || collected == progress->TotalStickers;
  Button->SetInteractable(isClickable);
  for (engine::LayerComposition* layers : LayerComposition)
    layers->SetActiveLayer(!isClickable ? "Disabled" : isComplete ? "Enabled" : "Cleared");
}

void CollectionsChapterOverviewScreenPresenter::OnLoaded() {
  const auto home = [this] { BackToHomeScreen(); };
  const auto explain = [this] { uiSystem->Open(uiCatalog->CollectionsInfoScreen, UiCanvasList::Screens); };
  CollectionsHeaderBarPresenter& header = *AlbumHeader->HeaderBar;
  for (const auto* button : {&header.BackButton, &header.HomeButton, &HeaderBarNoSeasonActive->CloseButton})
    (*button)->Clicked.Subscribe(*this, home);
  for (const auto* button : {&header.InfoButton, &HeaderBarNoSeasonActive->InfoButton})
    (*button)->Clicked.Subscribe(*this, explain);
}

void CollectionsChapterOverviewScreenPresenter::BackToHomeScreen() {
  uiSystem->OpenMultipleCloseAllOthers({&uiCatalog->HomeScreen}, UiCanvasList::Screens);
}

bool CollectionsChapterOverviewScreenPresenter::BackButtonPressed() {
  BackToHomeScreen();
  return true;
}

void CollectionsChapterOverviewScreenPresenter::OnOpened() {
  messageBus->Subscribe<interfaces::StickerCollectionMessages::ProgressUpdated>(WhileOpen(),
                                                                                [this](const auto&) { Refresh(); });
}

void CollectionsChapterOverviewScreenPresenter::OnSetUiData() {
  Refresh();
  if (UiData && !UiData->UiReferrer.empty())
    tracker->EnterScreen(GetUiViewDefinition()->UiViewName, UiData->UiReferrer);
}

void CollectionsChapterOverviewScreenPresenter::OnBeforeClose() {
  if (!currentAlbumName.empty()) stickerAssets->UnloadAlbum(currentAlbumName);
}

void CollectionsChapterOverviewScreenPresenter::Refresh() {
  if (!UiData) return;
  ListContainer->DestroyChildren();
  AlbumHeader->Clear();
  currentAlbumName.clear();

  const auto shown = FindAlbum();
  AlbumHeader->GetNode().SetActive(shown.has_value());
  HeaderBarNoSeasonActive->GetNode().SetActive(!shown);
  if (!shown) {
    CollectionsBottomBarPresenter->SetState(meta_ui::CollectionsBottomBarPresenter::State::NoActiveSeason);
    return LayerComposition->SetActiveLayer("NoActiveAlbum");
  }
  ShowState(*shown);
  const auto album = stickerCollectionService->GetStickerCollectionAlbum(shown->AlbumId);
  if (!album) return base::LogError("The design has no album {}", shown->AlbumId);
  currentAlbumName = album->StickerAlbumDefinition.AlbumName;
  AlbumHeader->HeaderBar->HeaderText->SetKey(LocaKeyHelper::GetStickerAlbumName(currentAlbumName));
  AddChapters(*album, *shown);
}

std::optional<CollectionsChapterOverviewScreenPresenter::Album> CollectionsChapterOverviewScreenPresenter::FindAlbum()
    const {
  const auto copy = [](const shared::StickerAlbumProgress* progress) {
    return progress ? std::make_optional(*progress) : std::nullopt;
  };
  Album shown;
  if (UiData->PreferredViewState == PreferredAlbumViewState::OldAlbum) {
    shown.AlbumId = shown.SubAlbumId = UiData->OldAlbumId.value();
    shown.AlbumViewState = AlbumViewState::OldAlbum;
    shown.AlbumProgress = copy(stickerCollectionService->GetOldAlbumProgress(shown.AlbumId));
    return shown;
  }
  const auto* season = stickerCollectionService->GetCurrentSeasonProgress();
  if (!season) return std::nullopt;
  shown.AlbumId = season->AlbumId;
  shown.SubAlbumId = season->CurrentAlbumProgress.SubAlbumId;
  shown.AlbumViewState = StickerCollectionExtensions::AllChapterCompleted(season->CurrentAlbumProgress)
                             ? AlbumViewState::RunningAlbumComplete
                             : AlbumViewState::RunningAlbum;
  shown.AlbumProgress = season->CurrentAlbumProgress;
  if (UiData->PreferredViewState == PreferredAlbumViewState::ActiveMainAlbum) {
    shown.SubAlbumId = season->AlbumId;
    // The main album is full already, and a short one is running.
    if (const auto* full = stickerCollectionService->GetOldAlbumProgress(season->AlbumId)) shown.AlbumProgress = *full;
  }
  return shown;
}

void CollectionsChapterOverviewScreenPresenter::ShowState(const Album& shown) {
  using State = meta_ui::CollectionsBottomBarPresenter::State;
  const bool isRunning = shown.AlbumViewState == AlbumViewState::RunningAlbum;
  LayerComposition->SetActiveLayer(isRunning ? "RunningAlbum" : "OldAlbum");
  if (shown.AlbumViewState == AlbumViewState::OldAlbum)
    return CollectionsBottomBarPresenter->SetState(State::ChapterOverviewOldAlbum);
  CollectionsBottomBarPresenter->SetState(isRunning ? State::ChapterOverviewRunningAlbum
                                                    : State::ChapterOverviewRunningAlbumComplete);
  AlbumHeader->ShowSeason(stickerCollectionService->GetCurrentSeasonProgress()->EndDate,
                          shown.SubAlbumId != shown.AlbumId);
  if (isRunning) {
    AlbumHeader->ShowReward(stickerCollectionService->GetAlbumCompletionReward(shown.AlbumId, shown.SubAlbumId),
                            shown.AlbumProgress->RewardCollected);
  }
}

void CollectionsChapterOverviewScreenPresenter::AddChapters(const shared::StickerCollectionAlbum& album,
                                                            const Album& shown) {
  const std::set<int> unseen = stickerCollectionService->GetUnseenSticker(shown.AlbumId);
  for (const auto& definition : album.StickerAlbumDefinition.Chapters) {
    Album chapter = shown;
    chapter.ChapterId = definition.ChapterId;
    const auto* progress = FindChapter(chapter);
    const auto newStickers = !progress ? 0
                                       : std::count_if(progress->StickerIds.begin(), progress->StickerIds.end(),
                                                       [&](int sticker) { return unseen.contains(sticker); });
    viewLoader->Build("album/Chapter", *ListContainer)
        .Get<CollectionsChapterOverviewItem>()
        ->Init(album, std::move(chapter), static_cast<int>(newStickers));
  }
}

}  // namespace meta_ui
