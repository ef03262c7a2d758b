#include "backend/config/user_prefs_service.h"

#include <fmt/format.h>

#include "base/log.h"
#include "shared/config/markets.h"

namespace backend {
namespace {

// Null when there is no such entry; throws when it has another type.
template <class T>
const T* FindEntry(const shared::DocumentMap& data, const std::string& key) {
  const auto found = data.find(key);
  if (found == data.end() || found->second.IsNull()) return nullptr;
  if (const T* value = found->second.As<T>()) return value;
  throw base::Error(fmt::format("The preference {} is of another kind", key));
}

}  // namespace

LocalUserPrefsProvider::LocalUserPrefsProvider(platform::ILocalPreferences& localPreferences,
                                               const interfaces::GameConfig& gameConfig, const std::string& userId)
    : preferences(localPreferences),
      prefix(fmt::format("{}_{}_{}_", shared::ShortIdOf(gameConfig.GameId),
                         shared::ShortIdOf(gameConfig.EnvironmentId.value()), userId)) {}

std::optional<std::string> LocalUserPrefsProvider::GetString(const std::string& key) const {
  if (!preferences.HasKey(prefix + key)) return std::nullopt;
  return preferences.GetString(prefix + key);
}

base::Task<> LocalUserPrefsProvider::Save() {
  preferences.Save();
  return base::Task<>::Done();
}

base::Task<> FirestoreUserPrefsProvider::Load() {
  const auto document = co_await documentReference.GetSnapshotAsync();
  data = document.ToDictionary();
  isDirty = false;
}

base::Task<> FirestoreUserPrefsProvider::Save() {
  if (isDirty) lastWrite = Write();
  return lastWrite;
}

base::Task<> FirestoreUserPrefsProvider::Write() {
  // Before the write, since a value may be set while it runs.
  isDirty = false;
  try {
    co_await documentReference.MergeAsync(data);
  } catch (const base::Error& error) {
    base::LogWarning("The preferences are not written yet: {}", error.what());
    isDirty = true;
  }
}

void FirestoreUserPrefsProvider::Set(const std::string& key, shared::DocumentValue value) {
  data.insert_or_assign(key, std::move(value));
  isDirty = true;
}

std::optional<std::string> FirestoreUserPrefsProvider::GetString(const std::string& key) const {
  const auto* value = FindEntry<std::string>(data, key);
  return value ? std::optional{*value} : std::nullopt;
}

int FirestoreUserPrefsProvider::GetInt(const std::string& key, int defaultValue) const {
  const auto* value = FindEntry<std::int64_t>(data, key);
  return value ? static_cast<int>(*value) : defaultValue;
}

bool FirestoreUserPrefsProvider::GetBool(const std::string& key, bool defaultValue) const {
  const auto* value = FindEntry<bool>(data, key);
  return value ? *value : defaultValue;
}

base::Task<> UserPrefsService::InitializeUserPrefs(const std::string& userId) {
  const std::string path =
      shared::UserPrefsConstants::GetUserPrefsDocumentPath(firebaseSettings->RootDocumentPath, userId);
  local = std::make_unique<LocalUserPrefsProvider>(*localPreferences, *gameConfig, userId);
  remote = std::make_unique<FirestoreUserPrefsProvider>(firebaseService->Firestore().Document(path));
  co_await remote->Load();
  messageBus->Subscribe(*this, &UserPrefsService::OnApplicationFocus);
}

base::Task<> UserPrefsService::Save() {
  return remote ? remote->Save() : base::Task<>::Done();
}

void UserPrefsService::OnApplicationFocus(const interfaces::AppMessages::OnApplicationFocus& message) {
  if (!message.HasFocus) Save().Forget();
}

}  // namespace backend
