#pragma once

#include <string>

// One game at a time in a player's folder: two would overwrite each other's saves. Ends with its process, also when
// that is killed.
class FolderLock {
 public:
  explicit FolderLock(const std::string& folder);  // throws when another game plays there
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;

 private:
  int file_ = -1;  // none where nothing can be written, so nothing can be overwritten either
};
