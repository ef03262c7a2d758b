#pragma once

#include <string>
#include <string_view>

namespace engine {

// Where localized texts come from. The revision grows with each change of the language, so that shown texts follow.
class TextSource {
 public:
  virtual ~TextSource() = default;
  virtual std::string Get(std::string_view key) const = 0;
  virtual int GetRevision() const = 0;
};

}  // namespace engine
