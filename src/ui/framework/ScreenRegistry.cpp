/*
 * Collects the screens below a manager, initialises them in the order found and switches their
 * canvases together.
 */
#include "ui/framework/ScreenRegistry.h"

#include "ui/framework/ScreenBase.h"

namespace KTV {

void ScreenRegistry::Find(engine::Object& manager) { all_ = manager.allInChildren<ScreenBase>(); }

void ScreenRegistry::InitializeAll(UIInstanceBase* uiInstance) {
  for (ScreenBase* screen : all_) {
    base::guarded("screen " + screen->object().name(), [&] { screen->Initialize(uiInstance); });
  }
  // Set after the whole pass, so it also turns true with no screens.
  screensInitalized_ = true;
}

void ScreenRegistry::SetActiveAll(bool active) const {
  for (ScreenBase* screen : all_) screen->SetCanvasActive(active);
}

}  // namespace KTV
