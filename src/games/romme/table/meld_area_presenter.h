#pragma once

#include <optional>

#include "foundation/ui_presenter.h"
#include "games/romme/romme_ids.h"
#include "games/romme/table/meld_area_layouter.h"
#include "games/romme/table/romme_card_view_factory.h"
#include "games/romme/table/romme_piles_manager.h"

namespace romme {

// The melds on the table. Each has a pile of its own, which comes with its first card and goes when it is empty.
//   max-scale="0.8" time="0.25" margin="84 44"
class MeldAreaPresenter final : public foundation::UiChildPresenter {
 public:
  MeldAreaPresenter() { UpdateEveryFrame(); }
  void Configure(engine::Attributes& attributes);

 private:
  using Messages = RommeCoreGameBusMessages;

  void OnBeforeOpen() override;
  void OnClosed() override;
  void OnUpdate() override;
  void OnMeldCreated(const Messages::MeldCreated& message);
  void OnMeldExtended(const Messages::MeldExtended& message);
  void OnCardSelectionUpdated(const Messages::CardSelectionUpdated& message);
  void RemoveBoardHighlightsOnce();

  std::vector<RommeMeldPileView*> GetMelds() const;
  // Makes a new one where there is none.
  RommeMeldPileView& GetMeldView(int index);
  void DestroyMelds(bool onlyEmptyOnes);
  void Arrange();

  engine::Child<engine::Node> MeldsContainer;
  BOOST_DESCRIBE_CLASS(MeldAreaPresenter, (foundation::UiChildPresenter), (), (), (MeldsContainer))

  float maxScaleMelds = 0.8f;
  float animationTimeMeldMove = 0.25f;
  engine::Vec2 meldPileMargin{84, 44};
  std::optional<MeldAreaLayouter> meldAreaLayouter;
  // The size of the area when the melds were last arranged.
  engine::Vec2 arrangedSize;
  // The highlights of earlier turns have been removed in this turn.
  bool removeBoardHighlightsTriggered = false;

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<RommePilesManager> pilesManager;
  base::Inject<RommeCardViewFactory> cardViewFactory;
  base::Inject<RommeClientModel> rommeClientModel;
  base::Inject<RommeUiCatalog> rommeUiCatalog;
  base::Inject<match::PileLayouterSettings> pileLayouterSettings;
};

}  // namespace romme
