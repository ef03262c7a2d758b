#pragma once

#include <chrono>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "base/file_lock.h"
#include "shared/wire/service_info.h"

// Finds the service of this machine: a process of its own, which the first app starts and all apps share. Once found,
// it doesn't shut down for lack of users while this object exists.
class LocalService {
 public:
  // Developers need cheats: without them the service ignores which cards they choose.
  explicit LocalService(std::filesystem::path serviceFolder, bool allowsCheats = false,
                        std::chrono::seconds unusedLife = std::chrono::minutes{5});

  // Where the service listens. Starts it when there is none, also after a crash, and replaces one that was built or
  // started differently unless another app is using that. Fails when the disk is full, for example.
  shared::ServiceInfo Find();

 private:
  bool IsRunning() const;
  void Replace(const shared::ServiceInfo& old);
  void Start();

  const std::filesystem::path folder;
  const std::chrono::seconds lifeWithoutUsers;
  const std::filesystem::path program;
  // The options that the apps start the service with.
  const std::vector<std::string> wishes;
  const std::string build;
  std::optional<base::FileLock> users;
};
