#pragma once

#include <filesystem>

namespace base {

// A lock that processes hold on a file. The system gives it back when one dies.
class FileLock {
 public:
  // Makes the file where it is missing, for its owner alone.
  explicit FileLock(const std::filesystem::path& path);
  FileLock(const FileLock&) = delete;
  FileLock& operator=(const FileLock&) = delete;
  ~FileLock();

  // Both replace what this lock held, and return at once: false while others hold too much.
  bool TryShare();
  bool TryOwn();
  void Release();

 private:
  int file;
};

}  // namespace base
