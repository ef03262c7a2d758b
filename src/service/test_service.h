#pragma once

#include <filesystem>
#include <gtest/gtest.h>
#include <string>

#include "base/codec.h"
#include "service/service.h"
#include "service/test_app.h"

namespace service {

// A folder that is gone after the test.
class TemporaryFolder {
 public:
  TemporaryFolder() : path(std::filesystem::temp_directory_path() / ("cards-" + base::ToHex(base::RandomBytes(8)))) {
    std::filesystem::create_directories(path);
  }
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;
  ~TemporaryFolder() { std::filesystem::remove_all(path); }
  std::string Path() const { return path.string(); }

 private:
  std::filesystem::path path;
};

// A service that plays by the design that the apps ship with.
inline ServiceOptions TestOptions(const TemporaryFolder& folder) {
  return {.folder = folder.Path(), .design = ASSET_FOLDER "/design"};
}

}  // namespace service
