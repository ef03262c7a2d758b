#include <csignal>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <random>
#include <set>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "backend/install.h"
#include "base/file.h"
#include "interfaces/ui_catalog.h"
#include "meta/shop/stand_in_store.h"
#include "meta/shop/test_shop.h"
#include "platform/net/network.h"
#include "service/service.h"
#include "shared/design/item_list.h"
#include "shell/test_outside_services.h"

// An app that does nothing but buy is killed again and again while it does. In the end the player has all that he paid
// for, once.
namespace {

constexpr const char* FolderVariable = "PURCHASE_TEST_FOLDER";
constexpr const char* LastRunVariable = "PURCHASE_TEST_LAST_RUN";
// Brings gold, which nothing else does here, and always as much.
constexpr const char* Pack = "pack_shop_gold_1";
constexpr int Gold = 20;

// What has happened, line by line, over all lives of the app.
class Diary {
 public:
  explicit Diary(std::string path) : file(std::move(path)) {}
  void Write(const std::string& line) const {
    const int stream = open(file.c_str(), O_WRONLY | O_APPEND | O_CREAT, 0600);
    const std::string text = line + '\n';
    EXPECT_EQ(write(stream, text.data(), text.size()), static_cast<ssize_t>(text.size()));
    close(stream);
  }
  std::vector<std::string> Read() const {
    std::istringstream text{base::ReadFile(file).value_or("")};
    std::vector<std::string> lines;
    for (std::string line; std::getline(text, line);) lines.push_back(line);
    return lines;
  }
  // Each different line that begins so.
  std::set<std::string> Find(const std::string& start) const {
    std::set<std::string> found;
    for (const std::string& line : Read())
      if (line.starts_with(start)) found.insert(line);
    return found;
  }

 private:
  std::string file;
};

// Says yes to every purchase, and notes what he is told.
class EagerPlayer final : public backend::NotedViews {
 public:
  EagerPlayer(Diary playersDiary, std::string paymentsFile)
      : diary(std::move(playersDiary)), payments(std::move(paymentsFile)) {}

  void Open(const View& view, const Layer& layer, foundation::AnyUiData viewData) override {
    base::MainLoop::Current().Post([this, &view, &layer, viewData] { Answer(view, layer, viewData); });
  }
  // Whatever was ever paid stands here before anything else can happen to it.
  void NotePayments(const std::string& kind) const {
    const auto text = base::ReadFile(payments);
    if (!text) return;
    for (const auto& payment : base::FromJson<std::vector<meta::KeptPayment>>(*text))
      diary.Write(kind + payment.TransactionId);
  }

 private:
  void Answer(const View& view, const Layer& layer, const foundation::AnyUiData& viewData) {
    if (view.UiViewName == "ConfirmPopup") {
      viewData.As<shell::ConfirmPopupUiData>()->ConfirmAction();
      NotePayments("paid ");
    } else if (view.UiViewName == "AlertPopup") {
      diary.Write("told " + viewData.As<shell::AlertPopupUiData>()->MessageText);
    } else {
      diary.Write("saw " + view.UiViewName);
    }
    UiClosed.Raise(view, layer);
  }

