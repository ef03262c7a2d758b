#pragma once

#include <map>
#include <memory>

#include "backend/firebase/firebase_service.h"
#include "base/container.h"
#include "engine/stage.h"
#include "interfaces/player_avatars.h"
#include "platform/net/http_client.h"

namespace meta {

class PlayerAvatarService final : public interfaces::IPlayerAvatarService, public base::Owner {
 public:
  std::map<std::string, std::string> GetAvailableSocialAvatars() const override;
  void GetAvatarSprite(const std::string& avatarId, Answer callback) override;
  bool IsAvatarExternal(const std::string& avatarId) const override { return avatarId.starts_with("https://"); }

 private:
  base::Task<> Download(std::string avatarId, Answer callback);

  std::map<std::string, std::unique_ptr<engine::Sprite>> avatarCache;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<platform::IHttpClient> httpClient;
  base::Inject<engine::Stage> stage;
};

// The names of made-up players in one language.
struct FakePlayerNameCollection {
  interfaces::SystemLanguage Language = interfaces::SystemLanguage::German;
  std::vector<std::string> FemaleNames;
  std::vector<std::string> MaleNames;
  const std::vector<std::string>& GetNames(shared::AvatarGenderEnum gender) const;
};
BOOST_DESCRIBE_STRUCT(FakePlayerNameCollection, (), (Language, FemaleNames, MaleNames))

// Provides the names that a game lists in its design.
class FakePlayerNameProvider final : public interfaces::IFakePlayerNameProvider {
 public:
  FakePlayerNameProvider(std::vector<FakePlayerNameCollection> nameCollections, int female, int guest)
      : collections(std::move(nameCollections)), femaleRate(female), guestRate(guest) {}

  const std::vector<std::string>& GetFakePlayerNames(std::optional<interfaces::SystemLanguage> language,
                                                     shared::AvatarGenderEnum gender) override;
  int GetFemaleRate() const override { return femaleRate; }
  int GetGuestRate() const override { return guestRate; }

 private:
  std::vector<FakePlayerNameCollection> collections;
  int femaleRate;
  int guestRate;
};

}  // namespace meta
