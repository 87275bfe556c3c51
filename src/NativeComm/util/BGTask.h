#pragma once

#include <functional>
#include <string>

#include "NativeComm/Types.h"

namespace NativeComm::util {

// Work beside the main thread, and the storages' files: whole texts, read and written on a worker.
class BGTask {
 public:
  static void Run(std::function<void()> action);

  static Text readStorage(const std::string& path);  // none when it can't be read, or isn't there

  // Replaces the file's content as a whole: whatever happens meanwhile, the file holds the old text or the new one.
  // Throws a std::system_error, and then the old text stays. Otherwise it can be kept under another name: for a moment
  // there may be nothing else.
  static void saveStorage(const std::string& path, std::string_view sData, const std::string& keepsOldAs = {});

  // Renames a file that could not be read to "<name>.bad", so that a later save doesn't destroy it. An earlier one of
  // that name stays too.
  static void keepAside(const std::string& path);
};

}  // namespace NativeComm::util
