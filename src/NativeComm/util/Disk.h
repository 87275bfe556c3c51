#pragma once

#include <string>
#include <string_view>

namespace NativeComm::util {

// The file operations of which a save consists, each as the system offers it: negative on failure, with errno. A test
// puts its own disk in their place, to fill it or to cut the power between any two operations.
class Disk {
 public:
  static Disk& get();
  static void replace(Disk* disk);  // none: the real one again

  virtual ~Disk() = default;
  virtual int create(const std::string& path);          // an empty file, also where there was one; returns its number
  virtual long write(int file, std::string_view data);  // may write less
  virtual int flush(int file);
  virtual int close(int file);
  virtual int rename(const std::string& from, const std::string& to);
  virtual int flushFolder(const std::string& folder);
  // Stays the same as long as the folder lives, and tells it from each copy of it; empty where none is known.
  virtual std::string birthOf(const std::string& folder);
};

}  // namespace NativeComm::util
