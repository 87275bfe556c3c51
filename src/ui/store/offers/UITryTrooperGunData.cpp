#include "ui/store/offers/UITryTrooperGunData.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<UITryTrooperGunData>&) {}
static engine::Registered<UITryTrooperGunData> registered;

}  // namespace KTV
