/*
 * Registers the status bar's manager, which adds nothing to the base behaviour.
 */
#include "ui/framework/UIScreenManagerPlayerStatus.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<UIScreenManagerPlayerStatus>& type) { type.base<ScreenManagerBase>(); }
static engine::Registered<UIScreenManagerPlayerStatus> registered;

}  // namespace KTV
