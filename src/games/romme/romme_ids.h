#pragma once

#include <deque>
#include <string>

#include "base/record.h"
#include "games/romme/model/tutorial_step.h"
#include "interfaces/audio.h"
#include "interfaces/ui_catalog_view.h"

namespace romme {

// The view that explains a step of the lesson.
struct RommeTutorialStepUiViewDefinition : interfaces::UiCatalogView {
  explicit RommeTutorialStepUiViewDefinition(InteractiveTutorialStepEnum step)
      : UiCatalogView(("tutorial/" + base::NameOf(step)).c_str()), TutorialStep(step) {}
  const InteractiveTutorialStepEnum TutorialStep;
};

// The views that only Romme has.
struct RommeUiCatalog {
  using View = interfaces::UiCatalogView;
  using Step = InteractiveTutorialStepEnum;

  RommeUiCatalog();
  // Null for a step without a popup.
  const View* FindTutorialPopup(Step step) const;

  // Views that the table builds as often as it needs them.
  std::string CardViewPrefab = "RommeCard";
  std::string MeldPilePrefab = "RommeMeldPile";

  View HowToMeldPopup{"HowToMeldPopup"};
  View GoingOutPopup{"GoingOutPopup"};
  View SkipTutorialPopup{"SkipTutorialPopup"};
  View RoundResultPopup{"RoundResultPopup"};
  View SingleRoundResultPopup{"SingleRoundResultPopup"};
  std::deque<RommeTutorialStepUiViewDefinition> TutorialSteps;
};

struct RommeAudioCatalog {
  using Clip = interfaces::AudioClipDefinition;
  Clip Shuffle{"Shuffle"}, RevokeBoard{"RevokeBoard"}, Warning{"Warning"}, LastCardWon{"LastCardWon"},
      LastCardLost{"LastCardLost"}, LayoffCleanBoard{"LayoffCleanBoard"},
      LayoffTransitionToScore{"LayoffTransitionToScore"}, LayoffCardScore{"LayoffCardScore"},
      LayoffScoreCountStep1{"LayoffScoreCountStep1"}, LayoffScoreCountStep2{"LayoffScoreCountStep2"},
      LayoffScoreCountStepBonus{"LayoffScoreCountStepBonus"}, LayoffScoreBubbleMovement{"LayoffScoreBubbleMovement"},
      LayoffTransitionResult{"LayoffTransitionResult"}, LayoffScoreCalculation{"LayoffScoreCalculation"};
  Clip DrawCard{"DrawCard", {"DrawCard1", "DrawCard2", "DrawCard3"}},
      SelectCard{"SelectCard", {"SelectCard1", "SelectCard2", "SelectCard3"}},
      CreateMeld{"CreateMeld", {"CreateMeld1", "CreateMeld2"}},
      PlaceCard{"PlaceCard", {"PlaceCard1", "PlaceCard2", "PlaceCard3", "PlaceCard4"}};
};

}  // namespace romme
