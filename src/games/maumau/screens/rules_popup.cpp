#include "games/maumau/screens/rules_popup.h"

#include "rules/maumau/helper.h"
#include "rules/maumau/rule_set.h"
#include "shared/config/markets.h"
#include "shared/design/tables.h"
#include "shell/texts/loca_keys.h"

namespace maumau {
namespace {

using Rank = SimMauMauRankValue;
using Suit = SimMauMauSuitValue;

int Heart(Rank rank) {
  return SimMauMauHelper::Card(rank, Suit::Hearts);
}

// The ranks without an effect. Outside Germany, the two and the ace of the German 52-card deck come later.
std::vector<Rank> GetNormalRankCards(const std::string& ruleSet, const std::string& market) {
  using enum SimMauMauRankValue;
  if (ruleSet == MauMauRuleSet::German52 && market != shared::MarketIds::Germany)
    return {Three, Four, Five, Six, Two, Ace, Ten, Queen, King};
  std::vector<Rank> ranks;
  for (int card = Heart(Two); card <= Heart(Ace); ++card) {
    if (SimMauMauHelper::IsRuleSetCard(card, ruleSet) && !SimMauMauHelper::HasEffect(card, ruleSet))
      ranks.push_back(SimMauMauHelper::GetCardRank(card));
  }
  return ranks;
}

}  // namespace

void MauMauRulesPopupCardView::Init(const std::vector<int>& cards, const std::string& ruleSet) {
  for (std::size_t index = 0; index < CardView.size(); ++index) {
    CardView[index].GetNode().SetActive(index < cards.size());
    if (index < cards.size()) CardView[index].SetCard(cards[index]);
  }
  const int penalty = SimMauMauHelper::GetCardValue(cards.at(0), ruleSet);
  l10n->SetText(PenaltyPoints.Get(), "CoreGame.GameRulesPopup.CardPenalty", {std::to_string(penalty)}, penalty);
}

void MauMauGameRulesPopupPresenter::OnSetUiData() {
  GameRulesPopupPresenter::OnSetUiData();
  ruleSet = GetRuleSet();
  l10n->SetText(HeaderText.Get(), shell::LocaKeyHelper::GetRuleSetNameKey(ruleSet));
  if (cardSpritesService->GetDeckSprites().FrontCards.empty()) LoadCards();
  ShowHowToPlay();
  ShowSpecialCards();
  ShowNormalCards();
}

void MauMauGameRulesPopupPresenter::LoadCards() {
  shared::Ticket ticket;
  ticket.TicketData.Data[shared::TicketDataConstants::RulesetKey] = ruleSet;
  cardAssetLoadingStrategy->LoadCardAssets(ticket).Forget();
}

// A ten can be followed by another ten, or by another card of its suit.
void MauMauGameRulesPopupPresenter::ShowHowToPlay() {
  HowToCardFaceUp->SetCard(Heart(Rank::Ten));
  HowToPlayable[0].SetCard(Heart(Rank::King));
  HowToPlayable[1].SetCard(SimMauMauHelper::Card(Rank::Ten, Suit::Clubs));
}

void MauMauGameRulesPopupPresenter::ShowSpecialCards() {
  SpecialCardNominateSuit->Init({Heart(SimMauMauHelper::GetNominateSuitRank(ruleSet))}, ruleSet);
  SpecialCardReverseDirection->Init({Heart(SimMauMauHelper::GetReverseDirectionRankValue(ruleSet))}, ruleSet);
  SpecialCardSkipNextPlayer->Init({Heart(SimMauMauHelper::GetSkipNextPlayerRankValue(ruleSet))}, ruleSet);
  SpecialCardDraw2Cards->Init({Heart(SimMauMauHelper::GetDraw2CardsRankValue(ruleSet))}, ruleSet);
}

// Neighbours of the same value share a row.
void MauMauGameRulesPopupPresenter::ShowNormalCards() {
  std::vector<std::vector<int>> rows;
  for (const Rank rank : GetNormalRankCards(ruleSet, marketService->Market())) {
    const int value = SimMauMauHelper::GetCardValue(Heart(rank), ruleSet);
    if (rows.empty() || SimMauMauHelper::GetCardValue(rows.back().front(), ruleSet) != value) rows.emplace_back();
    rows.back().push_back(Heart(rank));
  }
  NormalValueCardsContainer->DestroyChildren();
  for (const auto& row : rows) {
    viewLoader->Build("maumau/table/RulesRow", *NormalValueCardsContainer)
        .Get<MauMauRulesPopupCardView>()
        ->Init(row, ruleSet);
  }
}

}  // namespace maumau
