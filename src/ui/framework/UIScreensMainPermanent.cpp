/*
 * Looks up the screens that lie over the whole game.
 */
#include "ui/framework/UIScreensMainPermanent.h"

#include "ui/framework/FoundScreens.h"
#include "ui/level/UIGameplayScreen.h"
#include "ui/level/UIPauseScreen.h"
#include "ui/store/offers/UIPreregMessageScreen.h"

namespace KTV {

void UIScreensMainPermanent::Find(engine::Object& manager) {
  const FoundScreens screens(manager);
  // Emptied first, so that nothing from an earlier search stays in the list.
  all_.clear();
  screens.Pick(gameplayScreen_, all_);
  screens.Pick(pauseScreen_, all_);
  screens.Pick(preregMessageScreen_, all_);
}

}  // namespace KTV
