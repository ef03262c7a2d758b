#pragma once

#include "foundation/view_loader.h"
#include "games/maumau/model/maumau_popup_data.h"
#include "interfaces/audio.h"
#include "match/screen/continue_count_down.h"
#include "match/screen/player_result_widget.h"
#include "match/widgets/table_mark.h"
#include "shell/widgets/buttons.h"

namespace maumau {

// A player above his scores.
class MauMauPlayerResultWidget final : public match::PlayerResultWidget {
 public:
  // What he held at the end of the round; nothing shows for 0.
  void SetCardAmount(int amount);
  void SetHighlights(bool isRoundWinner, bool isGameLeader, bool isGameWinner);

 private:
  engine::Child<engine::Node> CardAmount, GameLeader;
  engine::Child<engine::Text> TextCardAmount;
  engine::Child<match::TableMark> RoundWinner, GameWinner;
  BOOST_DESCRIBE_CLASS(MauMauPlayerResultWidget, (match::PlayerResultWidget), (), (),
                       (CardAmount, GameLeader, TextCardAmount, RoundWinner, GameWinner))
};

// A line of scores, one column for each player.
class ScoreListWidget final : public engine::Component {
 public:
  // The sum has no number (-1).
  void InitBlank(int numberOfPlayers, int roundIndex);
  // Who was best gets a crown, unless all were equal.
  void FillValues(const std::vector<int>& placements, const std::vector<int>& scores);

 private:
  static std::string ToText(int score);

  engine::OptionalChild<engine::Text> TextRoundNumber;
  engine::OptionalChild<engine::Node> BackgroundOdd;
  engine::Children<engine::Node> PlayerContainer, LeaderIcon;
  engine::Children<engine::Text> RoundScoreText;
  BOOST_DESCRIBE_CLASS(ScoreListWidget, (), (), (),
                       (TextRoundNumber, BackgroundOdd, PlayerContainer, LeaderIcon, RoundScoreText))
};

// The scores: during the match, after each round until all players go on, and at the end with its winner.
class RoundResultPopupPresenter final : public foundation::UiPresenterWith<RoundResultPopupUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  // So that everybody sees the last round before its match is decided.
  static constexpr double WinnerDelay = 3;

  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;
  void OnClosed() override { Continue(); }

  const MauMauCoreGameScoreInfo& Score() const { return UiData->ClientDataModel->CurrentRound().ScoreInfo; }
  bool IsDuringGameplay() const;
  // None before the first round is over.
  int CountCompletedRounds() const;
  // Widgets stand in the order of the seats, the local player first.
  std::size_t SeatAt(std::size_t place) const;
  std::vector<int> FromLocalPlayer(const std::vector<int>& bySeat) const;

  void ShowPlayers();
  void ShowRounds();
  void ShowGameResult();
  void RefreshContinueButton();
  void OnContinueButton();
  // Once for each opening.
  void Continue();

  engine::Child<shell::GenericButton> ContinueButton;
  engine::Child<engine::Text> HeaderText, WinnerText;
  engine::Children<MauMauPlayerResultWidget> PlayerResultWidget;
  engine::Child<engine::Node> RoundResultListRowContainer;
  engine::Child<ScoreListWidget> TotalResultRow;
  BOOST_DESCRIBE_CLASS(RoundResultPopupPresenter, (), (), (),
                       (ContinueButton, HeaderText, WinnerText, PlayerResultWidget, RoundResultListRowContainer,
                        TotalResultRow))

  bool hasContinued = false;
  std::optional<base::TimePoint> closingTime;
  match::ContinueCountDown countDown;
  base::Inject<base::ServerClock> serverClock;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
};

}  // namespace maumau
