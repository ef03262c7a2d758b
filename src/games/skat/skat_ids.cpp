#include "games/skat/skat_ids.h"

#include <map>

namespace skat {

std::string SkatDeckNames::MigrateCardName(const std::string& old) {
  if (old.empty() || old == "TypeA") return Classic;
  if (old == "TypeB") return Modern;
  return old == "TypeC" ? Bavarian : old;
}

std::string SkatLocaKeyHelper::GetAnnounceGameKey(GameType gameType, const std::string& deckPrefix) {
  static const std::map<GameType, std::string> names{
      {GameType::DiamondsTrump, "Diamonds"}, {GameType::HeartsTrump, "Hearts"}, {GameType::SpadesTrump, "Spades"},
      {GameType::ClubsTrump, "Clubs"},       {GameType::Grand, "Grand"},        {GameType::NullGame, "Null"},
      {GameType::Ramsch, "Ramsch"}};
  const auto name = names.find(gameType);
  return name == names.end() ? "" : "AnnounceGame." + name->second + "." + deckPrefix;
}

}  // namespace skat
