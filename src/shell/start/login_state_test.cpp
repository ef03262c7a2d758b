#include "shell/start/login_state.h"

#include <gtest/gtest.h>

#include "backend/test_surroundings.h"
#include "platform/device_info.h"
#include "statechart/fsm_domain.h"

namespace shell {
namespace {

class NotedFlags final : public backend::IFeatureFlagsService {
 public:
  backend::FeatureFlagValue GetFlag(const std::string&) override { return {}; }
  void Update(const std::map<std::string, base::FreeValue>& config) override { flags = config.size(); }
  std::size_t flags = 0;
};

class PlainRank final : public interfaces::IVipRankService {
 public:
  bool IsVipSystemEnabled() const override { return true; }
  std::string GetEcoScalingGroupId() const override { return ""; }
  const shared::VipRankInfo& GetVipRankInfo() const override { return info; }
  shared::VipRankInfo GetVipRankInfoBefore(const shared::VipRankInfo& now, int) const override { return now; }
  const shared::VipRankDefinition& GetVipRankDefinition(int) const override { return definition; }
  bool IsMaxRank(int) const override { return true; }

 private:
  shared::VipRankInfo info;
  shared::VipRankDefinition definition;
};

class LoginStateTest : public backend::BackendTest, public base::Owner {
 protected:
  LoginStateTest() {
    container.Instance<NotedFlags, backend::IFeatureFlagsService>(flags);
    container.Single<backend::NotedSteps, backend::ITracker>();
    container.Single<PlainRank, interfaces::IVipRankService>();
    container.Single<platform::LocalDeviceInfo, platform::IDeviceInfo>();
    container.Single<backend::MetaGameFunctions>();
    container.Single<LoginState>();
    container.Start();
  }

  // The views that open, or "in" when the player may go on.
  std::string LogIn(const std::string& envelope) {
    views.opened.clear();
    http.Reply(200, envelope);
    bool isIn = false;
    const auto chart = domain.CreateFsm(
        [&](const statechart::FsmCreateArgs& args) { container.Get<LoginState>().SetupStateChart(args); });
    chart->FinishEvent.Subscribe(*this, [&](const auto&) { isIn = true; });
    chart->Start();
    for (int frame = 0; frame < 10; ++frame) Step(0.1);
    std::string outcome = isIn ? "in" : "";
    for (const std::string& view : views.opened) outcome += (outcome.empty() ? "" : " ") + view;
    return outcome;
  }

  NotedFlags flags;
  statechart::FsmDomain domain;
};

TEST_F(LoginStateTest, LetsInOnlyWhoMayPlay) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"Payload":"{\"Config\":{\"ff_Onboarding\":\"on\"},\"GroupIds\":[]}"})", "in"},
      {R"({"Payload":"{\"Banned\":true,\"UserDeletedDate\":\"2026-01-01T00:00:00Z\"}"})", "AccountBannedPopup"},
      {R"({"Payload":"{\"UserDeletedDate\":\"2026-01-01T00:00:00Z\"}"})", "AccountDeletedPopup"},
      {R"({"Payload":"{\"Banned\":true,\"UserDeletedLongerThanRestoreTimeout\":true}"})", "AccountDeletedPopup"},
      {R"({"Payload":"{\"Banned\":false,\"UserDeletedLongerThanRestoreTimeout\":false}"})", "in"},
      {R"({"ErrorCode":2,"ErrorText":"old"})", "OutdatedClientPopup"},
      {R"({"ErrorCode":4,"ErrorText":"no"})", "ErrorReloadPopup"},
  };
  for (const auto& [envelope, outcome] : cases) EXPECT_EQ(LogIn(envelope), outcome) << envelope;
}

TEST_F(LoginStateTest, KnowsTestersByWhoSignedTheirApp) {
  buildTimeSettings.DevelopmentSignatureHashes = {7, -8};
  const std::pair<std::optional<std::int32_t>, bool> cases[] = {{{}, false}, {8, false}, {-8, true}};
  for (const auto& [signer, isTester] : cases) {
    device.signer = signer;
    LogIn(R"({"Payload":"{}"})");
    EXPECT_EQ(http.requests.back().Body.find("TestPlayer") != std::string::npos, isTester);
  }
}

}  // namespace
}  // namespace shell
