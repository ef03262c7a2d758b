#include "service/database.h"

#include <sqlite3.h>
#include <unistd.h>

#include "base/file.h"
#include "service/document_store.h"
#include "service/test_service.h"

namespace service {
namespace {

class DatabaseTest : public testing::Test {
 protected:
  TemporaryFolder folder;
  const std::string file = folder.Path() + "/skt.db";
};

// A full disk and a lock are temporary, and leave the file intact.
TEST_F(DatabaseTest, AFullDiskAndALockAreNoDamage) {
  Database database(file);
  database.Run("CREATE TABLE notes (text TEXT); PRAGMA busy_timeout = 0; PRAGMA max_page_count = 3");
  EXPECT_THROW(database.Prepare("INSERT INTO notes VALUES (zeroblob(100000))").Run(), DatabaseFull);
  EXPECT_FALSE(database.IsDamaged());

  const Database other(file);
  other.Run("BEGIN IMMEDIATE");
  EXPECT_THROW(database.Run("BEGIN IMMEDIATE"), DatabaseError);
  EXPECT_FALSE(database.IsDamaged());
}

// SQLite then undoes all that was written before. The rest would be saved alone: a ticket gone, and no prize.
TEST_F(DatabaseTest, APartThatFillsTheDiskEndsTheWholeTransaction) {
  Database database(file);
  DocumentStore store(database);
  database.Run("PRAGMA max_page_count = 10");
  const bool isDone = Attempt(store, "Settlement", [&] {
    store.Write("Prizes/anna", {{"Chips", 465}});
    Attempt(store, "Missions", [&] { store.Write("Missions/anna", {{"Text", std::string(100'000, 'x')}}); });
    store.Write("Settled/anna", {});
  });
  EXPECT_FALSE(isDone);
  EXPECT_EQ(store.Contains("Settled/anna"), store.Contains("Prizes/anna"));
}

// Lets the next reads fail, or those after `others` more.
void FailToRead(int count, int others = 0) {
  static int left;
  static int failing;
  left = others;
  failing = count;
  const auto read = [](int file, void* bytes, std::size_t size, off_t place) {
    if (failing == 0 || left-- > 0) return pread(file, bytes, size, place);
    --failing;
    errno = EIO;
    return ssize_t{-1};
  };
  sqlite3_vfs* system = sqlite3_vfs_find(nullptr);
  for (const char* call : {"pread", "pread64"})
    system->xSetSystemCall(system, call, reinterpret_cast<sqlite3_syscall_ptr>(+read));
}

// As from a memory card that is late. SQLite speaks of damage, for which all players would begin anew.
TEST_F(DatabaseTest, ReadsThatFailForAMomentAreNoDamage) {
  const shared::DocumentMap fields{{"Text", std::string(100'000, 'x')}};
  {
    Database database(file);
    DocumentStore(database).Write("Notes/long", fields);
  }
  for (const int count : {1, 3}) {
    Database database(file);
    const DocumentStore store(database);
    FailToRead(count);
    EXPECT_THROW(store.Read("Notes/long"), DatabaseError);
    EXPECT_FALSE(database.IsDamaged()) << count;
    EXPECT_EQ(store.Read("Notes/long"), fields);
  }
}

// What was written before it looks like damage, too, and must not be saved alone.
TEST_F(DatabaseTest, AReadThatFailsInAPartEndsTheWholeTransaction) {
  const auto writeAll = [](DocumentStore& store, std::size_t length) {
    return Attempt(store, "Season", [&] {
      for (char player = 'a'; player <= 'z'; ++player)
        Attempt(store, "Result",
                [&] { store.Write(std::string("Results/") + player, {{"Text", std::string(length, 'x')}}); });
    });
  };
  {
    Database database(file);
    DocumentStore store(database);
    writeAll(store, 2000);
  }
  bool isDone = false;
  int reads = 0;
  for (; !isDone; ++reads) {
    Database database(file);
    DocumentStore store(database);
    FailToRead(1, reads);
    isDone = writeAll(store, 900);
    FailToRead(0);
    ASSERT_FALSE(database.IsDamaged()) << "after " << reads << " reads";
    for (const Document& result : store.ReadCollection("Results"))
      ASSERT_EQ(result.fields.at("Text").As<std::string>()->size(), isDone ? 900u : 2000u) << result.path;
  }
  EXPECT_GT(reads, 10);
}

TEST_F(DatabaseTest, DamageIsKnownWhenItIsMet) {
  base::WritePrivateFile(file, std::string(5000, 'x'));
  EXPECT_THROW(Database{file}, DatabaseDamaged);
}

TEST_F(DatabaseTest, SeveralAreKeptWithAllThatBelongsToThem) {
  EXPECT_FALSE(HasDamagedForerunner(file));
  const base::TimePoint now = *base::ParseIsoTime("2026-01-31T08:15:00Z");
  for (const char* content : {"first", "second"}) {
    for (const char* part : {"", "-wal", "-shm"}) base::WritePrivateFile(file + part, content + std::string(part));
    const std::string aside = PutAside(file, now).string();
    EXPECT_TRUE(aside.starts_with(folder.Path() + "/skt-damaged-2026-01-31T08-15-00Z")) << aside;
    for (const char* part : {"", "-wal", "-shm"}) {
      EXPECT_EQ(base::ReadFile(aside + part), content + std::string(part));
      EXPECT_FALSE(std::filesystem::exists(file + part));
    }
  }
  EXPECT_TRUE(HasDamagedForerunner(file));
  EXPECT_FALSE(HasDamagedForerunner(folder.Path() + "/rom.db")) << "the other games are whole";
}

}  // namespace
}  // namespace service
