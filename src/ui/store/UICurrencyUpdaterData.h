#pragma once

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// Keeps the status bar's counters in step with the balances.
class UICurrencyUpdaterData : public engine::Asset {
 public:
  void OnUpdateCrystals(int crystals);
  void OnUpdateGold(int gold);
  void OnUpdateTokens(int tokens);

 private:
  friend void describe(engine::Type<UICurrencyUpdaterData>& type);
  UIInstancePlayerStatus* uiInstancePlayerStatus_ = nullptr;
};

}  // namespace KTV
