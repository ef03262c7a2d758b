// Signs a guest in, prints his public profile whenever it changes, and gives him each name that is typed:
//   backend_session skat [--data DIR] [--player FOLDER]
// DIR is the folder of a running service, which may be stopped and started again meanwhile.

#include <atomic>
#include <boost/json/serialize.hpp>
#include <chrono>
#include <fmt/format.h>
#include <iostream>
#include <thread>

#include "backend/appengine/blocking_call_view.h"
#include "backend/config/feature_flags_service.h"
#include "backend/firebase/listeners.h"
#include "backend/functions/meta_game_functions.h"
#include "backend/install.h"
#include "base/log.h"
#include "platform/net/network.h"
#include "service/service.h"
#include "shared/wire/device_id_helper.h"

namespace {

// Instead of popups.
class ConsoleCallView final : public backend::IBlockingCallView {
 public:
  std::shared_ptr<void> Block() override { return nullptr; }
  void ShowFailure(shared::RequestErrorCode, const std::string&) override {}
};

class EveryoneIsVip final : public interfaces::IVipRankService {
 public:
  bool IsVipSystemEnabled() const override { return true; }
  std::string GetEcoScalingGroupId() const override { return shared::EcoScalingIds::VipScalingGroupId; }
  const shared::VipRankInfo& GetVipRankInfo() const override { return info; }
  shared::VipRankInfo GetVipRankInfoBefore(const shared::VipRankInfo& now, int) const override { return now; }
  const shared::VipRankDefinition& GetVipRankDefinition(int) const override { return definition; }
  bool IsMaxRank(int) const override { return true; }

 private:
  shared::VipRankInfo info;
  shared::VipRankDefinition definition;
};

class Session final : public base::Owner {
 public:
  base::Task<> Start() {
    if (!firebase->IsAuthenticated()) co_await SignIn();
    const auto login = co_await functions->Login(false);
    if (!login || !login->IsSuccess()) throw base::Error("The login failed");
    const std::string path = shared::PlayerProfileConstants::GetPublicProfileDocumentPath(settings->RootDocumentPath,
                                                                                          firebase->GetCurrentUserId());
    co_await profile.StartListenAsync(firebase->Firestore().Document(path), [](const auto& document) {
      std::cout << boost::json::serialize(shared::DocumentToJson(document.ToDictionary())) << std::endl;
    });
  }

  base::Task<> Rename(std::string name) {
    const auto reply = co_await functions->SetPlayerName({.PlayerName = name});
    std::cout << (reply && reply->IsSuccess() ? "Renamed" : "Not renamed") << std::endl;
  }

 private:
  base::Task<> SignIn() {
    const std::string id = device->GetDeviceId();
    const auto reply =
        co_await functions->GetGuestToken(id, shared::DeviceIdHelper::HashDeviceId(id, settings->GuestSalt));
    if (!reply || !reply->Payload) throw base::Error("The service gives no guest token");
    co_await firebase->SignInWithCustomTokenAsync(reply->Payload->GuestToken);
  }

  base::Inject<backend::IFirebaseService> firebase;
  base::Inject<backend::FirebaseSettings> settings;
  base::Inject<backend::MetaGameFunctions> functions;
  base::Inject<platform::IDeviceIdentity> device;
  backend::DocumentListener profile;
};

struct Options {
  shared::GameId game{};
  std::string serviceFolder = shared::DefaultServiceFolder();
  std::filesystem::path playerFolder = std::filesystem::temp_directory_path() / "backend_session";
};

Options ReadOptions(const std::vector<std::string>& given) {
  if (given.size() % 2 == 0) throw base::Error("Usage: backend_session GAME [--data DIR] [--player FOLDER]");
  Options options;
  const auto game = base::ValueOf<shared::GameId>(given[0]);
  options.game = game ? *game : shared::ParseGameId(given[0]);
  for (std::size_t place = 1; place < given.size(); place += 2) {
    if (given[place] == "--data") {
      options.serviceFolder = given[place + 1];
    } else if (given[place] == "--player") {
      options.playerFolder = given[place + 1];
    } else {
      throw base::Error("Unknown option " + given[place]);
    }
  }
  return options;
}

void Run(const Options& options) {
  const auto service = shared::ReadServiceInfo(options.serviceFolder);
  if (!service) throw base::Error("No service has run in " + options.serviceFolder + " yet");

  base::SystemClock clock;
  base::MainLoop loop{clock};
  base::ServerClock serverClock{clock};
  platform::Network network;
  interfaces::BuildTimeSettings buildTimeSettings{.FirebaseAnalyticsEnabled = false, .FacebookLoginEnabled = false};
  interfaces::GameConfig gameConfig;
  gameConfig.GameId = options.game;
  gameConfig.EnvironmentId = shared::EnvironmentId::Development;
  backend::DefaultFeatureFlags flags;

  base::Container container;
  network.Install(container);
  container.Instance(serverClock);
  container.Instance(buildTimeSettings);
  container.Instance(gameConfig);
  container.Instance(flags);
  container.Single<foundation::MainThreadDispatcher, foundation::IMainThreadDispatcher>();
  container.Single<foundation::MessageBus, foundation::IMessageBus>();
  container.Single<ConsoleCallView, backend::IBlockingCallView>();
  container.Single<EveryoneIsVip, interfaces::IVipRankService>();
  const auto deployment = shared::Deployment::Load("assets/deployment/deployment.json");
  backend::InstallBackend(container,
                          {.GameId = options.game,
                           .Service = *service,
                           .Project = deployment.GetSettings(options.game, *gameConfig.EnvironmentId),
                           .DesignFolder = "assets/design",
                           .PlayerFolder = options.playerFolder},
                          buildTimeSettings);
  container.Single<Session>();
  container.Start();

  auto& session = container.Get<Session>();
  const auto start = session.Start();
  std::atomic<bool> isOver = false;
  std::thread typing([&] {
    for (std::string line; std::getline(std::cin, line);) {
      loop.Post([&session, line] { session.Rename(line).Forget(); });
    }
    isOver = true;
  });
  while (!isOver) {
    loop.RunFrame();
    container.Tick();
    if (start.IsDone() && start.Error()) {
      std::cerr << base::MessageOf(start.Error()) << std::endl;
      // The other thread still waits for a line.
      std::_Exit(1);
    }
    std::this_thread::sleep_for(std::chrono::milliseconds{5});
  }
  typing.join();
}

}  // namespace

int main(int count, char** arguments) {
  try {
    Run(ReadOptions({arguments + 1, arguments + count}));
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
