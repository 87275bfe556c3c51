#include "NativeComm/util/BGTask.h"

#include <cerrno>
#include <filesystem>
#include <fstream>
#include <system_error>

#include "NativeComm/util/Disk.h"
#include "base/Tasks.h"

namespace NativeComm::util {

namespace {

[[noreturn]] void fail(const char* operation) { throw std::system_error(errno, std::generic_category(), operation); }

void writeFlushed(Disk& disk, const std::string& path, std::string_view text) {
  const int file = disk.create(path);
  if (file < 0) fail("creating the file");
  try {
    while (!text.empty()) {
      const long written = disk.write(file, text);
      if (written < 0 && errno != EINTR) fail("writing the file");
      if (written > 0) text.remove_prefix(static_cast<size_t>(written));
    }
    if (disk.flush(file) < 0) fail("flushing the file");
  } catch (...) {
    disk.close(file);
    throw;
  }
  if (disk.close(file) < 0) fail("closing the file");
}

std::string folderOf(const std::string& path) {
  const std::string folder = std::filesystem::path(path).parent_path().string();
  return folder.empty() ? "." : folder;
}

}  // namespace

void BGTask::Run(std::function<void()> action) { base::Tasks::run(std::move(action)); }

Text BGTask::readStorage(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) return {};
  try {
    return std::string(std::istreambuf_iterator<char>(file), {});
  } catch (const std::exception&) {  // the disk fails: whoever loads must still go on
    return {};
  }
}

void BGTask::saveStorage(const std::string& path, std::string_view sData, const std::string& keepsOldAs) {
  Disk& disk = Disk::get();
  const std::string fresh = path + ".tmp";
  std::error_code ignored;  // there may have been no room for the folder, either
  std::filesystem::create_directories(folderOf(path), ignored);
  try {
    writeFlushed(disk, fresh, sData);
    const bool isMoved = !keepsOldAs.empty() && disk.rename(path, keepsOldAs) == 0;
    if (disk.rename(fresh, path) < 0) {
      const int error = errno;
      if (isMoved) disk.rename(keepsOldAs, path);
      errno = error;
      fail("replacing the file");
    }
  } catch (...) {
    std::remove(fresh.c_str());  // it would only fill a full disk further
    throw;
  }
  // The text is there. Some file systems can't flush a folder, and some folders may be written but not opened.
  if (disk.flushFolder(folderOf(path)) < 0 && (errno == EIO || errno == ENOSPC)) fail("flushing the folder");
}

void BGTask::keepAside(const std::string& path) {
  std::error_code ignored;
  if (!std::filesystem::exists(path, ignored)) return;
  std::string kept = path + ".bad";
  for (int i = 2; std::filesystem::exists(kept, ignored); ++i) kept = path + ".bad" + std::to_string(i);
  if (Disk::get().rename(path, kept) < 0) fail("keeping the unreadable file");
}

}  // namespace NativeComm::util
