#include "ui/home/UIPreGameStatusBarData.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<UIPreGameStatusBarData> registered;

void UIPreGameStatusBarData::Initalize(float xp, int xpProgress, float medals, int medalsProgress, int crystals,
                                       int tokens, int gold) {
  xpProgressBarValue_ = xp;
  xpProgress_ = xpProgress;
  medalsProgressBarValue_ = medals;
  medalsProgress_ = medalsProgress;
  crystals_ = crystals;
  tokens_ = tokens;
  gold_ = gold;
  hasValidData_ = true;
}

}  // namespace KTV
