#pragma once

#include <map>

#include "base/guid.h"
#include "shared/wire/backend_response.h"

namespace shared {

// The record of a variant's document. The document's own name is the revision.
struct ConfigValueData {
  // The override as JSON text.
  std::string Value;
};
BOOST_DESCRIBE_STRUCT(ConfigValueData, (), (Value))

struct ConfigFirestoreHelper {
  static constexpr const char* FrontendConfig = "FrontendConfig";
  static constexpr const char* Variant = "Variant";

  static std::string GetFrontendDocumentPath(const std::string& root, const base::Guid& configId) {
    return root + "/" + FrontendConfig + "/" + configId.ToText();
  }
  static std::string GetFrontendVariantDocumentPath(const std::string& root, const base::Guid& configId,
                                                    const std::string& revision) {
    return GetFrontendDocumentPath(root, configId) + "/" + Variant + "/" + revision;
  }
};

namespace ConfigRequests {

struct GetVariants {
  static constexpr const char* RequestType = "GetVariants";
  using RequestPayload = EmptyPayload;
  struct ResponsePayload {
    // The revision in force for each configuration identifier; without an override it is missing or empty.
    std::map<std::string, std::string> Variants;
  };
};
BOOST_DESCRIBE_STRUCT(GetVariants::ResponsePayload, (), (Variants))

}  // namespace ConfigRequests
}  // namespace shared
