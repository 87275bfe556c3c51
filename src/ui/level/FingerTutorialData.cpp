#include "ui/level/FingerTutorialData.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<FingerTutorialData> registered;

}  // namespace KTV
