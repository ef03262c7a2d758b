#pragma once

#include <array>

#include "rules/tarot/state.h"
#include "service/hub/turn_host.h"

namespace service {

// A table of Tarot. Players bid and call a king; the service plays the dog and the tricks for everybody.
class TarotHost final : public TurnHost {
 public:
  explicit TarotHost(MatchTable& matchTable);

  void OnReconnected(int seat) override;
  std::vector<shared::CoreGameRoundScore> RoundScores() const override { return Result().RoundScores; }
  std::optional<MatchResult> ResultAfterRound() const override;
  bool IsStillShown() const override { return !state.IsTerminal(); }

  const tarot::SimTarotState& Match() const { return state; }

 private:
  rules::SimState& State() override { return state; }
  const rules::SimState& State() const override { return state; }
  void PlayByItself() override;
  rules::SimAction ChooseFor(int seat) override;
  rules::SimAction ChooseForLate(int seat) override;
  bool IsPlayedByService() const override;
  // All cards are laid aside in one decision.
  bool IsUnfinished() const override { return state.CurrentPhase() == tarot::SimTarotPhase::Dog; }
  MatchResult Result() const override { return ResultOf(state); }
  // The result has been known since the last bids.
  void End() override {}

  base::Duration TurnTime() const override { return std::chrono::seconds{20}; }
  // Tarot's apps close their questions when the turn ends.
  base::Duration ExtraTime() const override { return {}; }
  base::Duration ThinkingTime() const override;
  base::Duration ViewingTime() const override;
  bool IsPause() const override { return IsPlayedByService(); }
  void MissTurn(int seat) override;

  std::vector<rules::SimAction> Read(const rules::ByteLists& encoded) const override;
  // Empty if the player can't choose it.
  std::vector<rules::SimAction> BidOf(tarot::TarotContractType contract) const;
  std::vector<rules::SimAction> CallOf(const tarot::TarotCardVo& card) const;
  void Note(const Turn& turn) override;
  void Tell(int seat, rules::CoreGameStep& step) override;
  void Remind(int seat, const Turn& turn, rules::CoreGameStep& step) override;

  static MatchResult ResultOf(const tarot::SimTarotState& state);

  rules::GameServerMessage MessageFor(int seat) const;
  rules::GameServerMessage GameSetup(int seat) const;
  rules::GameServerMessage Deal(int seat) const;
  rules::GameServerMessage ContractSelected() const;
  rules::GameServerMessage KingCalled() const;
  rules::GameServerMessage CardsLaidAside(int seat) const;
  rules::GameServerMessage RoundResult() const;
  // The start of the active seat's turn, as `seat` is told of it.
  rules::GameServerMessage TurnStart(int seat) const;
  // With the ids of this deal.
  tarot::TarotCards Shown(tarot::TarotCards cards) const;
  // Without faces, in an order that tells nothing.
  tarot::TarotCards Hidden(const tarot::TarotCards& cards) const;
  tarot::TarotCards HandFor(bool isOwn, tarot::TarotCards cards) const;

  rules::CoreGameRandom random;
  tarot::SimTarotGame game;
  tarot::SimTarotState state;
  Turn latestTurn;
  bool isFinished = false;
  Alarm missedTurn;
  // By the number of a card. Each deal has new ids, so that nobody recognises a hidden card by its id.
  std::array<int, tarot::TarotCoreGameSettings::NumberOfCards> ids{};
};

}  // namespace service
