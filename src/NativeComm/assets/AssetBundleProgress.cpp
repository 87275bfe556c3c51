/*
 * Averages the percentages of the downloads that share one list, and reports the result when one
 * of them changes.
 */
#include "NativeComm/assets/AssetBundleProgress.h"

#include <numeric>

#include "base/Rounding.h"

namespace NativeComm::assets {

void AssetBundleProgress::updateProgress(int percent) {
  if (index_ < 0) {
    index_ = static_cast<int>(data_->size());
    data_->push_back(0);
  }
  if ((*data_)[index_] == percent) return;
  (*data_)[index_] = percent;
  if (cb_) cb_(getTotalProgress());
}

int AssetBundleProgress::getTotalProgress() const {
  const int sum = std::accumulate(data_->begin(), data_->end(), 0);
  // Also covers the empty list, for which the division below would be 0 by 0.
  if (sum == 0) return 0;
  // Two downloads at 50 and 100 give 150 / 200 * 100 = 75.
  return base::roundEven(static_cast<float>(sum) / static_cast<float>(data_->size() * 100) * 100.0f);
}

}  // namespace NativeComm::assets
