#include "meta/test_surroundings.h"

namespace meta {

PlayerTest::PlayerTest() {
  std::filesystem::create_directories(viewFolder);
  for (const char* view : {"LevelUpScreen.xml", "VipRankUpScreen.xml"}) std::ofstream(viewFolder / view) << "<View/>";
  container.Instance(viewFiles);
  container.Instance(flags);
  container.Instance<CountedAdverts, backend::IAdjustService>(adverts);
  container
      .Instance<SmallWorld, shared::IPlayerRegionProvider, shared::IPlayerAvatars, interfaces::IFakePlayerNameProvider>(
          world);
  container.Single<KeyTexts, interfaces::ILocalizationService>();
  container.Single<shell::L10N>();
  container.Single<shared::DefaultMarketDetector, shared::IMarketDetector>();
  container.Single<backend::ConfigService>(shared::DesignFolder(ASSET_FOLDER "/design", shared::GameId::Skat));
  container.Single<backend::FeatureFlagsService, backend::IFeatureFlagsService>();
  container.Single<platform::LocalDeviceInfo, platform::IDeviceInfo>();
  container.Single<backend::MetaGameFunctions>();
  container.Single<MarketService, interfaces::IMarketService>("de_DE.UTF-8");
  container.Single<VipRankService, interfaces::IVipRankService>();
  container.Single<EcoScalingService, interfaces::IEcoScalingService>();
  container.Single<PlayerProfileService, interfaces::IPlayerProfileService>("de_DE");
}

PlayerTest::~PlayerTest() {
  container.Stop();
}

void PlayerTest::Start() {
  container.Start();
  Profile().MyProfilesStartListen().Forget();
}

void PlayerTest::Design(const std::vector<std::pair<base::Guid, std::string>>& values) {
  std::string variants;
  for (const auto& [id, json] : values) {
    variants += (variants.empty() ? "" : ",") + fmt::format(R"(\"{}\":\"test\")", id.ToText());
    documents.contents["Default/v1/FrontendConfig/" + id.ToText() + "/Variant/test"] = {{"Value", json}};
  }
  http.Reply(200, R"({"Payload":"{\"Variants\":{)" + variants + R"(}}"})");
  auto& config = container.Get<backend::ConfigService>();
  ASSERT_TRUE(config.CheckUpdate().Result());
  config.ApplyUpdate();
}

}  // namespace meta