  Diary diary;
  std::string payments;
};

// The real purchase services of an app, without its screens.
class BuyingApp final : public base::Owner {
 public:
  explicit BuyingApp(const std::string& serviceFolder)
      : folder(serviceFolder), diary(folder + "/diary"), player(diary, folder + "/player/payments.json") {
    gameConfig.GameId = shared::GameId::Skat;
    gameConfig.EnvironmentId = shared::EnvironmentId::Production;
    network.Install(scene);
    scene.Instance(serverClock);
    scene.Instance(gameConfig);
    scene.Instance(settings);
    scene.Instance(flags);
    scene.Instance(views);
    scene.Instance<EagerPlayer, foundation::IUiSystem>(player);
    scene.Instance<backend::CountedBlocker, interfaces::IInteractionBlockService>(blocker);
    scene.Single<foundation::MainThreadDispatcher, foundation::IMainThreadDispatcher>();
    scene.Single<foundation::MessageBus, foundation::IMessageBus>();
    scene.Single<statechart::FsmDomain, statechart::IFsmDomain>();
    scene.Single<interfaces::UiCatalog>();
    scene.Single<interfaces::UiOfferCatalog>();
    scene.Single<meta::KeyTexts, interfaces::ILocalizationService>();
    scene.Single<shell::L10N>();
    scene.Single<meta::SmallWorld, shared::IPlayerRegionProvider, shared::IPlayerAvatars,
                 interfaces::IFakePlayerNameProvider>();
    scene.Single<shared::DefaultMarketDetector, shared::IMarketDetector>();
    scene.Single<backend::FacebookIntegrationSettings>();
    scene.Single<backend::BlockingCallView, backend::IBlockingCallView>();
    const auto service = *shared::ReadServiceInfo(folder);
    backend::InstallBackend(scene,
                            {.GameId = shared::GameId::Skat,
                             .Service = service,
                             .Project = {.ProjectId = "skt-prod"},
                             .DesignFolder = "assets/design",
                             .PlayerFolder = folder + "/player"},
                            settings);
    shell::InstallNoOutsideServices(scene);
    scene.Single<meta::SetTimers, interfaces::ITimerService>();
    scene.Single<meta::MarketService, interfaces::IMarketService>("de_DE");
    scene.Single<meta::VipRankService, interfaces::IVipRankService>();
    scene.Single<meta::EcoScalingService, interfaces::IEcoScalingService>();
    scene.Single<meta::PlayerProfileService, interfaces::IPlayerProfileService>();
    scene.Single<meta::InventoryService, interfaces::IInventoryService>();
    scene.Single<meta::StandInStore, platform::IDeviceStore>(folder + "/player");
    scene.Single<meta::InAppPurchaseService>();
    scene.Single<meta::ShopService, interfaces::IShopService>();
    scene.Single<meta::OffersService, interfaces::IOffersService>();
    scene.Single<meta::OffersInterstitialService, interfaces::IOfferInterstitialService>();
    scene.Start();
  }
  ~BuyingApp() {
    EndWork();
    scene.Stop();
  }

  void Run(bool onlyCatchesUp) {
    const auto life = Live(onlyCatchesUp);
    while (!life.IsDone()) {
      loop.RunFrame();
      scene.Tick();
      std::this_thread::sleep_for(std::chrono::microseconds{100});
    }
    life.Result();
  }

 private:
  base::Task<> Live(bool onlyCatchesUp) {
    player.NotePayments("found ");
    scene.Get<interfaces::IShopService>().Initialize();
    auto& accounts = scene.Get<backend::IFirebaseService>();
    if (!accounts.IsAuthenticated()) co_await accounts.SignInGuestAsync();
    co_await scene.Get<backend::MetaGameFunctions>().Login(false);
    auto& inventory = scene.Get<interfaces::IInventoryService>();
    co_await inventory.InventoryStartListen();
    co_await scene.Get<interfaces::IPlayerProfileService>().MyProfilesStartListen();
    auto& offers = scene.Get<interfaces::IOffersService>();
    co_await offers.RefreshOffers();
    co_await CatchUp();
    if (onlyCatchesUp) {
      // The store may have told late of a payment.
      co_await base::RealSeconds(1);
      co_await CatchUp();
      co_await base::RealSeconds(1);
      const int gold = shared::ItemListExtensions::GetAmount(inventory.Inventory(), shared::ItemConstants::HC);
      diary.Write("gold " + std::to_string(gold));
      co_return;
    }
    for (;;) {
      diary.Write("buys");
      const auto pack = scene.Get<interfaces::IEcoScalingService>().GetScaledPackDefinition(Pack);
      co_await offers.BuyPackageWithResultFlow(*pack, "shop_offers");
    }
  }
  base::Task<> CatchUp() {
    base::TaskSource<> done;
    scene.Get<interfaces::IOffersService>().CheckPendingPurchases([&done] { done.TrySetResult(); });
    co_await done.GetTask();
  }

