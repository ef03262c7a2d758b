#include "shared/firebase/document_record.h"

#include <gtest/gtest.h>

namespace shared {
namespace {

enum class Suit { Clubs = 1, Hearts = 3 };
BOOST_DESCRIBE_ENUM(Suit, Clubs, Hearts)

// Renamed "Title" to "Name" in version 1.
struct Badge : FirestoreData {
  Badge() { V = 1; }
  void Upgrade(std::uint32_t) { Name = Title; }
  void Downgrade() { Title = Name; }

  std::string Title;
  std::string Name;
};
BOOST_DESCRIBE_STRUCT(Badge, (FirestoreData), (Title, Name))

struct Player {
  int Level = 1;
  std::string City = "nowhere";
  std::optional<int> Rank;
  Suit Trump = Suit::Clubs;
  std::vector<Badge> Badges;
  std::map<std::string, std::int64_t> Counters;
  base::TimePoint LastSeen = base::NoTime;
  DocumentLink Board;
  int Cached = 0;
};
BOOST_DESCRIBE_STRUCT(Player, (), (Level, City, Rank, Trump, Badges, Counters, LastSeen, Board, Cached))
constexpr auto FactsOf(const Player*) {
  return std::tuple{base::NotStored<&Player::Cached>{}, base::StoredAs<&Player::Level>{"L"}};
}

TEST(DocumentRecordTest, WritesOldAndNewFieldsAndReadsThemBack) {
  Player player;
  player.Level = 7;
  player.Trump = Suit::Hearts;
  player.Badges.emplace_back().Name = "Winner";
  player.Counters = {{"Games", std::int64_t{1} << 40}};
  player.LastSeen = base::FromUnixMilliseconds(1'790'000'000'000);
  player.Board.Path = "Default/v1/Leagues/1";
  player.Cached = 5;

  const DocumentMap fields = ToDocument(player);
  EXPECT_EQ(fields,
            (DocumentMap{{"L", 7},
                         {"City", "nowhere"},
                         {"Rank", {}},
                         {"Trump", 3},
                         {"Badges", DocumentList{DocumentMap{{"V", 1}, {"Title", "Winner"}, {"Name", "Winner"}}}},
                         {"Counters", DocumentMap{{"Games", std::int64_t{1} << 40}}},
                         {"LastSeen", player.LastSeen},
                         {"Board", DocumentLink{"Default/v1/Leagues/1"}}}));

  const auto read = FromDocument<Player>(fields);
  EXPECT_EQ(ToDocument(read), fields);
  EXPECT_FALSE(read.Badges.at(0).IsUpgraded);
}

TEST(DocumentRecordTest, UpgradesOnlyOlderRecordsAndOnlyOnce) {
  struct Case {
    DocumentMap stored;
    bool upgraded;
    const char* name;
  };
  for (const Case& test : {Case{{{"Title", "old"}, {"Name", "new"}}, true, "old"},
                           Case{{{"V", 1}, {"Title", "old"}, {"Name", "new"}}, false, "new"},
                           Case{{{"V", 2}, {"Title", "old"}, {"Name", "new"}}, false, "new"}}) {
    const auto badge = FromDocument<Badge>(test.stored);
    EXPECT_EQ(badge.IsUpgraded, test.upgraded);
    EXPECT_EQ(badge.Name, test.name);
    EXPECT_EQ(badge.V, 1u);
  }
}

TEST(DocumentRecordTest, ConvertsNumbersAndKeepsWhatIsMissing) {
  const auto player = FromDocument<Player>({{"L", "12"}, {"Rank", 3.0}, {"Trump", std::int64_t{3}}, {"Unknown", true}});
  EXPECT_EQ(player.Level, 12);
  EXPECT_EQ(player.Rank, 3);
  EXPECT_EQ(player.Trump, Suit::Hearts);
  EXPECT_EQ(player.City, "nowhere");
}

TEST(DocumentRecordTest, NamesThePlaceOfWhatDoesNotFit) {
  const auto problemOf = [](const DocumentMap& fields) -> std::string {
    try {
      FromDocument<Player>(fields);
    } catch (const DocumentError& error) {
      return error.what();
    }
    return "none";
  };
  EXPECT_EQ(problemOf({{"L", std::int64_t{1} << 40}}), "L: number out of range");
  EXPECT_EQ(problemOf({{"Badges", DocumentList{DocumentMap{}, DocumentMap{{"V", "x"}}}}}),
            "Badges[1]: not a whole number");
  EXPECT_EQ(problemOf({{"Badges", DocumentList{DocumentMap{{"V", 65536}}}}}), "Badges[0]: number out of range");
  EXPECT_EQ(problemOf({{"Badges", DocumentMap{}}}), "Badges: not a list");
  EXPECT_EQ(problemOf({{"Counters", DocumentMap{{"Games", DocumentList{}}}}}), "Counters.Games: not a whole number");
}

}  // namespace
}  // namespace shared
