#pragma once

#include <deque>
#include <memory>

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// Receives every purchase's result and shows those that succeeded, one each time the home screen is reached.
class UIInAppManager : public engine::Asset {
 public:
  void HandleInAppCB(std::shared_ptr<kvlib::ProductPurchaseResult> productPurchaseResult);
  bool HasPendingProductsToShow() const { return !inAppProducts_.empty(); }
  void OnHomeScreenReached();

 private:
  friend void describe(engine::Type<UIInAppManager>& type);
  UIInstanceMain* uiInstanceMain_ = nullptr;
  std::deque<std::shared_ptr<kvlib::ProductPurchaseResult>> inAppProducts_;  // oldest first
};

}  // namespace KTV
