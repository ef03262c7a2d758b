// Buys in the shop until the test that started it kills it: buyer FOLDER
// With --catch-up it only completes the purchases that are still open, and notes how much gold the player has.

#include <iostream>
#include <string_view>
#include <thread>

#include "backend/install.h"
#include "interfaces/ui_catalog.h"
#include "meta/shop/stand_in_store.h"
#include "meta/shop/test_shop.h"
#include "platform/net/network.h"
#include "purchase_diary.h"
#include "shared/design/item_list.h"
#include "shared/wire/service_info.h"
#include "shell/test_outside_services.h"

namespace {

// Brings gold, which nothing else does here.
constexpr const char* Pack = "pack_shop_gold_1";

// Says yes to every purchase, and notes what he is told.
class EagerPlayer final : public backend::NotedViews {
 public:
  EagerPlayer(Diary playersDiary, std::string paymentsFile)
      : diary(std::move(playersDiary)), payments(std::move(paymentsFile)) {}

  void Open(const View& view, const Layer& layer, foundation::AnyUiData viewData) override {
    base::MainLoop::Current().Post([this, &view, &layer, viewData] { Answer(view, layer, viewData); });
  }
  // The store writes each payment to this file before anything else can happen to it.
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
    scene.Single<meta::PlayerProfileService, interfaces::IPlayerProfileService>("de_DE");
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
    scene.Get<interfaces::IShopService>().Start();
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
      // The store may have reported a payment late.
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

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) return 2;
  try {
    BuyingApp{arguments[1]}.Run(count > 2 && std::string_view{arguments[2]} == "--catch-up");
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
