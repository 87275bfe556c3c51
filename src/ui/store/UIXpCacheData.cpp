#include "ui/store/UIXpCacheData.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<UIXpCacheData>&) {}
static engine::Registered<UIXpCacheData> registered;

}  // namespace KTV
