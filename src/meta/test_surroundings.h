#pragma once

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "backend/config/feature_flags_service.h"
#include "backend/functions/meta_game_functions.h"
#include "backend/test_surroundings.h"
#include "engine/views/view_loader.h"
#include "meta/eco_scaling_service.h"
#include "meta/market_service.h"
#include "meta/player_profile_service.h"
#include "meta/vip_rank_service.h"
#include "platform/device_info.h"
#include "shared/firebase/document_record.h"
#include "shell/test_outside_services.h"

namespace meta {

// Each text is its own key, followed by the parameters.
class KeyTexts final : public interfaces::ILocalizationService {
 public:
  base::Task<> Init() override { return base::Task<>::Done(); }
  std::optional<interfaces::SystemLanguage> CurrentLanguage() const override { return language; }
  const std::vector<interfaces::SystemLanguage>& AvailableLanguages() const override { return languages; }
  base::Task<> SwitchLanguage(interfaces::SystemLanguage) override { return base::Task<>::Done(); }
  bool HasKey(std::string_view) const override { return true; }
  std::string GetText(std::string_view key, int) const override { return std::string{key}; }
  std::string GetText(std::string_view key, const std::vector<std::string>& parameters, int) const override {
    std::string text{key};
    for (const std::string& parameter : parameters) text += " " + parameter;
    return text;
  }

  std::optional<interfaces::SystemLanguage> language;

 private:
  std::vector<interfaces::SystemLanguage> languages;
};

// Three avatars, three names and two regions.
class SmallWorld final : public shared::IPlayerRegionProvider,
                         public shared::IPlayerAvatars,
                         public interfaces::IFakePlayerNameProvider {
 public:
  std::vector<std::string> GetRegionsByMarket(const std::string&) const override { return {"BY", "HH"}; }
  std::vector<std::string> GetAllAvatarIds() const override { return avatars; }
  std::vector<std::string> GetDefaultPlayerAvatarIds() const override { return avatars; }
  std::vector<std::string> GetAvatarIds(shared::AvatarGenderEnum) const override { return avatars; }
  shared::AvatarGenderEnum GetAvatarGender(const std::string&) const override { return {}; }
  const std::vector<std::string>& GetFakePlayerNames(std::optional<interfaces::SystemLanguage>,
                                                     shared::AvatarGenderEnum) override {
    return names;
  }
  int GetFemaleRate() const override { return 50; }
  int GetGuestRate() const override { return guestRate; }

  int guestRate = 0;

 private:
  std::vector<std::string> avatars{"first", "second", "third"};
  std::vector<std::string> names{"Ada", "Ben", "Cem"};
};

class CountedAdverts final : public shell::NoAdjustService {
 public:
  void TrackLevelUp(int level) override { levels.push_back(level); }
  void TrackPurchase(double, const std::string&, const std::string& transactionId) override {
    payments.push_back(transactionId);
  }
  std::vector<int> levels;
  std::vector<std::string> payments;
};

// A signed-in player whose documents, design and flags the test writes.
class PlayerTest : public backend::BackendTest, public base::Owner {
 protected:
  PlayerTest();
  ~PlayerTest() override;

  void Start();
  interfaces::IPlayerProfileService& Profile() { return container.Get<interfaces::IPlayerProfileService>(); }
  foundation::IMessageBus& Bus() { return container.Get<foundation::IMessageBus>(); }

  template <class Record>
  void Deliver(const std::string& path, const Record& record) {
    documents.contents[path] = shared::ToDocument(record);
    documents.Deliver(path);
  }
  void Deliver(const shared::PublicProfile& profile) { Deliver("Default/v1/PublicProfile/anna", profile); }
  void Deliver(const shared::PrivateProfile& profile) { Deliver("Default/v1/PrivateProfile/anna", profile); }

  // Replaces values of the app's own design.
  void Design(const std::vector<std::pair<base::Guid, std::string>>& values);

  std::filesystem::path viewFolder = std::filesystem::path{testing::TempDir()} / "player_test_views";
  engine::WidgetRegistry widgets;
  engine::ViewLoader viewFiles{viewFolder, widgets};
  backend::DefaultFeatureFlags flags;
  CountedAdverts adverts;
  SmallWorld world;
};

}  // namespace meta
