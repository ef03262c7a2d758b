#include "meta/player_avatar_service.h"

#include "base/collections.h"

namespace meta {
namespace {

constexpr const char* FallbackAvatar = "Avatar_Default";
constexpr const char* FacebookProvider = "facebook.com";
constexpr std::string_view FacebookPictures = "https://graph.facebook.com/";
constexpr std::size_t MaxDownload = 2 << 20;
// Every graphics card takes pictures of this size: smaller ones lie together on such pages.
constexpr int LongestSide = 2048;
constexpr int MaxRedirects = 3;

}  // namespace

std::map<std::string, std::string> PlayerAvatarService::GetAvailableSocialAvatars() const {
  std::map<std::string, std::string> avatars;
  const auto user = firebaseService->GetCurrentUser();
  if (!user) return avatars;
  for (const auto& provider : user->Providers) {
    if (provider.ProviderId == FacebookProvider && !provider.PhotoUrl.empty()) {
      avatars[provider.ProviderId] = provider.PhotoUrl;
    }
  }
  return avatars;
}

void PlayerAvatarService::GetAvatarSprite(const std::string& avatarId, Answer callback) {
  const std::string id = avatarId.empty() ? FallbackAvatar : avatarId;
  if (const auto cached = avatarCache.find(id); cached != avatarCache.end()) {
    callback(cached->second.get(), id);
  } else if (IsAvatarExternal(id)) {
    Download(id, std::move(callback)).Forget();
  } else {
    auto& sprites = stage->GetSprites();
    const bool exists = sprites.Exists("icons/" + id);
    callback(sprites.Find("icons/" + (exists ? id : FallbackAvatar)), exists ? id : FallbackAvatar);
  }
}

// The link comes from another player's profile: only secure links are followed, and only small pictures accepted.
base::Task<> PlayerAvatarService::Download(std::string avatarId, Answer callback) {
  std::string url = avatarId;
  if (url.starts_with(FacebookPictures)) url += "?width=340&height=340";
  platform::HttpReply reply;
  for (int redirect = 0; redirect <= MaxRedirects && IsAvatarExternal(url); ++redirect) {
    reply = co_await httpClient->Send(
        {.Method = "GET", .Url = url, .Timeout = std::chrono::seconds{20}, .MaxReplySize = MaxDownload});
    const std::string* target = reply.Status >= 300 && reply.Status < 400 ? reply.FindHeader("Location") : nullptr;
    if (!target) break;
    url = *target;
  }
  if (reply.Outcome != platform::HttpOutcome::Success || reply.Status != 200) co_return;
  auto sprite = stage->GetSprites().DecodeRound(avatarId, std::move(reply.Body), LongestSide);
  if (!sprite) co_return;
  auto& kept = avatarCache[avatarId];
  // A second download of the same picture must not destroy the sprite that is already shown.
  if (!kept) kept = std::move(sprite);
  callback(kept.get(), avatarId);
}

const std::vector<std::string>& FakePlayerNameCollection::GetNames(shared::AvatarGenderEnum gender) const {
  static const std::vector<std::string> none;
  if (gender == shared::AvatarGenderEnum::Male) return MaleNames;
  return gender == shared::AvatarGenderEnum::Female ? FemaleNames : none;
}

const std::vector<std::string>& FakePlayerNameProvider::GetFakePlayerNames(
    std::optional<interfaces::SystemLanguage> language, shared::AvatarGenderEnum gender) {
  static const FakePlayerNameCollection none;
  if (const auto* own = base::FindBy(collections, &FakePlayerNameCollection::Language, language))
    return own->GetNames(gender);
  return (collections.empty() ? none : collections.front()).GetNames(gender);
}

}  // namespace meta
