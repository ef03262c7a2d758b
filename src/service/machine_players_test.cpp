#include "service/machine_players.h"

#include "rules/skat/player_statistics.h"
#include "service/player.h"
#include "service/test_service.h"

namespace service {
namespace {

using Profiles = shared::PlayerProfileConstants;
using Statistics = skat::SkatPlayerStatistics;
using Basics = shared::BasePlayerStatistics;

class MachinePlayersTest : public testing::TestWithParam<shared::GameId> {
 protected:
  static std::string PathOf(int number) {
    return Profiles::GetPublicProfileDocumentPath(std::string(Root), "machine-" + std::to_string(number));
  }
  shared::PublicProfile Read(int number) const { return Load<shared::PublicProfile>(store, PathOf(number)); }
  void Create() {
    Transaction transaction(store);
    MachinePlayers::Create(store, design, now);
    transaction.Commit();
  }

  TemporaryFolder folder;
  Database database{folder.Path() + "/players.db"};
  DocumentStore store{database};
  const GameDesign design{shared::DesignFolder(ASSET_FOLDER "/design", GetParam())};
  const base::TimePoint now = std::chrono::sys_days{std::chrono::January / 6 / 2026};
};

TEST_P(MachinePlayersTest, TheirFiguresFitEachOther) {
  Create();
  for (int number = 1; number <= MachinePlayers::Count; ++number) {
    SCOPED_TRACE(number);
    const auto profile = Read(number);
    const auto count = [&profile](const char* name) { return profile.GetStatistic(name); };
    EXPECT_EQ(count(Basics::GamesStarted), count(Basics::GamesFinished) + count(Basics::GamesAbandoned));
    EXPECT_LT(count(Basics::GamesWon), count(Basics::GamesFinished));
    EXPECT_LE(count(Basics::HighestWinStreak), count(Basics::GamesWon));
    EXPECT_LE(count(Basics::CurrentWinStreak), count(Basics::HighestWinStreak));
    EXPECT_LE(count(Basics::ListTournamentsWon), count(Basics::ListTournamentsStartedUnique));
    EXPECT_LT(count(Basics::RoundsWon), count(Basics::RoundsPlayed));
    EXPECT_LE(count(Statistics::SoloPlayerGamesWon), count(Basics::RoundsWon));
    EXPECT_LE(count(Statistics::SoloPlayerGamesWon), count(Statistics::SoloPlayerGamesPlayed));
    EXPECT_EQ(count(Statistics::SoloPlayerGamesPlayed),
              count(Statistics::GrandAnnounced) + count(Statistics::NullAnnounced) + count(Statistics::ColorAnnounced));
    EXPECT_EQ(count(Statistics::SoloPlayerGamesPlayed) > 0, GetParam() == shared::GameId::Skat);
    EXPECT_EQ(count(Basics::ChipsWon) > 0, GetParam() != shared::GameId::Tarot);
  }
}

TEST_P(MachinePlayersTest, WhoWasThereBeforeStaysAndGetsWhatHeLacks) {
  Create();
  const auto whole = Read(7);
  auto old = whole;
  old.JoinDate -= std::chrono::days{100};
  old.Statistics = {{Basics::GamesFinished, whole.GetStatistic(Basics::GamesFinished)}};
  Transaction transaction(store);
  Save(store, PathOf(7), old);
  transaction.Commit();
  Create();
  EXPECT_EQ(Read(7).Statistics, whole.Statistics);
  EXPECT_EQ(Read(7).JoinDate, old.JoinDate);
}

INSTANTIATE_TEST_SUITE_P(Games, MachinePlayersTest,
                         testing::Values(shared::GameId::Skat, shared::GameId::MauMau, shared::GameId::Romme,
                                         shared::GameId::Tarot));

}  // namespace
}  // namespace service
