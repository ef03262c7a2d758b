#include "meta_ui/trophies/trophy_widgets.h"

#include <algorithm>

#include "engine/views/attributes.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using shared::TrophyCollectionExtensions;
using shared::TrophyDefinition;
using shell::GetFormattedNumber;

void TrophyWidget::Init(const TrophyDefinition& definition, const shared::TrophyProgress* progress) {
  trophyProgress = progress ? std::optional(*progress) : std::nullopt;
  growth.Kill();
  const bool isUnlocked = progress && progress->TrophyLevel.Level >= FirstLevelWon;
  ShowDefinition(definition, isUnlocked);
  if (isUnlocked) {
    const int rank = progress->HighestRank;
    ShowLevel(progress->TrophyLevel.Level);
    if (HighestRankContainer) HighestRankContainer->SetActive(rank >= 0);
    if (HighestRankText) HighestRankText->SetText(GetFormattedNumber(rank + 1));
    if (PlacementIconWidget) PlacementIconWidget->Init(rank);
  }
  const shared::TrophyLevel level = progress ? progress->TrophyLevel : shared::TrophyLevel{};
  ShowPoints(level.Level, level.Points);
}

void TrophyWidget::InitForAnimation(const TrophyDefinition& definition, const shared::TrophyLevel& before,
                                    const shared::TrophyLevel& after) {
  levelBefore = before;
  levelAfter = after;
  growth.Kill();
  ShowDefinition(definition, before.Level >= FirstLevelWon);
  ShowLevel(before.Level);
  ShowPoints(before.Level, before.Points);
}

float TrophyWidget::Play() {
  growth.Kill();
  engine::Sequence steps(*this);
  for (int level = levelBefore.Level; level <= levelAfter.Level; ++level) {
    const int start = level == levelBefore.Level ? levelBefore.Points : 0;
    const int end = level == levelAfter.Level ? levelAfter.Points : PointsOfLevel(level);
    steps.Append([this, level, start] {
      ShowLevel(level);
      ShowPoints(level, start);
    });
    steps.Append(engine::TweenValue(
        *this, [start] { return start; }, [this, level](int points) { ShowPoints(level, points); }, end, 1));
  }
  growth = steps;
  return steps.GetLength();
}

void TrophyWidget::ShowDefinition(const TrophyDefinition& definition, bool isUnlocked) {
  trophyDefinition = definition;
  if (ContainerLocked) ContainerLocked->SetActive(!isUnlocked);
  if (ContainerUnlocked) ContainerUnlocked->SetActive(isUnlocked);
  if (TrophyNameText) TrophyNameText->SetKey(shell::LocaKeyHelper::GetTrophyName(definition.TrophyId));
  for (ItemIconImage* icon : TrophyIcon) icon->SetItem(IconHelper::GetTrophyIcon(definition.TrophyId));
}

void TrophyWidget::ShowLevel(int level) {
  if (LevelText) LevelText->SetText(GetFormattedNumber(level - 1));
}

void TrophyWidget::ShowPoints(int level, int points) {
  const int goal = PointsOfLevel(level);
  // Players at the top level go on collecting points.
  if (ProgressBarWidget) ProgressBarWidget->InitTextTemplate(std::min(points, goal), goal, "{0}/{1}");
}

int TrophyWidget::PointsOfLevel(int level) const {
  const auto* definition = TrophyCollectionExtensions::GetLevelDefinition(trophyDefinition, level);
  return definition ? definition->PointsToNextLevel : 0;
}

void TrophyCollectionTileView::Init(const TrophyDefinition& definition, const shared::TrophyProgress* progress,
                                    bool hasJoined, bool isRunning) {
  if (BannerNew) BannerNew->SetActive(false);
  if (BannerRunning) BannerRunning->SetActive(isRunning && !hasJoined);
  if (BannerJoined) BannerJoined->SetActive(hasJoined);
  if (EventGround) EventGround->SetActive(isRunning || hasJoined);
  TrophyWidget->Init(definition, progress);
}

void TrophyCollectionTileView::OnFirstFrame() {
  GetNode().Get<engine::Button>()->Clicked.Subscribe(*this, [this] {
    messageBus->Publish(
        interfaces::BlimpMessages::Show{{}, l10n->GetText("Tournaments.Message.PlayTournamentsToCollectTrophies")});
  });
}

void TrophyCollectionWidget::Configure(engine::Attributes& attributes) {
  tileView = attributes.Text("tile", "trophies/Tile");
  comingSoonView = attributes.Text("coming-soon", "trophies/ComingSoonTile");
}

void TrophyCollectionWidget::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::TrophyCollectionMessages::Updated>(WhileOpen(), [this](const auto&) {
    if (!userId.empty()) Refresh().Forget();
  });
}

void TrophyCollectionWidget::Init(const std::string& collectionId, const std::string& uid, bool withBanners) {
  // The cups of the player before go at once, since the answer may be long in coming, or fail.
  if (uid != userId) ListContainer->GetContent().DestroyChildren();
  trophyCollectionId = collectionId;
  userId = uid;
  showBanners = withBanners;
  Refresh().Forget();
}

base::Task<> TrophyCollectionWidget::Refresh() {
  const int refresh = ++refreshes;
  const auto collection = co_await trophyCollectionService->GetTrophyCollectionProgressForUser(userId);
  // Only the latest refresh fills the list.
  if (refresh != refreshes) co_return;
  const auto plays = [](const interfaces::TournamentInfoList& tournaments, const std::string& trophyId) {
    return std::ranges::any_of(tournaments, [&](const auto& one) { return one->Tournament->TrophyId == trophyId; });
  };
  const auto running = tournamentsService->GetRunningTournaments();
  const auto joined = tournamentsService->GetJoinedTournaments();
  engine::Node& list = ListContainer->GetContent();
  list.DestroyChildren();
  for (const TrophyDefinition& definition :
       trophyCollectionService->GetTrophyDefinitionsByCollectionId(trophyCollectionId)) {
    const auto* progress =
        TrophyCollectionExtensions::GetTrophyProgress(collection ? &*collection : nullptr, definition.TrophyId);
    viewLoader->Build(tileView, list)
        .Get<TrophyCollectionTileView>()
        ->Init(definition, progress, showBanners && plays(joined, definition.TrophyId),
               showBanners && plays(running, definition.TrophyId));
  }
  viewLoader->Build(comingSoonView, list);
}

}  // namespace meta_ui