  std::string folder;
  Diary diary;
  base::SystemClock clock;
  base::MainLoop loop{clock};
  platform::Network network;
  base::ServerClock serverClock{clock};
  interfaces::GameConfig gameConfig;
  interfaces::BuildTimeSettings settings{.GooglePlayServicesEnabled = false};
  backend::DefaultFeatureFlags flags;
  engine::WidgetRegistry widgets;
  engine::ViewLoader views{"assets/views", widgets};
  backend::CountedBlocker blocker;
  EagerPlayer player;
  base::Container scene;
};

// The process that the test below kills.
TEST(PurchaseCrashTest, DISABLED_App) {
  const char* folder = std::getenv(FolderVariable);
  ASSERT_TRUE(folder);
  BuyingApp{folder}.Run(std::getenv(LastRunVariable) != nullptr);
}

class AppProcess {
 public:
  ~AppProcess() {
    if (process > 0) Kill();
  }
  void Start() {
    const char* arguments[] = {"purchase_test", "--gtest_filter=PurchaseCrashTest.DISABLED_App",
                               "--gtest_also_run_disabled_tests", nullptr};
    posix_spawn_file_actions_t quiet;
    posix_spawn_file_actions_init(&quiet);
    for (const int stream : {STDOUT_FILENO, STDERR_FILENO})
      posix_spawn_file_actions_addopen(&quiet, stream, "/dev/null", O_WRONLY, 0);
    ASSERT_EQ(posix_spawn(&process, "/proc/self/exe", &quiet, nullptr, const_cast<char**>(arguments), environ), 0);
    posix_spawn_file_actions_destroy(&quiet);
  }
  bool IsRunning() const {
    siginfo_t end{};
    return waitid(P_PID, static_cast<id_t>(process), &end, WEXITED | WNOHANG | WNOWAIT) == 0 && end.si_pid == 0;
  }
  void Kill() {
    kill(process, SIGKILL);
    WaitForEnd();
  }
  int WaitForEnd() {
    int status = 0;
    waitpid(std::exchange(process, 0), &status, 0);
    return status;
  }

 private:
  pid_t process = 0;
};

TEST(PurchaseCrashTest, KillsNeitherLoseNorDoubleWhatWasPaidFor) {
  constexpr int Kills = 100;
  // A purchase takes about as long.
  constexpr int MostMilliseconds = 40;
  const std::string folder = std::filesystem::temp_directory_path() / ("purchase_test_" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  setenv(FolderVariable, folder.c_str(), 1);
  // The app is the first test of its process, whichever part of all tests this one belongs to.
  for (const char* variable : {"GTEST_TOTAL_SHARDS", "GTEST_SHARD_INDEX"}) unsetenv(variable);
  {
    const service::Service running({.folder = folder, .design = "assets/design"});
    const Diary diary{folder + "/diary"};
    AppProcess app;
    std::mt19937 random{std::random_device{}()};
    for (int kills = 0; kills < Kills; ++kills) {
      const auto before = diary.Read().size();
      app.Start();
      // However slow the machine is, every other purchase is paid for.
      const char* moment = kills % 2 == 0 ? "buys" : "paid ";
      const auto hasCome = [&] {
        const auto lines = diary.Read();
        return std::any_of(lines.begin() + static_cast<std::ptrdiff_t>(before), lines.end(),
                           [&](const std::string& line) { return line.starts_with(moment); });
      };
      while (!hasCome()) {
        ASSERT_TRUE(app.IsRunning()) << "the app no longer gets to the shop";
        std::this_thread::sleep_for(std::chrono::milliseconds{1});
      }
      std::this_thread::sleep_for(
          std::chrono::microseconds{std::uniform_int_distribution(0, MostMilliseconds * 1000)(random)});
      app.Kill();
    }
    setenv(LastRunVariable, "1", 1);
    app.Start();
    EXPECT_EQ(app.WaitForEnd(), 0);
    unsetenv(LastRunVariable);

    std::set<std::string> payments;
    for (const char* kind : {"paid ", "found "})
      for (const std::string& line : diary.Find(kind)) payments.insert(line.substr(line.find(' ')));
    EXPECT_EQ(diary.Read().back(), "gold " + std::to_string(Gold * payments.size()));
    EXPECT_EQ(base::ReadFile(folder + "/player/payments.json"), "[]");
    EXPECT_TRUE(diary.Find("told ").empty()) << *diary.Find("told ").begin();
    EXPECT_FALSE(diary.Find("found ").empty()) << "no kill has ever hit a purchase";
    RecordProperty("payments", static_cast<int>(payments.size()));
    RecordProperty("interrupted", static_cast<int>(diary.Find("found ").size()));
  }
  std::filesystem::remove_all(folder);
}

}  // namespace
