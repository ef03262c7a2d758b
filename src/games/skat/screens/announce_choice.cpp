#include "games/skat/screens/announce_choice.h"

#include <algorithm>

namespace skat {

void AnnounceChoice::Refresh(const SkatLocalModel& model) {
  const auto seat = static_cast<std::size_t>(model.LocalPlayerIndex);
  cards.clear();
  for (const SimSkatPlayAction card : model.CardsOnHand) cards.push_back(static_cast<int>(card));
  handGame = model.AnnouncedHandGame.at(seat);
  isHandGame = std::ranges::count(model.AnnouncedHandGame, SimSkatAnnounceHandGameAction::HandGame) > 0;
  pushedCards = model.SkatPreviewCards.size();
  biddingValue = model.HasBiddingValues() ? model.BiddingInfo.BiddingValues.at(seat) : 0;
  multipliers.clear();
  if (Game != GameType::Unknown) multipliers = SimSkatHelper::GetMultiplierChoices(handGame, Game);
  nullGame = SimSkatHelper::IsImpossibleNullGame(isHandGame, Game, biddingValue);
  // What he hasn't chosen himself ends with the game that forced it.
  if (wasOuvertForced && !IsOuvertForced()) Announced = Multiplier::Basic;
  wasOuvertForced = IsOuvertForced() && (wasOuvertForced || Announced != Multiplier::Ouvert);
  if (IsOuvertForced()) Announced = Multiplier::Ouvert;
  if (Announced != Multiplier::Basic && !Allows(Announced) && !IsOuvertForced()) Announced = Multiplier::Basic;
}

bool AnnounceChoice::Allows(Multiplier multiplier) const {
  if (IsOuvertForced()) return multiplier == Multiplier::Ouvert;
  return std::ranges::find(multipliers, multiplier) != multipliers.end();
}

int AnnounceChoice::GetValue(GameType game, Multiplier multiplier) const {
  bool hasJackOfClubs = false;
  const int tops = SimSkatHelper::CalculateTops(cards, game, hasJackOfClubs);
  return SimSkatHelper::CalculateGameValue(tops, handGame, game, multiplier);
}

std::string AnnounceChoice::GetObstacle() const {
  if (handGame == SimSkatAnnounceHandGameAction::TakeSkat && pushedCards != 2) {
    return "AnnouncePopup.NotEnoughCardsPushed";
  }
  if (Game == GameType::Unknown) return "AnnouncePopup.NothingSelected";
  return Announced == Multiplier::Unknown ? "AnnouncePopup.NoMultiplierSpecified" : "";
}

std::optional<AnnounceChoice::GameType> AnnounceChoice::GetGameAtTimeout() const {
  // What Diamonds would reach, Clubs reach as well.
  if (GetValue(GameType::DiamondsTrump, Multiplier::Basic) >= biddingValue) return GameType::ClubsTrump;
  for (const GameType game :
       {GameType::SpadesTrump, GameType::HeartsTrump, GameType::ClubsTrump, GameType::NullGame, GameType::Grand}) {
    if (GetValue(game, Multiplier::Basic) >= biddingValue) return game;
  }
  return std::nullopt;
}

}  // namespace skat
