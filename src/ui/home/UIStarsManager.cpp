#include "ui/home/UIStarsManager.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<UIStarsManager> registered;

}  // namespace KTV
