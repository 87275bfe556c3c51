#pragma once

#include <string>

namespace base {

// One game or game server at a time in a folder: two would overwrite each other's files. Ends with its process, also
// when that is killed.
class FolderLock {
 public:
  explicit FolderLock(const std::string& folder);  // throws when another one uses it
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;

 private:
  int file_ = -1;  // none where nothing can be written, so nothing can be overwritten either
};

}  // namespace base
