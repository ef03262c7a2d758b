#pragma once

#include <memory>
#include <string>
#include <vector>

#include "rules/simulation.h"

namespace maumau {

// A fixed deal.
struct FakeSetVo {
  std::vector<rules::SimAction> cardSet;
  int maxDealCardsPlayerHand = 0;
};

// Deals that lead quickly to a long draw and a reshuffled pile.
struct MauMauFakeCardSetKey {
  static constexpr const char* DrawSixCardsReshuffleTwoCardsLeftOver = "Reshuffle_TwoCardsLeftOver";
  static constexpr const char* DrawSixCardsReshuffleNoCardsLeftOver = "Reshuffle_NoCardsLeftOver";
  static constexpr const char* DrawSixCardsReshuffleTwoCardsLeftOverEmptyDrawPile =
      "Reshuffle_TwoCardsLeftOver_EmptyDrawPile";
};

// Finds the fixed deal that a developer asked for; an empty key stands for a random one.
class MauMauFakeCardSetFactory {
 public:
  explicit MauMauFakeCardSetFactory(std::string key = {});

  bool HasFakeCardSet() const { return !fakeCardSetKey.empty(); }
  FakeSetVo GetFakeSet() const;
  const std::vector<rules::SimAction>& GetFakeCardSet() const { return Set().cardSet; }
  int GetMaxDealCardsPlayerHand() const { return Set().maxDealCardsPlayerHand; }
  // Null without a key.
  const std::shared_ptr<const FakeSetVo>& SharedSet() const { return fakeSet; }

  static FakeSetVo GetFakeSet_DrawSixCardsReshuffleTwoCardsLeftOver();
  static FakeSetVo GetFakeSet_DrawSixCardsReshuffleNoCardsLeftOver();
  static FakeSetVo GetFakeSet_DrawSixCardsReshuffleTwoCardsLeftOverEmptyDrawPile();

 private:
  const FakeSetVo& Set() const;

  std::string fakeCardSetKey;
  std::shared_ptr<const FakeSetVo> fakeSet;
};

}  // namespace maumau
