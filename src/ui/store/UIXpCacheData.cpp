#include "ui/store/UIXpCacheData.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<UIXpCacheData> registered;

}  // namespace KTV
