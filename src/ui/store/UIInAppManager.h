#pragma once

#include <deque>
#include <memory>

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// Receives every purchase's result and shows it: at once on a quiet screen, else when the home screen is reached.
class UIInAppManager : public engine::Asset {
 public:
  void HandleInAppCB(std::shared_ptr<kvlib::ProductPurchaseResult> productPurchaseResult);
  bool HasPendingProductsToShow() const { return !pending_.empty(); }
  void OnHomeScreenReached();

 private:
  std::deque<std::shared_ptr<kvlib::ProductPurchaseResult>> pending_;
};

}  // namespace KTV
