#include "games/skat/logic/test_match.h"

namespace skat {
namespace {

using Recording = std::tuple<const char*, int>;

class SkatRecordedMatchTest : public SkatMatchTest, public testing::WithParamInterface<Recording> {
 protected:
  static rules::RecordedMatch Read() {
    const auto [name, seat] = GetParam();
    return rules::ReadRecordedMatch(fmt::format("src/games/skat/recordings/{}_{}.match", name, seat));
  }

  // Makes the player's moves that led to this step: he may have discarded other cards than those in the skat.
  void DiscardIntoSkat(const rules::CoreGameStep& step) {
    std::vector<int> discards;
    for (const auto& bytes : step.Messages) {
      const auto message = SkatGameServerMessageUtils::GetGameServerMessage(bytes);
      const auto* discard = dynamic_cast<const AnnouncingDiscardSkatActionMessageValue*>(message.Value.get());
      if (discard && discard->PlayerIndex == Local().LocalPlayerIndex)
        discards.push_back(static_cast<int>(discard->Card));
    }
    if (discards.empty()) return;
    const auto move = [this](int card) {
      Bus().Publish(SkatCoreGameMessages::PlayerMovedCardToLocation{.CardId = card});
    };
    const auto holds = [](const auto& cards, int card) {
      return std::find(cards.begin(), cards.end(), card) != cards.end();
    };
    for (const int card : std::deque<int>{Local().SkatPreviewCards})
      if (!holds(discards, card)) move(card);
    for (const int card : discards)
      if (!holds(Local().SkatPreviewCards, card)) move(card);
  }
};

// Whether the player sees the match live or catches up with it, he knows the same, and all cards lie in the same
// places.
TEST_P(SkatRecordedMatchTest, InstantAndAnimatedStepsLeaveTheSameTable) {
  const rules::RecordedMatch recorded = Read();
  std::vector<std::string> live;
  for (const bool moveInstant : {false, true}) {
    if (moveInstant) {
      StopMatch();
      StartMatch();
    }
    matchModel->Match = recorded.Match;
    for (auto step : recorded.Steps) {
      const auto index = static_cast<std::size_t>(step.Index);
      step.MoveInstant = moveInstant;
      if (!moveInstant) DiscardIntoSkat(step);
      Apply(std::move(step));
      // Longer than a deal takes.
      for (int frame = 0; !moveInstant && frame < 12; ++frame) scene.stage.Step(0.4);
      // While the skat is passed on in Ramsch, its cards lie elsewhere after instant steps.
      std::string now = base::ToJson(Local(), {.indented = true});
      if (Local().Phase >= SimSkatPhase::Play) now += table->ToText();
      if (!moveInstant) live.push_back(now);
      ASSERT_EQ(now, live[index]) << "step " << index;
      ASSERT_EQ(table->Count(), table->places.empty() ? 0u : NumCards) << "step " << index << "\n" << table->ToText();
    }
    EXPECT_EQ(Local().Phase, SimSkatPhase::GameOver);
  }
}

INSTANTIATE_TEST_SUITE_P(All, SkatRecordedMatchTest,
                         testing::Combine(testing::Values("pub", "tournament", "ramsch", "cent_skat"),
                                          testing::Range(0, 3)));

}  // namespace
}  // namespace skat
