#include "backend/firebase/firebase_settings.h"

#include "base/identity.h"
#include "base/log.h"
#include "shared/firebase/firebase_constants.h"

namespace backend {

std::string ChooseRootDocumentPath(const interfaces::BuildTimeSettings& settings) {
  using shared::FirestoreDbConstants;
  const std::string root = settings.EnableLocalFirestoreDb
                               ? FirestoreDbConstants::GetLocalRootDocumentPath(base::Environment::GetLocalUsername())
                               : settings.RootDocumentPath.value_or(FirestoreDbConstants::GetDefaultRootDocumentPath());
  base::LogInfo("DB root: {}", root);
  return root;
}

}  // namespace backend
