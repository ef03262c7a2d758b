#include "games/skat/screens/round_calculation.h"

#include <fmt/ranges.h>

#include "games/skat/skat_ids.h"
#include "rules/skat/helper.h"

namespace skat {
namespace {

using GameType = SimSkatAnnounceGameTypeAction;
using HandGame = SimSkatAnnounceHandGameAction;
using Multiplier = SimSkatAnnounceMultiplierAction;
using ContraRe = SimSkatAnnounceContraReAction;

constexpr int Nobody = rules::SimPlayer::Invalid.Value;

// Writes the calculation of one round.
class Writer {
 public:
  Writer(const SkatLocalModel& playedModel, const RoundCalculationTexts& usedTexts)
      : model(playedModel), texts(usedTexts), round(playedModel.CurrentRound()), score(round.ScoreInfo) {}

  RoundCalculation Write() {
    if (model.AnnouncedGameType == GameType::Ramsch) {
      WriteRamsch();
    } else if (score.AllPassedInBiddingPhase) {
      calculation.Title = Text("RoundResultPopup.AllPassedInBiddingPhase");
    } else {
      WriteSoloGame();
    }
    WriteScorers();
    return std::move(calculation);
  }

 private:
  std::string Text(const std::string& key) const { return texts.Localize(key); }
  std::string NameWith(const std::string& key, int seat) const {
    return fmt::format("{} ({})", Text(key), texts.PlayerName(seat));
  }
  int PointsOf(int seat) const { return score.Points.at(static_cast<std::size_t>(seat)); }
  template <class Value>
  void Add(std::string label, const Value& value) {
    calculation.Rows.push_back({std::move(label), fmt::format("{}", value)});
  }

  template <class Value>
  void AddSum(std::string label, const Value& value) {
    Add(std::move(label), value);
    calculation.Rows.back().IsSum = true;
  }

  std::string TitleOf(GameType game, HandGame hand, Multiplier multiplier) const {
    std::string title = Text(SkatLocaKeyHelper::GetAnnounceGameKey(game, texts.DeckPrefix));
    if (hand == HandGame::HandGame) title += " " + Text("RoundResultPopup.Hand");
    if (multiplier == Multiplier::Ouvert) title += " " + Text("SkatMultiplier.Ouvert");
    return title;
  }

  void WriteRamsch() {
    calculation.Title = TitleOf(GameType::Ramsch, HandGame::Unknown, Multiplier::Unknown);
    if (score.DurchmarschPlayerIndex == Nobody) {
      WriteRamschLosers();
      // Only players who pay have lost.
      calculation.HasWon = score.RoundScores.at(static_cast<std::size_t>(model.LocalPlayerIndex)) >= 0;
    } else {
      const int winner = score.DurchmarschPlayerIndex;
      Add(NameWith("RoundResultPopup.MarchThrough", winner), PointsOf(winner) - score.PointsInSkat);
      Add(Text("RoundResultPopup.InSkat"), fmt::format("+{}", score.PointsInSkat));
      calculation.HasWon = winner == model.LocalPlayerIndex;
    }
    const auto hands = std::ranges::count(model.AnnouncedHandGame, HandGame::HandGame);
    if (hands > 0) {
      Add(fmt::format("{} × {} ", hands, Text("RoundResultPopup.HandGame")), fmt::format("×{}", 1 << hands));
    }
    if (score.JungfrauPlayerIndex != Nobody) Add(NameWith("RoundResultPopup.Virgin", score.JungfrauPlayerIndex), "×2");
  }

  void WriteRamschLosers() {
    const int most = *std::ranges::max_element(score.Points);
    const int receiver = score.SkatPointReceiverPlayerIndex;
    std::vector<int> losers;
    for (int seat = 0; seat < static_cast<int>(score.Points.size()); ++seat) {
      if (PointsOf(seat) != most) continue;
      losers.push_back(seat);
      Add(texts.PlayerName(seat), most - (seat == receiver ? score.PointsInSkat : 0));
    }
    const std::string points = fmt::format("+{}", score.PointsInSkat);
    if (losers.size() > 1) {
      Add(NameWith("RoundResultPopup.InSkat", receiver), points);
    } else if (losers.front() == receiver) {
      Add(Text("RoundResultPopup.InSkat"), points);
    }
  }

  void WriteSoloGame() {
    const HandGame hand = model.AnnouncedHandGame.at(static_cast<std::size_t>(round.SoloPlayerIndex));
    calculation.Title = TitleOf(model.AnnouncedGameType, hand, model.AnnouncedMultiplier);
    Add(texts.PlayerName(round.SoloPlayerIndex), fmt::format("({})", PointsOf(round.SoloPlayerIndex)));
    if (model.AnnouncedGameType == GameType::NullGame) {
      WriteNull(hand);
    } else {
      WriteFailedClaim();
      WriteTrumpGame(hand);
    }
    WriteContraRe();
    calculation.HasWon = (model.LocalPlayerIndex == round.SoloPlayerIndex) == score.SoloPlayerWon;
  }

  // Otherwise nobody understands who has won.
  void WriteFailedClaim() {
    if (!model.HasClaimFailed) return;
    const bool isSoloists = model.RefusedClaimerIndex == round.SoloPlayerIndex;
    Add(Text(isSoloists ? "RoundResultPopup.SoloistMissedRest" : "RoundResultPopup.DefendersMissedRest"), "");
  }

