#pragma once

#include <memory>

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class UIProductParticleCountData;

// Keeps the status bar's counters in step with the balances. What the convert screen has bought counts up while its
// pieces fly there; until then later changes of that currency wait.
class UICurrencyUpdaterData : public engine::Asset {
 public:
  struct Timing {
    float delay = 0, duration = 0;  // until the first pieces arrive, and from then to the last
  };

  UICurrencyUpdaterData();
  void OnUpdateCrystals(int crystals) { Update(crystals_, crystals); }
  void OnUpdateGold(int gold) { Update(gold_, gold); }
  void OnUpdateTokens(int tokens) { Update(tokens_, tokens); }
  // The purchase that the screen completes, and the pack that covers it.
  void OnQuickPurchaseScreenOpen(std::shared_ptr<kvlib::QuickPurchase> qp,
                                 std::shared_ptr<kvlib::MetaProduct> loadedProduct);
  void OnQuickPurcahseScreenExit() { OnQuickPurchaseScreenOpen(nullptr, nullptr); }
  Timing MagicDurationCalculation() const;

 private:
  // One currency and how the status bar shows it.
  struct Counter {
    kvlib::PurchaseCurrency currency;
    void (UIPlayerStatusScreen::*set)(int amount);
    void (UIPlayerStatusScreen::*count)(int amount, float duration, Action completeCB);
    bool isAnimating = false;
  };
  void Update(Counter& counter, int amount);
  void Count(Counter& counter, int amount, Timing timing);
  UIPlayerStatusScreen* statusBar() const;  // none before it exists

  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStatus_;
  engine::Only<UIInstanceMain> uIInstanceMain_;
  engine::Only<UIParticleGraphicMoveDesc> particleMoveData_;
  engine::Only<UIProductParticleCountData> productParticleCountData_;
  std::shared_ptr<kvlib::QuickPurchase> qp_;
  std::shared_ptr<kvlib::MetaProduct> loadedProduct_;
  Counter crystals_, gold_, tokens_;
};

}  // namespace KTV
