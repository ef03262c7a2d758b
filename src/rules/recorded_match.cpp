#include "rules/recorded_match.h"

#include <fstream>

#include "base/error.h"
#include "base/file.h"
#include "rules/messages.h"

namespace rules {

RecordedMatch ReadRecordedMatch(const std::filesystem::path& file) {
  const auto bytes = base::ReadFile(file);
  if (!bytes) throw base::Error("Can't read " + file.string());
  const auto text = CompressionHelper::DecompressBytes(base::AsBytes(*bytes));
  return base::FromJson<RecordedMatch>(base::AsText(text));
}

void WriteRecordedMatch(const std::filesystem::path& file, const RecordedMatch& match) {
  const auto bytes = CompressionHelper::CompressBytes(base::AsBytes(base::ToJson(match)));
  std::ofstream output{file, std::ios::binary};
  output << base::AsText(bytes);
  if (!output.flush()) throw base::Error("Can't write " + file.string());
}

}  // namespace rules
