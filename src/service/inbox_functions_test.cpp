#include "service/inbox_functions.h"

#include "service/test_service.h"

namespace service {
namespace {

TEST(InboxTest, MessagesPayOnceAndGoWhenTheyMay) {
  TemporaryFolder folder;
  Database database(folder.Path() + "/inbox.db");
  DocumentStore store(database);
  const GameDesign design{shared::DesignFolder(ASSET_FOLDER "/design", shared::GameId::Skat)};
  base::SteppedClock clock;
  const Ledger ledger{store, design, clock};
  Functions functions(database, store, clock);
  InboxFunctions inbox(functions, ledger);
  const auto call = [&](const std::string& route, const std::string& messageId) {
    return functions.Run({"anna", "", route, "{\"MessageId\":\"" + messageId + "\"}"});
  };
  const std::string path = "Default/v1/Inbox/anna/SystemMessages/";
  {
    Transaction transaction(store);
    Save(store, path + "gift", shared::SystemInboxMessage{.IsDeletable = true, .Collectables = {{"item_sc", 5}}});
    Save(store, path + "news", shared::SystemInboxMessage{.ExpireTime = clock.UtcNow() + std::chrono::hours{1}});
    transaction.Commit();
  }

  EXPECT_EQ(call("CollectMessage", "gift"), R"({"CreditedItems":[{"Id":"item_sc","Amount":5}]})");
  EXPECT_THROW(call("CollectMessage", "gift"), Refusal);
  EXPECT_THROW(call("CollectMessage", "news"), Refusal);
  EXPECT_EQ(ledger.Open("anna").Inventory(), (std::vector<shared::Item>{{"item_sc", 5}}));
  call("MarkMessageRead", "news");
  EXPECT_TRUE(Load<shared::SystemInboxMessage>(store, path + "news").IsRead);
  EXPECT_THROW(call("DeleteMessage", "news"), Refusal);
  EXPECT_THROW(call("DeleteMessage", "../ben/SystemMessages/gift"), Refusal);
  call("DeleteMessage", "gift");
  EXPECT_FALSE(store.Read(path + "gift"));

  clock.Step(std::chrono::hours{2});
  Transaction transaction(store);
  RemoveExpiredMessages(ledger, "anna");
  transaction.Commit();
  EXPECT_FALSE(store.Read(path + "news"));
}

TEST(InboxTest, LettersExpireOnlyOnceTheirGiftsAreCollected) {
  TemporaryFolder folder;
  Database database(folder.Path() + "/inbox.db");
  DocumentStore store(database);
  const GameDesign design{shared::DesignFolder(ASSET_FOLDER "/design", shared::GameId::Skat)};
  base::SteppedClock clock;
  const Ledger ledger{store, design, clock};
  const std::string path = "Default/v1/Inbox/anna/SystemMessages/welcome";
  shared::SystemInboxMessage letter{.ExpireTime = clock.UtcNow() + std::chrono::days{60},
                                    .Collectables = {{"item_sc", 500}}};
  clock.Step(std::chrono::days{70});
  Transaction transaction(store);
  for (const bool isCollected : {false, true}) {
    letter.IsCollected = isCollected;
    Save(store, path, letter);
    RemoveExpiredMessages(ledger, "anna");
    EXPECT_NE(store.Contains(path), isCollected);
  }
  transaction.Commit();
}

TEST(InboxTest, LettersComeWithTheirLevelAndOnce) {
  TemporaryFolder folder;
  Database database(folder.Path() + "/inbox.db");
  DocumentStore store(database);
  GameDesign design{shared::DesignFolder(ASSET_FOLDER "/design", shared::GameId::Skat)};
  design.Letters = {{.Id = "hello", .Collectables = {{"item_sc", 5}}}, {.Id = "league", .MinLevel = 4}};
  base::SteppedClock clock;
  const Ledger ledger{store, design, clock};
  const auto deliver = [&](int level) {
    Transaction transaction(store);
    ledger.Open("anna").UpdatePublic([&](shared::PublicProfile& profile) { profile.Level = level; });
    DeliverLetters(ledger, "anna");
    std::vector<std::string> names;
    for (const auto& [path, letter] :
         LoadAll<shared::SystemInboxMessage>(store, "Default/v1/Inbox/anna/SystemMessages")) {
      names.push_back(letter.Name);
      store.Remove(path);
    }
    transaction.Commit();
    return names;
  };
  EXPECT_EQ(deliver(1), std::vector<std::string>{"hello"});
  EXPECT_EQ(deliver(1), std::vector<std::string>{});
  EXPECT_EQ(deliver(3), std::vector<std::string>{});
  EXPECT_EQ(deliver(4), std::vector<std::string>{"league"});
}

}  // namespace
}  // namespace service
