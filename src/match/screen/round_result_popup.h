#pragma once

#include "foundation/view_loader.h"
#include "interfaces/audio.h"
#include "match/connection/match_model.h"
#include "match/screen/continue_count_down.h"
#include "match/screen/player_profiles.h"
#include "match/screen/player_result_widget.h"
#include "match/widgets/table_mark.h"
#include "shell/widgets/buttons.h"

namespace match {

// How a match stands. Lists have an entry for each seat in the order of the service; places count from 0.
struct RoundResultPopupUiData : foundation::IUiData {
  struct Round {
    std::vector<int> Placement, Scores;
    // The winner has laid down all his cards in one go.
    bool IsHandRummy = false;
  };

  std::shared_ptr<match::MatchModel> MatchModel;
  int LocalPlayerIndex = 0;
  int NumberOfRounds = 1;
  // The round that is being played or has just ended.
  int RoundIndex = 0;
  // The rounds that are over.
  std::vector<Round> Rounds;
  std::vector<int> GamePlaces, GameScores;
  // How many cards the players had left, in games where that counts.
  std::vector<int> CardAmounts;
  bool IsGameOver = false;
  // At the end of a match the players get medals, instead of a crown for the winner.
  bool HasMedals = false;
  // Seconds until the medals or the crown are shown, so that everybody sees the last round first.
  double WinnerDelay = 3;
  // When the others stop waiting for the player to continue.
  std::optional<base::TimePoint> TimeToClose;
  // Empty when the player has opened the scores himself: then nobody is waiting for him.
  std::function<void()> PressedContinueAction;
};

// A player above his scores.
class ScoredPlayerWidget final : public PlayerResultWidget {
 public:
  // How many cards he held at the end of the round. 0 shows nothing.
  void SetCardAmount(int amount);
  void SetHighlights(bool isRoundWinner, bool isGameLeader, bool isGameWinner);
  // From 1 for the winner; 0 takes the medal away.
  void SetRank(int rank);
  // For popups without a list of scores.
  void SetScore(int score);

 private:
  engine::Child<engine::Node> CardAmount, GameLeader;
  engine::Child<engine::Text> TextCardAmount;
  engine::OptionalChild<engine::Text> ScoreText;
  engine::Child<match::TableMark> RoundWinner, GameWinner, Medal;
  engine::Children<engine::Node> MedalOfRank;
  BOOST_DESCRIBE_CLASS(ScoredPlayerWidget, (PlayerResultWidget), (), (),
                       (CardAmount, GameLeader, TextCardAmount, ScoreText, RoundWinner, GameWinner, Medal, MedalOfRank))
};

// A line of scores, one column for each player.
class RoundScoresWidget final : public engine::Component {
 public:
  // `roundIndex` is -1 for the total, which has no number.
  void InitBlank(int numberOfPlayers, int roundIndex);
  // The best player gets a crown, unless all are equal.
  void FillValues(const std::vector<int>& placements, const std::vector<int>& scores, bool isHandRummy);

 private:
  engine::OptionalChild<engine::Text> TextRoundNumber;
  engine::OptionalChild<engine::Node> BackgroundOdd;
  engine::Children<engine::Node> PlayerContainer, LeaderIcon, HandRummyIcon;
  engine::Children<engine::Text> RoundScoreText;
  BOOST_DESCRIBE_CLASS(RoundScoresWidget, (), (), (),
                       (TextRoundNumber, BackgroundOdd, PlayerContainer, LeaderIcon, HandRummyIcon, RoundScoreText))
};

// The scores: during the match, after each round until all players go on, and at the end with its winner. A match of
// one round has no list.
class RoundScoresPopupPresenter final : public foundation::UiPresenterWith<RoundResultPopupUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnSetUiData() override;
  void OnClosed() override { Continue(); }

  bool IsDuringGameplay() const { return !UiData->PressedContinueAction; }
  int NumberOfPlayers() const { return static_cast<int>(UiData->MatchModel->Match.PlayerOrder.size()); }
  // The widgets are in the order of the seats, the local player first.
  std::size_t SeatAt(std::size_t place) const;
  std::vector<int> FromLocalPlayer(const std::vector<int>& bySeat) const;

  void ShowHeader();
  void ShowPlayers();
  void ShowRounds();
  void ShowWinner();
  void ShowGameResult();
  void OnContinueButton();
  void Continue();

  engine::OptionalChild<engine::Text> HeaderText;
  engine::Child<engine::Text> WinnerText;
  engine::Children<ScoredPlayerWidget> PlayerResultWidget;
  engine::OptionalChild<engine::Node> RoundResultListRowContainer;
  engine::OptionalChild<RoundScoresWidget> TotalResultRow;
  engine::Child<shell::GenericButton> ContinueButton;
  BOOST_DESCRIBE_CLASS(RoundScoresPopupPresenter, (), (), (),
                       (HeaderText, WinnerText, PlayerResultWidget, RoundResultListRowContainer, TotalResultRow,
                        ContinueButton))

  bool hasContinued = false;
  ContinueCountDown countDown;
  PlayerProfiles profiles;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
};

}  // namespace match
