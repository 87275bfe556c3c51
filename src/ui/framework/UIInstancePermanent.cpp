/*
 * Registers UIInstancePermanent with the engine through a static object.
 */
#include "ui/framework/UIInstancePermanent.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<UIInstancePermanent> registered;

}  // namespace KTV
