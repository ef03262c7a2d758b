#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <random>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "service/test_service.h"
#include "shared/design/item_list.h"
#include "shared/domains/cheats.h"
#include "shared/domains/meta_game_requests.h"
#include "shared/firebase/document_record.h"

namespace service {
namespace {

constexpr const char* FolderVariable = "CRASH_TEST_FOLDER";

// The process that the test below kills.
TEST(CrashTest, DISABLED_Service) {
  const char* folder = std::getenv(FolderVariable);
  ASSERT_TRUE(folder);
  const Service running({.folder = folder, .design = ASSET_FOLDER "/design"});
  for (;;) pause();
}

class ServiceProcess {
 public:
  explicit ServiceProcess(const std::string& serviceFolder) {
    setenv(FolderVariable, serviceFolder.c_str(), 1);
    // Sharding could make the new process skip its only test, the service.
    for (const char* variable : {"GTEST_TOTAL_SHARDS", "GTEST_SHARD_INDEX"}) unsetenv(variable);
  }
  ~ServiceProcess() { Kill(); }

  void Start() {
    const char* arguments[] = {"crash_test", "--gtest_filter=CrashTest.DISABLED_Service",
                               "--gtest_also_run_disabled_tests", nullptr};
    posix_spawn_file_actions_t quiet;
    posix_spawn_file_actions_init(&quiet);
    posix_spawn_file_actions_addopen(&quiet, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    ASSERT_EQ(posix_spawn(&process, "/proc/self/exe", &quiet, nullptr, const_cast<char**>(arguments), environ), 0);
    posix_spawn_file_actions_destroy(&quiet);
  }
  void Kill() {
    if (process <= 0) return;
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
    process = 0;
  }

 private:
  pid_t process = 0;
};

// Asks until there is an answer, as apps do: always with the same request id.
shared::BackendResponseInternal Insist(TestApp& app, const std::string& route, const std::string& body,
                                       const std::string& requestId) {
  for (int attempt = 0; attempt < 60'000; ++attempt) {
    const auto reply = app.Post(route, body, requestId);
    if (reply.Status != 0) return base::FromJson<shared::BackendResponseInternal>(reply.Body);
    std::this_thread::sleep_for(std::chrono::milliseconds{5});
  }
  throw base::Error("The service does not come back");
}

TEST(CrashTest, KillsNeitherLoseNorDoubleAPurchase) {
  constexpr int kills = 12;
  TemporaryFolder folder;
  ServiceProcess process(folder.Path());
  process.Start();
  AppNetwork network;
  network.RunUntil([&] { return shared::ReadServiceInfo(folder.Path()).has_value(); });
  TestApp app(network, shared::GameAddress(*shared::ReadServiceInfo(folder.Path()), "skt"));
  app.SignIn();
  app.Call<shared::MetaGameRequests::Login>({});

  std::atomic<int> killed = 0;
  std::thread killer([&] {
    std::mt19937 random{std::random_device{}()};
    while (killed < kills) {
      std::this_thread::sleep_for(std::chrono::milliseconds{std::uniform_int_distribution(100, 400)(random)});
      process.Kill();
      process.Start();
      ++killed;
    }
  });
  int purchases = 0;
  int credited = 0;
  for (; killed < kills || purchases == 0; ++purchases) {
    const std::string id = std::to_string(purchases);
    Insist(app, "CheatsRequests_AddPurchase",
           R"({"PackageId":"pack_shop_chips_1","TransactionId":"t)" + id + R"(","Store":0,"BuyTrigger":""})", "p" + id);
    const auto bought =
        Insist(app, "BuyPack", R"({"PackId":"pack_shop_chips_1","TransactionId":"t)" + id + "\"}", "b" + id);
    ASSERT_EQ(bought.ErrorText, "");
    const auto reply = base::FromJson<shared::MetaGameRequests::BuyPack::ResponsePayload>(*bought.Payload);
    credited += shared::ItemListExtensions::GetAmount(reply.CreditedItems, shared::ItemConstants::SC);
  }
  killer.join();

  Insist(app, "Login", "{}", "last");
  DocumentTalk talk(network, app.address, app.session.IdToken);
  talk.Send({.Id = 1, .Path = app.Own("Inventory")});
  talk.Send({.Id = 2, .Path = app.Own("PrivateProfile")});
  const auto inventory =
      shared::FromDocument<shared::ItemContainer>(shared::FieldsFromJson(*talk.Next().Documents.at(0).Fields));
  EXPECT_EQ(shared::ItemListExtensions::GetAmount(inventory.Items, shared::ItemConstants::SC), credited) << purchases;
  const auto own =
      shared::FromDocument<shared::PrivateProfile>(shared::FieldsFromJson(*talk.Next().Documents.at(0).Fields));
  EXPECT_TRUE(own.PendingPurchases.empty());
  RecordProperty("purchases", purchases);
}

}  // namespace
}  // namespace service
