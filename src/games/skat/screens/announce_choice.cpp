#include "games/skat/screens/announce_choice.h"

#include "base/collections.h"
#include "rules/skat/discard.h"

namespace skat {

void AnnounceChoice::Refresh(const SkatLocalModel& model) {
  const auto seat = static_cast<std::size_t>(model.LocalPlayerIndex);
  cards.clear();
  for (const SimSkatPlayAction card : model.CardsOnHand) cards.push_back(static_cast<int>(card));
  handGame = model.AnnouncedHandGame.at(seat);
  isHandGame = base::Contains(model.AnnouncedHandGame, SimSkatAnnounceHandGameAction::HandGame);
  pushedCards.assign(model.SkatPreviewCards.begin(), model.SkatPreviewCards.end());
  biddingValue = model.HasBiddingValues() ? model.BiddingInfo.BiddingValues.at(seat) : 0;
  multipliers.clear();
  if (Game != GameType::Unknown) multipliers = SimSkatHelper::GetMultiplierChoices(handGame, Game);
  nullGame = SimSkatHelper::IsImpossibleNullGame(isHandGame, Game, biddingValue);
  // An Ouvert that he didn't choose himself ends with the game that forced it.
  if (wasOuvertForced && !IsOuvertForced()) Announced = Multiplier::Basic;
  wasOuvertForced = IsOuvertForced() && (wasOuvertForced || Announced != Multiplier::Ouvert);
  if (IsOuvertForced()) Announced = Multiplier::Ouvert;
  if (Announced != Multiplier::Basic && !Allows(Announced) && !IsOuvertForced()) Announced = Multiplier::Basic;
}

bool AnnounceChoice::Allows(Multiplier multiplier) const {
  if (IsOuvertForced()) return multiplier == Multiplier::Ouvert;
  return base::Contains(multipliers, multiplier);
}

int AnnounceChoice::GetValue() const {
  bool hasJackOfClubs = false;
  const int tops = SimSkatHelper::CalculateTops(cards, Game, hasJackOfClubs);
  return SimSkatHelper::CalculateGameValue(tops, handGame, Game, Announced);
}

std::string AnnounceChoice::GetObstacle() const {
  if (handGame == SimSkatAnnounceHandGameAction::TakeSkat && pushedCards.size() != 2) {
    return "AnnouncePopup.NotEnoughCardsPushed";
  }
  if (Game == GameType::Unknown) return "AnnouncePopup.NothingSelected";
  return Announced == Multiplier::Unknown ? "AnnouncePopup.NoMultiplierSpecified" : "";
}

std::vector<int> AnnounceChoice::GetMissingCards() const {
  if (handGame != SimSkatAnnounceHandGameAction::TakeSkat) return {};
  const int count = NumCardsInSkat - static_cast<int>(pushedCards.size());
  std::vector<int> missing;
  for (CardSet rest = CardsToDiscard(SetOf(cards) & ~SetOf(pushedCards), Game, count); rest; rest = WithoutLowest(rest))
    missing.push_back(LowestOf(rest));
  return missing;
}

}  // namespace skat
