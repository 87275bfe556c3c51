#pragma once

#include "engine/core/Asset.h"
#include "ui/framework/Types.h"

namespace KTV {

// Keeps the status bar's counters in step with the balances.
class UICurrencyUpdaterData : public engine::Asset {
 public:
  void OnUpdateCrystals(int crystals);
  void OnUpdateGold(int gold);
  void OnUpdateTokens(int tokens);

 private:
  friend void describe(engine::Type<UICurrencyUpdaterData>& type);
  UIPlayerStatusScreen* statusBar() const;  // none before it exists
  UIInstancePlayerStatus* uiInstancePlayerStatus_ = nullptr;
};

}  // namespace KTV
