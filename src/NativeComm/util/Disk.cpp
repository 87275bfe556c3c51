#include "NativeComm/util/Disk.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cstdio>

namespace NativeComm::util {

namespace {
std::atomic<Disk*> replacement = nullptr;
}

Disk& Disk::get() {
  static Disk& real = *new Disk;
  Disk* disk = replacement;
  return disk ? *disk : real;
}

void Disk::replace(Disk* disk) { replacement = disk; }

int Disk::create(const std::string& path) {
  return ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
}
long Disk::write(int file, std::string_view data) { return ::write(file, data.data(), data.size()); }
int Disk::flush(int file) { return ::fsync(file); }
int Disk::close(int file) { return ::close(file); }
int Disk::rename(const std::string& from, const std::string& to) { return std::rename(from.c_str(), to.c_str()); }

int Disk::flushFolder(const std::string& folder) {
  const int file = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (file < 0) return file;
  const int result = ::fsync(file);
  ::close(file);
  return result;
}

std::string Disk::birthOf(const std::string& folder) {
  struct statx found = {};
  if (::statx(AT_FDCWD, folder.c_str(), 0, STATX_BTIME, &found) < 0 || !(found.stx_mask & STATX_BTIME)) return {};
  return std::to_string(found.stx_btime.tv_sec) + "|" + std::to_string(found.stx_btime.tv_nsec);
}

}  // namespace NativeComm::util
