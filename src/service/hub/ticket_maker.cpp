#include "service/hub/ticket_maker.h"

#include "base/codec.h"
#include "rules/romme/rule_set.h"

namespace service {
namespace {

using Keys = shared::TicketDataConstants;
using Helper = shared::TicketDataHelper;
using Options = shared::TicketDataHelper::Data;

// What players may choose, as far as the table leaves it open.
constexpr const char* Choices[] = {Keys::RulesetKey, Keys::NumberOfPlayersKey, Keys::StartedFromKey,
                                   Keys::TournamentIdKey, Keys::ExtendedFtueKey};

Options ChoicesOf(const Options& wishes, const TableOffer& offer) {
  Options choices;
  const auto take = [&](const char* key) {
    const auto wish = wishes.find(key);
    if (wish == wishes.end()) return;
    if (wish->second.size() > 100) RefuseData("The choice of " + wish->first + " is too long");
    choices.insert(*wish);
  };
  for (const char* key : Choices) take(key);
  // The guided first game is easy: it is played where nothing can be won.
  if (offer.group.TableGroupCategoryId == shared::TableGroupCategoryIds::Tutorial) take(Keys::FtueKey);
  return choices;
}

Options OptionsFor(const Options& wishes, const TableOffer& offer, bool allowsCheats) {
  Options options;
  if (allowsCheats) options = wishes;
  if (const auto* game = offer.tournamentGame)
    options.insert({{Keys::RulesetKey, game->RuleSet}, {Keys::NumberOfRoundsKey, std::to_string(game->Rounds)}});
  options.insert(offer.table.TableTicketData.begin(), offer.table.TableTicketData.end());
  options.insert(offer.group.GroupTicketData.begin(), offer.group.GroupTicketData.end());
  options.merge(ChoicesOf(wishes, offer));
  return options;
}

// Romme is taught by a deal that everybody knows, so never where something is at stake.
bool IsLesson(const TableOffer& offer, const std::string& ruleset, const Options& options) {
  return offer.group.TableGroupCategoryId == shared::TableGroupCategoryIds::Tutorial &&
         romme::RommeRuleSet::RulesetLookup().contains(ruleset) &&
         Helper::GetTicketDataBool(options, Keys::ExtendedFtueKey, false);
}

int NumberOf(const Options& options, const char* key, int usual) {
  try {
    return Helper::GetTicketDataInt(options, key, usual);
  } catch (const base::Error& error) {
    RefuseData(error.what());
  }
}

}  // namespace

shared::Ticket MakeTicket(UserId userId, const shared::TicketData& wishes, const TableOffer& offer, bool allowsCheats) {
  const Options options = OptionsFor(wishes.Data, offer, allowsCheats);
  shared::Ticket ticket{.Id = userId + '-' + base::ToHex(base::RandomBytes(8)), .Author = userId};
  ticket.TicketData = {offer.group.TableGroupId, offer.table.TableId, options};
  ticket.NumberOfRounds = NumberOf(options, Keys::NumberOfRoundsKey, 0);
  ticket.NumberOfPlayers = NumberOf(options, Keys::NumberOfPlayersKey, 3);
  ticket.NumberOfHumanPlayers = NumberOf(options, Keys::NumberOfHumanPlayersKey, 0);
  ticket.NonHumanAiType = Helper::GetTicketDataString(options, Keys::NonHumanAiTypeKey, shared::AiType::Default);
  ticket.Ruleset = Helper::GetTicketDataString(options, Keys::RulesetKey, "");
  ticket.RandomSeed = NumberOf(options, Keys::RandomSeedKey, -1);
  ticket.FakeCardSet = Helper::GetTicketDataString(options, Keys::FakeCardSetKey, "");
  if (Helper::GetTicketDataBool(options, Keys::FtueKey, false)) {
    const bool isLesson = IsLesson(offer, ticket.Ruleset, options);
    ticket.FtueType = isLesson ? shared::FtueType::InteractiveTutorial : shared::FtueType::Game0;
    ticket.NumberOfHumanPlayers = 1;
  }
  // Whoever asks for special cards plays alone.
  if (ticket.RandomSeed >= 0 || !ticket.FakeCardSet.empty()) ticket.NumberOfHumanPlayers = 1;
  ticket.StakeGroup = offer.table.TableTier;
  ticket.OriginalEntryCost = offer.table.EntryCost;
  for (std::size_t place = 0; place < offer.table.Rewards.size(); ++place)
    ticket.PotentialTicketRewards[std::to_string(place)] = offer.table.Rewards[place];
  return ticket;
}

int HumanSeatsOf(const shared::Ticket& ticket) {
  const bool isLimited = ticket.NumberOfHumanPlayers > 0 && ticket.NumberOfHumanPlayers < ticket.NumberOfPlayers;
  return isLimited ? ticket.NumberOfHumanPlayers : ticket.NumberOfPlayers;
}

}  // namespace service
