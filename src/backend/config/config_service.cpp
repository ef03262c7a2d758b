#include "backend/config/config_service.h"

#include "base/log.h"
#include "shared/config/config_requests.h"

namespace backend {

base::Task<bool> ConfigService::CheckUpdate() {
  using GetVariants = shared::ConfigRequests::GetVariants;
  const auto reply =
      co_await backendService->Call<GetVariants>(backendSettings->MetaGameInfo, {}, {.IsBlocking = true});
  if (!reply || !reply->IsSuccess()) throw base::Error("Config update check failed");
  const auto variants = reply->Payload.value_or(GetVariants::ResponsePayload{}).Variants;

  // All at once: the update takes as long as the slowest document.
  std::vector<base::Task<std::optional<Variant>>> reads;
  for (const shared::ConfigValueInfo& value : manager.GetConfigValues()) {
    const auto listed = variants.find(value.Id.ToText());
    if (listed != variants.end() && !listed->second.empty()) reads.push_back(ReadVariant(value.Id, listed->second));
  }
  std::vector<Variant> found;
  for (const auto& read : reads) {
    if (auto variant = co_await read) found.push_back(std::move(*variant));
  }
  for (const Variant& variant : found) SetOverride(variant);
  co_return hasUpdate;
}

base::Task<std::optional<ConfigService::Variant>> ConfigService::ReadVariant(base::Guid id, std::string revision) {
  const std::string path =
      shared::ConfigFirestoreHelper::GetFrontendVariantDocumentPath(firebaseSettings->RootDocumentPath, id, revision);
  const auto document = co_await firebaseService->Firestore().Document(path).GetSnapshotAsync();
  try {
    if (const auto data = document.ConvertTo<shared::ConfigValueData>()) co_return Variant{id, revision, data->Value};
    base::LogWarning("The backend lists a variant that is missing: {}", path);
  } catch (const shared::DocumentError& error) {
    base::LogError("The variant {} can't be read: {}", path, error.what());
  }
  co_return std::nullopt;
}

void ConfigService::SetOverride(const Variant& variant) {
  const shared::ConfigValueInfo* value = manager.GetConfig(variant.id);
  if (value && value->Hardcoded) {
    base::LogWarning("Immutable config ID '{}' has ignored backend override", variant.id.ToText());
    return;
  }
  hasUpdate = true;
  manager.Override(variant.id, variant.serializedValue, variant.revision);
}

}  // namespace backend
