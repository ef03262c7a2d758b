#include "games/romme/table/meld_area_presenter.h"

#include <fmt/format.h>

#include "engine/motion/node_tweens.h"
#include "engine/views/attributes.h"
#include "games/romme/table/romme_view_utils.h"

namespace romme {

using match::CardMove;

void MeldAreaPresenter::Configure(engine::Attributes& attributes) {
  maxScaleMelds = attributes.Number("max-scale", maxScaleMelds);
  animationTimeMeldMove = attributes.Number("time", animationTimeMeldMove);
  meldPileMargin = attributes.GetVec2("margin", meldPileMargin);
}

void MeldAreaPresenter::OnBeforeOpen() {
  meldAreaLayouter.emplace(*MeldsContainer, meldPileMargin, maxScaleMelds, animationTimeMeldMove);
  MeldsContainer->SetScale(maxScaleMelds);
  messageBus->Subscribe<Messages::MeldCreated>(WhileOpen(), [this](const auto& message) { OnMeldCreated(message); });
  messageBus->Subscribe<Messages::MeldExtended>(WhileOpen(), [this](const auto& message) { OnMeldExtended(message); });
  messageBus->Subscribe<Messages::CardSelectionUpdated>(
      WhileOpen(), [this](const auto& message) { OnCardSelectionUpdated(message); });
  messageBus->Subscribe<Messages::CardDiscarded>(WhileOpen(), [this](const auto&) { RemoveBoardHighlightsOnce(); });
  messageBus->Subscribe<Messages::CleanEmptyMelds>(WhileOpen(), [this](const auto&) {
    DestroyMelds(true);
    Arrange();
  });
  messageBus->Subscribe<Messages::ResetPiles>(WhileOpen(), [this](const auto&) { DestroyMelds(false); });
  messageBus->Subscribe<Messages::CompressCompletedMelds>(WhileOpen(), [this](const auto&) {
    for (RommeMeldPileView* meld : GetMelds()) meld->CompressLayout(1);
  });
  messageBus->Subscribe<Messages::RemoveBoardCardHighlights>(WhileOpen(), [this](const auto&) {
    for (RommeMeldPileView* meld : GetMelds()) meld->RemoveBoardHighlights();
  });
  messageBus->Subscribe<match::CoreGameMessages::ActivePlayerChanged>(
      WhileOpen(), [this](const auto&) { removeBoardHighlightsTriggered = false; });
}

void MeldAreaPresenter::OnClosed() {
  DestroyMelds(false);
  meldAreaLayouter.reset();
}

// The area is as wide as the screen allows.
void MeldAreaPresenter::OnUpdate() {
  if (MeldsContainer->GetSize() != arrangedSize) Arrange();
}

std::vector<RommeMeldPileView*> MeldAreaPresenter::GetMelds() const {
  std::vector<RommeMeldPileView*> melds;
  for (match::PileView* pile : pilesManager->GetPileViewsByType(static_cast<int>(RommePileType::Meld))) {
    melds.push_back(static_cast<RommeMeldPileView*>(pile));
  }
  return melds;
}

RommeMeldPileView& MeldAreaPresenter::GetMeldView(int index) {
  if (RommePileView* known = pilesManager->GetPileView(RommePileType::Meld, index)) {
    return static_cast<RommeMeldPileView&>(*known);
  }
  auto& meld = *viewLoader->Build(rommeUiCatalog->MeldPilePrefab, *MeldsContainer).Get<RommeMeldPileView>();
  meld.PileIndex = index;
  meld.GetNode().SetName(fmt::format("MeldView_{}", index));
  meld.MeldUpdated.Subscribe(*this, [this] { Arrange(); });
  pilesManager->RegisterPileView(meld);
  return meld;
}

void MeldAreaPresenter::DestroyMelds(bool onlyEmptyOnes) {
  for (RommeMeldPileView* meld : GetMelds()) {
    if (onlyEmptyOnes && meld->AmountCards() > 0) continue;
    meld->MeldUpdated.Clear();
    pilesManager->UnregisterPileView(*meld);
    meld->GetNode().Destroy();
  }
}

void MeldAreaPresenter::Arrange() {
  arrangedSize = MeldsContainer->GetSize();
  if (meldAreaLayouter) meldAreaLayouter->Arrange(GetMelds(), pileLayouterSettings->MoveInstant);
}

void MeldAreaPresenter::RemoveBoardHighlightsOnce() {
  if (std::exchange(removeBoardHighlightsTriggered, true)) return;
  messageBus->Publish(Messages::RemoveBoardCardHighlights{});
}

void MeldAreaPresenter::OnMeldCreated(const Messages::MeldCreated& message) {
  RemoveBoardHighlightsOnce();
  RommeMeldPileView& meld = GetMeldView(message.MeldIndex);
  RommePileView* source = message.Cards.empty() ? nullptr : pilesManager->GetPileForCard(message.Cards.front().Id);
  for (const RommeCardVo& card : message.Cards) {
    pilesManager->MoveCardToPile(&cardViewFactory->GetCardView(card), &meld, CardMove{.UpdateLayout = false});
  }
  const float multiplier = RommeViewUtils::GetAnimationTimeMultiplierByPile(source, nullptr);
  meldAreaLayouter->AnimationTimeMultiplier = multiplier;
  meld.UpdateLayout(multiplier);
  meldAreaLayouter->AnimationTimeMultiplier = 1;
  if (source) source->UpdateLayout(1);
}

void MeldAreaPresenter::OnMeldExtended(const Messages::MeldExtended& message) {
  const MoveCardAction& move = message.MoveCardAction;
  if (!move.Card || !move.Target) return;
  RemoveBoardHighlightsOnce();
  pilesManager->MoveCardToPile(&cardViewFactory->GetCardView(*move.Card), &GetMeldView(move.Target->Index),
                               CardMove{.Position = move.PositionIndex});
  if (move.ReplacedJokerCardId < 0) return;
  pilesManager->MoveCardToPile(move.ReplacedJokerCardId,
                               {RommePileType::PlayerHand, message.ReplaceJokerPlayerHandIndex});
}

void MeldAreaPresenter::OnCardSelectionUpdated(const Messages::CardSelectionUpdated& message) {
  const auto& selected = message.SelectedCards;
  const RommeCardView* card = selected.empty() ? message.CardDragging : selected.front();
  const bool hasCard = selected.size() == 1 || message.CardDragging;
  for (RommeMeldPileView* meld : GetMelds()) {
    meld->ResetPossibleAddCardActions();
    if (!hasCard) continue;
    meld->ShowPossibleAddCardActions(rommeClientModel->GetAllowedMoveCardActions(card->GetId(), meld->GetPile()),
                                     nullptr);
  }
}

}  // namespace romme
