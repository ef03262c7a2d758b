#pragma once

#include "foundation/ui_system.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/skat_ids.h"
#include "games/skat/skat_tables.h"
#include "interfaces/inventory.h"
#include "match/gameplay/match_messages.h"
#include "match/widgets/score_name_list_widget.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/progress.h"

// The small panels in the corner of the table. A press on any of them shows the scores of all rounds.
namespace skat {

class ScorePanelPresenter : public foundation::UiChildPresenter {
 protected:
  void OnLoaded() override;
  void OnBeforeOpen() override;

  virtual void OnGameDataLoaded(const match::MatchModel&) {}
  virtual void OnRoundStarted(const SkatLocalModel& model) = 0;
  virtual void OnCurrentPlayerChanged(const SkatLocalModel& model) = 0;

  // Until the next match.
  void SwitchOff();
  // Both of the running match; null before its first round.
  const std::shared_ptr<const SkatLocalModel>& GetLocalModel() const { return localModel; }
  const std::shared_ptr<match::MatchModel>& GetMatchModel() const { return matchModel; }
  void Show(bool show) { GetNode().SetActive(show && !isSwitchedOff); }

  base::Inject<shell::L10N> l10n;
  base::Inject<foundation::IMessageBus> messageBus;

 private:
  void OnOpenDetailsButton();

  engine::Child<engine::Button> OpenDetailsButton;
  engine::Child<engine::Text> RoundsText;
  BOOST_DESCRIBE_CLASS(ScorePanelPresenter, (foundation::UiChildPresenter), (), (), (OpenDetailsButton, RoundsText))

  bool isSwitchedOff = false;
  std::shared_ptr<const SkatLocalModel> localModel;
  std::shared_ptr<match::MatchModel> matchModel;
  match::PlayerProfiles profiles;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<SkatUiCatalog> skatUiCatalog;
};

// One number per seat, the local player's first.
class ScoreListWidget final : public engine::Component {
 public:
  void InitGame(const SkatLocalModel& model);
  void InitRound(const SkatLocalModel& model, int roundIndex, bool showCentSkat,
                 const shared::SkatTableDefinition& table);
  void FillBlank(const SkatLocalModel& model);
  float GetWidthAt(std::size_t place) { return Text[place].GetPreferredSize().x; }

 private:
  void Fill(const SkatLocalModel& model, const std::function<std::string(std::size_t seat)>& textOf);

  engine::Children<engine::Text> Text;
  BOOST_DESCRIBE_CLASS(ScoreListWidget, (), (), (), (Text))
};

// What the player would have if he left now, at Cent Skat tables.
class SkatCoreGameCentSkatPanelPresenter final : public ScorePanelPresenter {
  static constexpr float CountTime = 1;

  void OnGameDataLoaded(const match::MatchModel& matchModel) override;
  void OnRoundStarted(const SkatLocalModel& model) override;
  void OnCurrentPlayerChanged(const SkatLocalModel& model) override;
  int GetPlayerBalance() const;

  engine::Child<engine::Text> BalanceText;
  engine::Child<shell::AnimateCountTextWidget> BalanceValueText;
  BOOST_DESCRIBE_CLASS(SkatCoreGameCentSkatPanelPresenter, (ScorePanelPresenter), (), (),
                       (BalanceText, BalanceValueText))

  shared::SkatTableDefinition skatTableDefinition;
  // The stake that the player has paid for this table.
  shared::Item pointItem;
  base::Inject<SkatTableGroupProvider> tableGroupProvider;
  base::Inject<interfaces::IInventoryService> inventoryService;
};

// The scores of the match, from the deal to the announcement.
class SkatCoreGamePointsPanelPresenter final : public ScorePanelPresenter {
  void OnBeforeOpen() override;
  void OnGameDataLoaded(const match::MatchModel& matchModel) override;
  void OnRoundStarted(const SkatLocalModel& model) override;
  void OnCurrentPlayerChanged(const SkatLocalModel& model) override;
  void ShowNames();

  engine::Child<match::ScoreNameListWidget> ScoreNameListWidget;
  engine::Child<skat::ScoreListWidget> ScoreListWidget;
  BOOST_DESCRIBE_CLASS(SkatCoreGamePointsPanelPresenter, (ScorePanelPresenter), (), (),
                       (ScoreNameListWidget, ScoreListWidget))
};

// The card points of the player, or of both defenders, while cards are played.
class SkatCoreGameOwnScorePanelPresenter final : public ScorePanelPresenter {
  static constexpr double UpdateDelay = 0.4;

  void OnRoundStarted(const SkatLocalModel& model) override { RefreshScore(model); }
  void OnCurrentPlayerChanged(const SkatLocalModel& model) override;
  void RefreshScore(const SkatLocalModel& model);

  engine::Child<engine::Text> OwnScoreText, OwnScoreValueText;
  base::Routine updateText;
  BOOST_DESCRIBE_CLASS(SkatCoreGameOwnScorePanelPresenter, (ScorePanelPresenter), (), (),
                       (OwnScoreText, OwnScoreValueText))
};

}  // namespace skat