  int GetBid() const {
    return model.HasBiddingValues()
               ? model.BiddingInfo.BiddingValues.at(static_cast<std::size_t>(round.SoloPlayerIndex))
               : 0;
  }

  void WriteNull(HandGame hand) {
    if (score.OverBidMultiplier > 0) return WriteOverbidNull();
    Add(calculation.Title, SimSkatHelper::GetBasicValue(GameType::NullGame, hand, model.AnnouncedMultiplier));
  }

  // Costs as much as a game that would have reached the bid.
  void WriteOverbidNull() {
    const int bid = GetBid();
    HandGame hand{};
    GameType game{};
    Multiplier multiplier{};
    SimSkatHelper::GameForOverbidValue(bid, hand, game, multiplier);
    // Nothing but another Null is worth 35, 46 or 59.
    if (game == GameType::Unknown) return Add(Text("RoundResultPopup.Overbid"), bid);
    const int value = SimSkatHelper::GetBasicValue(game, hand, multiplier);
    Add(Text("RoundResultPopup.Overbid"), bid / value);
    AddSum(fmt::format("{} {} × {} =", TitleOf(game, hand, multiplier), value, bid / value), bid);
  }

  void WriteTrumpGame(HandGame hand) {
    const int base = SimSkatHelper::GetBasicValue(model.AnnouncedGameType, hand, model.AnnouncedMultiplier);
    Add(fmt::format("{} {}, {}", Text(score.HadJackOfClubs ? "RoundResultPopup.With" : "RoundResultPopup.Without"),
                    score.NumberOfTops, Text("RoundResultPopup.Play")),
        score.NumberOfTops + 1);
    int factor = WriteLevels(hand == HandGame::HandGame);
    if (score.OverBidMultiplier > 0) {
      factor = score.OverBidMultiplier;
      Add(fmt::format("{} ({})", Text("RoundResultPopup.Overbid"), GetBid()), factor);
    }
    AddSum(fmt::format("{} {} × {} =", TitleOf(model.AnnouncedGameType, HandGame::Unknown, Multiplier::Unknown), base,
                       factor),
           factor * base);
  }

  // Returns what the tops and levels count together.
  int WriteLevels(bool isHand) {
    struct Level {
      const char* key;
      Multiplier reached;
    };
    static constexpr Level HandLevels[] = {{"RoundResultPopup.Hand", Multiplier::Unknown},
                                           {"SkatMultiplier.Schneider", Multiplier::Schneider},
                                           {"SkatMultiplier.SchneiderAnnounced", Multiplier::SchneiderAnnounced},
                                           {"SkatMultiplier.Schwarz", Multiplier::Schwarz},
                                           {"SkatMultiplier.SchwarzAnnounced", Multiplier::SchwarzAnnounced},
                                           {"SkatMultiplier.Ouvert", Multiplier::Ouvert}};
    static constexpr Level SkatLevels[] = {{"SkatMultiplier.Schneider", Multiplier::Schneider},
                                           {"SkatMultiplier.Schwarz", Multiplier::Schwarz}};
    std::vector<RoundCalculation::Row> levels;
    int count = score.NumberOfTops + 1;
    for (const Level& level : isHand ? std::span<const Level>{HandLevels} : std::span<const Level>{SkatLevels}) {
      if (score.WinLevelReached < level.reached) break;
      levels.push_back({Text(level.key), std::to_string(++count)});
    }
    if (!texts.ShowsAllLevels && levels.size() > 1) levels.erase(levels.begin(), levels.end() - 1);
    calculation.Rows.insert(calculation.Rows.end(), levels.begin(), levels.end());
    return count;
  }

  void WriteScorers() {
    std::vector<std::string> names;
    for (int seat = 0; seat < static_cast<int>(score.RoundScores.size()); ++seat) {
      if (score.RoundScores[static_cast<std::size_t>(seat)] == 0) continue;
      names.push_back(seat == model.LocalPlayerIndex ? Text("RoundResultPopup.You") : texts.PlayerName(seat));
    }
    calculation.Scorers = fmt::format("{}", fmt::join(names, ", "));
  }

  void WriteContraRe() {
    // Re is only offered after a Contra, so `PassRe` still means Contra.
    const ContraRe action =
        model.AnnouncedContraReAction == ContraRe::PassRe ? ContraRe::Contra : model.AnnouncedContraReAction;
    const bool isDoubled = action == ContraRe::Contra || action == ContraRe::Re;
    if (score.SoloPlayerWon && !isDoubled) return;
    const int factor = (action == ContraRe::Re ? 4 : isDoubled ? 2 : 1) * (score.SoloPlayerWon ? 1 : 2);
    const std::string said = Text(action == ContraRe::Re ? "BiddingPopup.Re" : "BiddingPopup.Contra");
    const std::string lost = Text("RoundResultPopup.Lost");
    Add(score.SoloPlayerWon ? said : isDoubled ? fmt::format("{} ({})", lost, said) : lost, fmt::format("×{}", factor));
  }

  const SkatLocalModel& model;
  const RoundCalculationTexts& texts;
  const SkatCoreGameRoundInfo& round;
  const SkatCoreGameScoreInfo& score;
  RoundCalculation calculation;
};

}  // namespace

RoundCalculation CalculateRound(const SkatLocalModel& model, const RoundCalculationTexts& texts) {
  return Writer{model, texts}.Write();
}

}  // namespace skat
