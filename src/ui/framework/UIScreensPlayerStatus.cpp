/*
 * Looks up the status bar's screen, emptying the list first so that a repeated search starts
 * afresh.
 */
#include "ui/framework/UIScreensPlayerStatus.h"

#include "ui/framework/FoundScreens.h"
#include "ui/home/UIPlayerStatusScreen.h"

namespace KTV {

void UIScreensPlayerStatus::Find(engine::Object& manager) {
  const FoundScreens screens(manager);
  all_.clear();
  screens.Pick(playerStatusScreen_, all_);
}

}  // namespace KTV
