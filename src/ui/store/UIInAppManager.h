#pragma once

#include <deque>
#include <memory>

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

class UIInstancePermanent;

// Receives every purchase's result: gives the screens their input back, and shows what was bought, at once or when the
// player is home again.
class UIInAppManager : public engine::Asset {
 public:
  using Result = std::shared_ptr<kvlib::ProductPurchaseResult>;
  void HandleInAppCB(Result productPurchaseResult);
  bool HasPendingProductsToShow() const { return !inAppProducts_.empty(); }
  void OnHomeScreenReached();
  bool onInAppScreenClosed();  // in the store the next one follows at once; false when there is none

 private:
  void OnInAppPurchaseSuccess(Result result);
  void ReloadFreeTile(const std::string& id, bool afterAdExperience) const;
  bool CanPresentNow() const;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<UIInstancePermanent> uIInstancePermanent_;
  std::deque<Result> inAppProducts_;  // oldest first
};

}  // namespace KTV
