#pragma once

#include <filesystem>

namespace base {

// A lock between processes, held on a file. The system releases it when its process dies.
class FileLock {
 public:
  // Creates the file if it is missing, for its owner alone.
  explicit FileLock(const std::filesystem::path& path);
  FileLock(const FileLock&) = delete;
  FileLock& operator=(const FileLock&) = delete;
  ~FileLock();

  // Neither waits: false if a conflicting lock is held elsewhere. The lock held before is lost either way.
  bool TryShare();
  bool TryOwn();
  void Release();

 private:
  int file;
};

}  // namespace base
