#pragma once

#include "backend/config/feature_flags_service.h"
#include "engine/widgets/scroll_view.h"
#include "foundation/ui_system.h"
#include "foundation/view_loader.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/screens/round_calculation.h"
#include "games/skat/screens/score_panels.h"
#include "interfaces/audio.h"
#include "interfaces/card_sprites.h"
#include "match/screen/continue_count_down.h"
#include "match/screen/player_profiles.h"
#include "match/screen/player_result_widget.h"
#include "match/widgets/card_widget.h"

namespace skat {

// A line of the calculation.
class RoundResultPopupListRowView final : public engine::Component {
 public:
  void Init(const RoundCalculation::Row& row, bool hasLineAbove);
  void AppearAfter(float seconds);

 private:
  engine::Child<engine::Node> Line, Sum;
  engine::Child<engine::Text> LabelText, ValueText;
  BOOST_DESCRIBE_CLASS(RoundResultPopupListRowView, (), (), (), (Line, Sum, LabelText, ValueText))
};

// Shows how a round was scored, until all players go on.
class RoundResultPopupPresenter final : public foundation::UiPresenterWith<RoundResultPopupUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnBeforeClose() override;
  void OnSetUiData() override;
  RoundCalculation Calculate() const;
  // Returns how long it takes until all lines are visible.
  float ShowCalculation(const std::vector<RoundCalculation::Row>& rows);
  void ShowPoints(int points);
  void ShowSkat();
  // Rounds without a soloist have less to tell.
  void Arrange(bool hasSoloist, bool hasCalculation);
  void RefreshCentSkatResult();
  void OnContinueButton();

  engine::Child<shell::GenericButton> ContinueButton;
  engine::Children<match::CardWidget> FoundSkatCard, DiscardedSkatCard;
  engine::Child<engine::Text> HeaderText, RoundText, ScorerText, ResultText;
  engine::Child<engine::Node> Panel, SkatContainer, Boxes, CalculationContainer, ListRowContainer,
      CentSkatWinningsContainer, CentSkatResultObolusContainer;
  engine::Child<shell::AnimateCountTextWidget> BalanceValueText;
  engine::Child<engine::Text> CentSkatResultWinnerObolusResultText, CentSkatCalculationText,
      CentSkatCalculationResultText, CentSkatOverallResultText;
  BOOST_DESCRIBE_CLASS(RoundResultPopupPresenter, (), (), (),
                       (ContinueButton, FoundSkatCard, DiscardedSkatCard, HeaderText, RoundText, ScorerText, ResultText,
                        Panel, SkatContainer, Boxes, CalculationContainer, ListRowContainer, CentSkatWinningsContainer,
                        CentSkatResultObolusContainer, BalanceValueText, CentSkatResultWinnerObolusResultText,
                        CentSkatCalculationText, CentSkatCalculationResultText, CentSkatOverallResultText))

  match::ContinueCountDown countDown;
  match::PlayerProfiles profiles;
  engine::Tween counting;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<SkatAudioCatalog> skatAudioCatalog;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<SkatTableGroupProvider> tableGroupProvider;
  base::Inject<interfaces::IInventoryService> inventoryService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
};

// A round in the table of scores.
class FinalScorePopupListRowView final : public engine::Component {
 public:
  void Init(const SkatLocalModel& model, int roundIndex, bool isScored, bool isCentSkat,
            const shared::SkatTableDefinition& table);

 private:
  engine::Child<engine::Node> BackgroundOdd;
  engine::Child<engine::Text> RoundText;
  engine::Child<skat::ScoreListWidget> ScoreListWidget;
  BOOST_DESCRIBE_CLASS(FinalScorePopupListRowView, (), (), (), (BackgroundOdd, RoundText, ScoreListWidget))
  base::Inject<shell::L10N> l10n;
};

// The scores of all rounds, at the end of a match and whenever the player asks for them.
class FinalScorePopupPresenter final : public foundation::UiPresenterWith<FinalScorePopupUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnSetUiData() override;
  void ShowPlayers();
  void ShowScores();
  void ShowRounds();
  std::string GetFinalScore(int seat) const;
  std::size_t SeatAt(std::size_t place) const;
  void OnContinueButton();

  engine::Child<engine::Text> HeaderText;
  engine::Child<shell::GenericButton> ContinueButton;
  engine::Children<match::PlayerResultWidget> PlayerResultWidget;
  engine::Children<engine::Text> FinalGameScoreText, WinLoseText, OpponentLostText;
  engine::Child<engine::Node> WinLoseRatioRow, OpponentLostRow;
  engine::Child<engine::ScrollView> Rounds;
  engine::Child<engine::Node> ListRowContainer;
  BOOST_DESCRIBE_CLASS(FinalScorePopupPresenter, (), (), (),
                       (HeaderText, ContinueButton, PlayerResultWidget, FinalGameScoreText, WinLoseText,
                        OpponentLostText, WinLoseRatioRow, OpponentLostRow, Rounds, ListRowContainer))

  bool isCentSkat = false;
  shared::SkatTableDefinition skatTableDefinition;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<shell::L10N> l10n;
  base::Inject<SkatTableGroupProvider> tableGroupProvider;
  base::Inject<interfaces::IInventoryService> inventoryService;
};

// Tells why this round is a Ramsch.
class RamschStartPopupPresenter final : public foundation::UiPresenterWith<RamschStartPopupUiData> {
 public:
  // It has to be answered.
  bool BackButtonPressed() override { return true; }

 private:
  void OnLoaded() override;
  void OnSetUiData() override;

  engine::Child<shell::GenericButton> ContinueButton;
  engine::Child<engine::Text> HeaderText, ReasonText;
  BOOST_DESCRIBE_CLASS(RamschStartPopupPresenter, (), (), (), (ContinueButton, HeaderText, ReasonText))

  match::ContinueCountDown countDown;
  base::Inject<shell::L10N> l10n;
};

}  // namespace skat
