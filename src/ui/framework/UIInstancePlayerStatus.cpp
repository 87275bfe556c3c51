/*
 * Registers UIInstancePlayerStatus with the engine through a static object.
 */
#include "ui/framework/UIInstancePlayerStatus.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<UIInstancePlayerStatus> registered;

}  // namespace KTV
