#include "rules/maumau/model_text.h"

#include <algorithm>

#include "base/log.h"
#include "rules/messages.h"

namespace maumau {

ModelChange ModelText::Write(const MauMauClientDataModel& model) {
  std::string next = base::ToJson(model);
  const auto hash = base::Md5(base::AsBytes(text));
  ModelChange change{rules::CompressionHelper::CreateCompressedPatches(text, next), {hash.begin(), hash.end()}};
  text = std::move(next);
  return change;
}

MauMauClientDataModel ModelText::Read(const ModelChange& change) {
  const auto hash = base::Md5(base::AsBytes(text));
  if (!change.Hash.empty() && !std::equal(hash.begin(), hash.end(), change.Hash.begin(), change.Hash.end()))
    base::LogError("Client data model hash mismatch!");
  base::PatchedText patched = rules::CompressionHelper::ApplyCompressedPatches(text, change.Patch);
  if (!patched.AllFitted()) throw base::Error("Client data model patch does not fit");
  auto model = base::FromJson<MauMauClientDataModel>(patched.text);
  text = std::move(patched.text);
  return model;
}

}  // namespace maumau
