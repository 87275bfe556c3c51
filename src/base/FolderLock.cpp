#include "base/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <stdexcept>

namespace base {

FolderLock::FolderLock(const std::string& folder) {
  std::error_code ignored;
  std::filesystem::create_directories(folder, ignored);
  file_ = open((folder + "/playing").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (file_ == -1 || flock(file_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
  close(file_);
  throw std::runtime_error("Duskmarrow is already running with the folder " + folder + ".");
}

FolderLock::~FolderLock() {
  if (file_ != -1) close(file_);
}

}  // namespace base
