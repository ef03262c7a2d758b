#pragma once

#include "base/event.h"
#include "games/romme/model/romme_client_model.h"
#include "games/romme/romme_ids.h"
#include "games/romme/table/hand_meld_controller.h"
#include "games/romme/table/romme_pile_view.h"

namespace romme {

// The player's own hand. He sorts it with the finger, chooses cards for a meld, and lays down what lies together. The
// interaction controller says what the finger does.
class RommeLocalPlayerHandPileView final : public RommePileView {
 public:
  base::Event<> CardSelectionUpdated;
  // The button above these cards was pressed.
  base::Event<const RommeCards&> CreateMeldTriggered;

  // In the order that they would have as a meld.
  const std::vector<RommeCardView*>& GetSelectedCards() const { return selectedCards; }
  RommeCards GetSelectedCardValues() const;
  // Null unless exactly one card is selected.
  RommeCardView* GetSingleSelectedCard() const { return selectedCards.size() == 1 ? selectedCards.front() : nullptr; }
  void SelectCardView(RommeCardView& card, bool select);
  void DeselectCardViews();

  // The card is under the finger.
  void HandlePointerDown(RommeCardView& card);
  void HandleDrag(RommeCardView& card);
  void HandlePointerUp(RommeCardView& card);
  // Whether a card is being dragged, in the hand or outside it.
  void SetDragInteraction(bool isDragging);
  bool IsDragInteraction() const { return isDragInteraction; }

  void UpdateCreateMeldButtons();
  void DeactivateCreateMeldButtons() { handMeldController.ActivateMeldButtons(false); }
  // The face of one of its cards has become known.
  void CardValueChanged();
  void EnableCardInteraction(bool enable);

  void SaveSortedCardsSnapshot();
  void ApplySortedCardsSnapshot() { ApplySortedCardsSnapshot(std::vector<int>{sortedCardsSnapshot}); }
  void ApplySort(const RommeCards& cards);
  // By suits and ranks where no order is given.
  void Sort(const CardOrder& order) override;

  void AddCardView(match::PileCardView& cardView, const match::CardMove& move) override;
  void RemoveCardView(match::PileCardView& cardView, const match::CardMove& move) override;
  void UpdateLayout(float animationTimeMultiplier) override;

 private:
  void OnCreated() override;
  void OnFirstFrame() override;
  void OnUpdate() override;
  void ApplySortedCardsSnapshot(const std::vector<int>& ids);
  // False when they can't become a meld.
  bool ArrangeSelectedCards();
  int GetPositionIndex(const RommeCardView& card) const;
  void ShowReplacedJokers(const std::vector<int>& ids);
  void PublishCards();

  engine::Children<CreateMeldButton> CreateMeldButtons;
  BOOST_DESCRIBE_CLASS(RommeLocalPlayerHandPileView, (RommePileView), (), (), (CreateMeldButtons))

  HandMeldController handMeldController{CreateMeldButtons};
  std::vector<RommeCardView*> selectedCards;
  std::vector<int> sortedCardsSnapshot;
  // The width that the cards are spread over.
  float laidOutWidth = 0;
  // For the current press.
  bool isDragInteraction = false;
  bool wrongInteractionWarningTriggered = false;
  RommeCardView* lastSelectedCardView = nullptr;

  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<RommeAudioCatalog> rommeAudioCatalog;
  base::Inject<RommeClientModel> rommeClientModel;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace romme
