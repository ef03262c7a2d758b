#include "rules/maumau/fake_card_set.h"

#include "base/error.h"

namespace maumau {

MauMauFakeCardSetFactory::MauMauFakeCardSetFactory(std::string key) : fakeCardSetKey(std::move(key)) {
  if (HasFakeCardSet()) fakeSet = std::make_shared<const FakeSetVo>(GetFakeSet());
}

FakeSetVo MauMauFakeCardSetFactory::GetFakeSet() const {
  if (fakeCardSetKey == MauMauFakeCardSetKey::DrawSixCardsReshuffleTwoCardsLeftOver)
    return GetFakeSet_DrawSixCardsReshuffleTwoCardsLeftOver();
  if (fakeCardSetKey == MauMauFakeCardSetKey::DrawSixCardsReshuffleNoCardsLeftOver)
    return GetFakeSet_DrawSixCardsReshuffleNoCardsLeftOver();
  if (fakeCardSetKey == MauMauFakeCardSetKey::DrawSixCardsReshuffleTwoCardsLeftOverEmptyDrawPile)
    return GetFakeSet_DrawSixCardsReshuffleTwoCardsLeftOverEmptyDrawPile();
  throw base::Error("FakeCardSet: " + fakeCardSetKey + " is not defined");
}

const FakeSetVo& MauMauFakeCardSetFactory::Set() const {
  if (!fakeSet) throw base::Error("FakeSet is not defined");
  return *fakeSet;
}

FakeSetVo MauMauFakeCardSetFactory::GetFakeSet_DrawSixCardsReshuffleTwoCardsLeftOver() {
  return {{{31}, {19}, {44}, {34}, {51}, {12}, {36}, {7},  {47}, {23},
           {25}, {46}, {49}, {18}, {8},  {50}, {11}, {24}, {37}, {38}},
          2};
}

FakeSetVo MauMauFakeCardSetFactory::GetFakeSet_DrawSixCardsReshuffleNoCardsLeftOver() {
  return {{{31}, {19}, {44}, {34}, {51}, {12}, {36}, {7},  {47}, {23}, {25},
           {46}, {49}, {18}, {8},  {50}, {11}, {24}, {37}, {32}, {33}, {38}},
          5};
}

FakeSetVo MauMauFakeCardSetFactory::GetFakeSet_DrawSixCardsReshuffleTwoCardsLeftOverEmptyDrawPile() {
  return {{{31}, {19}, {44}, {34}, {51}, {12}, {36}, {7}, {47}, {23}, {25}, {46}, {49}, {18}, {8}, {50}, {38}}, 5};
}

}  // namespace maumau
