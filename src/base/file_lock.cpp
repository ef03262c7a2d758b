#include "base/file_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "base/error.h"

namespace base {

FileLock::FileLock(const std::filesystem::path& path) : file(open(path.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600)) {
  if (file < 0) throw Error("Cannot open " + path.string());
}

FileLock::~FileLock() {
  close(file);
}

bool FileLock::TryShare() {
  return flock(file, LOCK_SH | LOCK_NB) == 0;
}

bool FileLock::TryOwn() {
  return flock(file, LOCK_EX | LOCK_NB) == 0;
}

void FileLock::Release() {
  flock(file, LOCK_UN);
}

}  // namespace base
