/*
 * Registers the asset that holds an offer and its type.
 */
#include "ui/store/offers/UITryTrooperGunData.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<UITryTrooperGunData> registered;

}  // namespace KTV
