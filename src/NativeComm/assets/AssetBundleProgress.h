#pragma once

#include <memory>

#include "NativeComm/Types.h"

namespace NativeComm::assets {

// The progress of one download within a request that needs several. All of them share one list and one callback, which
// gets the percentage of the whole.
class AssetBundleProgress {
 public:
  explicit AssetBundleProgress(Action<int> cb) : cb_(std::move(cb)), data_(std::make_shared<std::vector<int>>()) {}
  AssetBundleProgress(const AssetBundleProgress& other) : cb_(other.cb_), data_(other.data_) {}
  AssetBundleProgress& operator=(const AssetBundleProgress&) = delete;

  void updateProgress(int percent);
  int getTotalProgress() const;

 private:
  Action<int> cb_;
  std::shared_ptr<std::vector<int>> data_;
  int index_ = -1;  // its place in the list, from its first report on
};

}  // namespace NativeComm::assets
