/*
 * Passes a click on its button to PerformBack of the screen found among its parents, unless that
 * screen isn't interactable just then.
 */
#include "ui/framework/ScreenCloser.h"

#include "engine/core/Type.h"
#include "engine/ui/Button.h"
#include "ui/framework/ScreenBase.h"

namespace KTV {

static engine::Registered<ScreenCloser> registered;

void ScreenCloser::onCreate() { get<engine::Button>()->clicked().add(base::method<&ScreenCloser::OnClick>(this)); }

void ScreenCloser::OnClick() {
  auto* screen = object().getInParents<ScreenBase>();
  if (screen && screen->IsInteractable()) screen->PerformBack();
}

}  // namespace KTV
