/*
 * Registers the hover record with the engine as an asset type.
 */
#include "ui/framework/TweenButtonHoverInfo.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<TweenButtonHoverInfo> registered;

}  // namespace KTV
